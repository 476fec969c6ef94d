#include "programs/Game.h"

#include <filesystem>

#include "engine/input/Input.h"

namespace {
// The assets lie beside the source or the installed program: the nearest folder above the program that has them.
std::string AssetFolder() {
    auto above = std::filesystem::canonical("/proc/self/exe").parent_path();
    for (; above != above.root_path(); above = above.parent_path()) {
        for (const char* place : {"assets", "share/loamwright/assets"})
            if (std::filesystem::exists(above / place / "Scenes")) return (above / place).string() + "/";
    }
    throw std::runtime_error("The game's assets are missing. Please get the whole project again.");
}
} // namespace

Game::Game(Engine::IClock& clock, Platform::Options options)
    : services(std::move(options)), lock(services.options.data) {
    Engine::Time::Use(clock);
    Engine::Assets::UseFolder(AssetFolder());
    Engine::Scenes::Load("SceneStart");
}
void Game::Pause(bool paused) {
    if (paused) Engine::Input::ReleaseAll();
    world.Pause(paused);
    isPaused = paused;
}
void Game::Quit() { // as on a phone: who leaves is away first
    if (!isPaused) Pause(true);
    world.Quit();
}

// An hour of the sample economy, with a player who buys. Without its screen, its saves, and the engine's own frames.
#include <filesystem>

#include <benchmark/benchmark.h>
#include <unistd.h>

#include "economy/Upgradable.h"
#include "economy/samples/SampleEconomy.h"
#include "programs/Game.h"

using namespace Tovan;

static void Hour(benchmark::State& state) { // at most 25 ms
    auto folder = std::filesystem::temp_directory_path() / ("loamwright-bench-" + std::to_string(getpid()));
    Engine::SteppedClock clock;
    Game game(clock, {.data = folder, .scripted = true, .settings = {}});
    Engine::Scenes::Load("SampleEconomy"); // in place of the game
    for (; !Core::Universe::CurrentWorld(); ++clock.frames) game.Frame(1 / 60.f);
    auto& economy = *Engine::FindFirst<Sample::SampleEconomy>();
    economy.screen->object->SetActive(false);
    auto& world = *Core::Universe::CurrentWorld();
    Core::Universe::SavingBlock block;
    for (auto _ : state)
        for (int frame = 0; frame < 60 * 3600; ++frame) {
            economy.OnUpdate();
            if (frame % 60 > 0) continue;
            for (auto* lines : world.Companions<Core::UpgradableManager>())
                for (Core::Upgradable* line : lines->Upgradables())
                    if (line->CanUpgrade(world.Gold())) world.SpendGold(line->Upgrade());
        }
    game.Quit();
    std::filesystem::remove_all(folder);
}
BENCHMARK(Hour)->Unit(benchmark::kMillisecond)->Iterations(5);

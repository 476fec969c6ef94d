#pragma once
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <ctime>
#include <filesystem>
#include <fstream>

#include "app/BaseApp.h"
#include "engine/drawing/Window.h"
#include "programs/Game.h"

// The whole game from the moment the player stands in the museum; with pictures, but without a display, when asked.
class RealGame {
public:
    explicit RealGame(bool isDrawn = false) {
        if (isDrawn) Draw();
        while (Engine::Scenes::ActiveName() != "SceneGallery") Frames(1);
        Frames(1);
    }
    void Draw() { window = std::make_unique<Engine::Window>(Engine::Window::Wish{.offscreen = true}); }
    void Frames(long count) {
        for (; count > 0; --count) {
            ++clock.frames;
            game.Frame(1 / 60.f);
            if (window) window->Finish();
        }
    }
    template <class T> T& Get() { return *Tovan::Kz::BaseApp::Instance->IApp::Get<T>(); }

private:
    struct Folder { // a new player's, gone at the end
        std::filesystem::path path =
            std::filesystem::temp_directory_path() / ("loamwright-bench-" + std::to_string(getpid()));
        ~Folder() { std::filesystem::remove_all(path); }
    } folder;
    Engine::SteppedClock clock;
    Game game{clock, {.data = folder.path, .scripted = true, .settings = {}}};
    std::unique_ptr<Engine::Window> window;
};

// What others do on this machine doesn't count.
template <class Work> double ProcessorSeconds(Work work) {
    auto now = [] {
        timespec used;
        clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &used);
        return double(used.tv_sec) + double(used.tv_nsec) / 1e9;
    };
    double before = now();
    work();
    return now() - before;
}

// The game's statics are never reset, so each run has a process of its own. It answers what that one measured.
template <class Play> double InOwnProcess(Play play) {
    void* shared = mmap(nullptr, sizeof(double), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    auto* seconds = static_cast<double*>(shared);
    pid_t child = fork();
    if (child == 0) {
        *seconds = play();
        _exit(0);
    }
    waitpid(child, nullptr, 0);
    double result = *seconds;
    munmap(shared, sizeof(double));
    return result;
}

inline double PrivateMegabytes() {
    std::ifstream status("/proc/self/status");
    double kilobytes = 0;
    for (std::string word; status >> word;)
        if (word == "RssAnon:") status >> kilobytes;
    return kilobytes / 1024;
}

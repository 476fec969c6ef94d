#include <benchmark/benchmark.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include "app/BaseApp.h"
#include "platform/Services.h"

using namespace Engine;

namespace {
// The whole game without a window. Its statics are never reset, so each run has a process of its own.
struct Game {
    SteppedClock clock;
    Platform::Services services{{.data = "/tmp/loamwright-bench", .scripted = true, .settings = {}}};
    World world;
    Game() {
        Time::Use(clock);
        Assets::UseFolder("assets/");
        Scenes::Load("SceneStart");
    }
    void Frame() {
        ++clock.frames;
        world.Frame(1 / 60.f);
    }
    void Start() {
        while (Scenes::ActiveName() != "SceneGallery") Frame();
    }
};
template <class Play> double InOwnProcess(Play play) { // answers the processor's seconds
    pid_t child = fork();
    if (child == 0) {
        auto game = std::make_unique<Game>();
        game->Start();
        play(*game);
        game->world.Quit();
        _exit(0);
    }
    rusage used;
    wait4(child, nullptr, 0, &used);
    return double(used.ru_utime.tv_sec) + double(used.ru_utime.tv_usec) / 1e6;
}
void StartToGallery(benchmark::State& state) { // at most 1.5 s
    for (auto _ : state) state.SetIterationTime(InOwnProcess([](Game&) {}));
}
void HourOfTicks(benchmark::State& state) { // at most 10 s
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([](Game& game) {
            for (int i = 0; i < 3600 * 60; ++i) game.Frame();
        }));
}
BENCHMARK(StartToGallery)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);
BENCHMARK(HourOfTicks)->Unit(benchmark::kSecond)->UseManualTime()->Iterations(1);
} // namespace

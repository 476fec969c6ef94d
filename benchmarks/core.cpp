#include <benchmark/benchmark.h>

#include "benchmarks/RealGame.h"

namespace {
void StartToGallery(benchmark::State& state) { // at most 1.5 s
    for (auto _ : state) state.SetIterationTime(InOwnProcess([] { return ProcessorSeconds([] { RealGame game; }); }));
}
void HourOfTicks(benchmark::State& state) { // at most 10 s
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([] {
            RealGame game;
            return ProcessorSeconds([&] { game.Frames(3600 * 60); });
        }));
}
void ReadConfigurations(benchmark::State& state) { // at most 150 ms
    Engine::World world;
    Engine::Assets::UseFolder("assets/");
    for (auto _ : state) {
        benchmark::DoNotOptimize(Engine::Assets::LoadAll<Engine::Asset>("Configs"));
        Engine::Assets::Clear();
    }
}
BENCHMARK(ReadConfigurations)->Unit(benchmark::kMillisecond);
BENCHMARK(StartToGallery)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);
BENCHMARK(HourOfTicks)->Unit(benchmark::kSecond)->UseManualTime()->Iterations(1);
} // namespace

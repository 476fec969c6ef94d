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
BENCHMARK(StartToGallery)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);
BENCHMARK(HourOfTicks)->Unit(benchmark::kSecond)->UseManualTime()->Iterations(1);
} // namespace

// What a player notices of the game as a whole.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "benchmarks/RealGame.h"

namespace {
constexpr long hour = 3600 * 60; // frames

void StartToGallery(benchmark::State& state) { // at most 1.5 s, until the first frame that takes touches
    bool isDrawn = state.range(0);
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([=] { return ProcessorSeconds([=] { RealGame game(isDrawn); }); }));
}
void HourOfTicks(benchmark::State& state) { // at most 10 s
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([] {
            RealGame game;
            return ProcessorSeconds([&] { game.Frames(hour); });
        }));
}
void ReadConfigurations(benchmark::State& state) { // at most 150 ms
    Engine::World world;
    Engine::Assets::UseFolder("assets/");
    for (auto _ : state) {
        for (const std::string& path : Engine::Assets::Names("Configs")) { // each as the class that the game asks for
            auto* type = Engine::TypeRecord::Find(path.substr(path.rfind('/') + 1));
            benchmark::DoNotOptimize(Engine::Assets::LoadList(path, type ? *type : Engine::RecordOf<Engine::Asset>()));
        }
        Engine::Assets::Clear();
    }
}
void PrivateMemory(benchmark::State& state) { // at most 125 MB, after that many frames
    for (auto _ : state)
        state.counters["MB"] = InOwnProcess([frames = state.range(0)] {
            RealGame game;
            game.Frames(frames);
            game.Draw();
            game.Frames(10);
            return PrivateMegabytes();
        });
}
void WorstFrame(benchmark::State& state) { // at most 3 times the median
    for (auto _ : state)
        state.counters["medians"] = InOwnProcess([] {
            RealGame game(true);
            game.Frames(60);
            std::vector<double> frames(300);
            for (double& frame : frames) frame = ProcessorSeconds([&] { game.Frames(1); });
            std::sort(frames.begin(), frames.end());
            return frames.back() / frames[frames.size() / 2];
        });
}
BENCHMARK(ReadConfigurations)->Unit(benchmark::kMillisecond);
BENCHMARK(StartToGallery)
    ->ArgName("drawn")
    ->Arg(0)
    ->Arg(1)
    ->Unit(benchmark::kMillisecond)
    ->UseManualTime()
    ->Iterations(3);
BENCHMARK(HourOfTicks)->Unit(benchmark::kSecond)->UseManualTime()->Iterations(1);
BENCHMARK(PrivateMemory)->ArgName("frames")->Arg(0)->Arg(hour)->Iterations(1);
BENCHMARK(WorstFrame)->Iterations(1);
} // namespace

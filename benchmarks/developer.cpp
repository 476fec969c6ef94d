// What developers wait for: their panel, and the check of the storages.
#include <benchmark/benchmark.h>

#include "benchmarks/RealGame.h"
#include "developer/DebugCanvas.h"

// The processor's part of a call, and of the frame that shows what it does. How long the disk takes depends on who else
// writes to it.
static void Tool(benchmark::State& state, const char* call) {
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([call] {
            RealGame game;
            auto& tools = DebugCanvas::Open();
            tools.Show();
            game.Frames(1);
            return ProcessorSeconds([&] {
                tools.Call(call);
                game.Frames(1);
            });
        }));
}
BENCHMARK_CAPTURE(Tool, panel, "DebugCanvas.ToggleDebugPanel()")
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond)
    ->Iterations(10);
BENCHMARK_CAPTURE(Tool, storage_check, "StorageTest.Save()")
    ->UseManualTime()
    ->Unit(benchmark::kMillisecond)
    ->Iterations(10);

#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "monetisation/Analytics.h"
#include "platform/Services.h"

namespace {
struct NoLog : Engine::ILogSink {
    void Write(Engine::LogLevel, std::string_view, const Engine::Object*) override {}
};

// What the main thread pays for an event that goes to all services and into the file: at most 5 µs.
void SendEvent(benchmark::State& state) {
    using Tovan::Analytics::Analytics;
    NoLog log;
    Engine::UseLog(&log);
    auto folder = std::filesystem::temp_directory_path() / "loamwright-bench-events";
    {
        Engine::World world;
        Platform::Services services({.data = folder, .scripted = false, .settings = {}});
        Analytics::Initialize();
        while (!Analytics::IsInitialized()) world.Frame(1 / 60.f);
        for (auto _ : state) Analytics::LogEvent("complete_slot_1", "level", "3");
    }
    Engine::UseLog(nullptr);
    std::filesystem::remove_all(folder);
}
BENCHMARK(SendEvent)->Iterations(20000)->Unit(benchmark::kMicrosecond);
} // namespace

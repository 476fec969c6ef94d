// The largest site of all, from the gate to its last tile.
#include <benchmark/benchmark.h>

#include "benchmarks/RealGame.h"
#include "game/core/ICurrencyService.h"
#include "game/core/IUpgradableAttributes.h"
#include "game/digging/IRegionManager.h"

using namespace Tovan::Kz;

namespace {
constexpr int lastSite = 6;
// RealGame is constructed first, so the gallery is already running when regions is fetched and the
// body opens the region. Whatever the constructor does stays out of the times below, which begin
// with Enter() or later.
struct LargestSite : RealGame {
    explicit LargestSite(int workers = 0) {
        Get<ICurrencyService>().AddDirect(Currency::GOLD, 1e12);
        regions.OpenNewRegion(Region::IceAgeII);
        regions.GoToRegion(Region::IceAgeII);
        // Two seconds of game time for the change of region, before its last site is unlocked.
        Frames(120);
        regions.UnlockDiggingSite({Region::IceAgeII, lastSite});
        Get<IUpgradableAttributes>().SetLevel(UpgradableAttribute::WORKER_NUMBER, workers);
    }
    double Enter() { // to the first frame
        // Counts the call, all frames until the scene is active, and one frame in it.
        // GoToDiggingSite gets a site's number without a region, so the constructor has to go to
        // the region first.
        return ProcessorSeconds([&] {
            regions.GoToDiggingSite(lastSite);
            while (Engine::Scenes::ActiveName() != "SceneDiggingSite") Frames(1);
            Frames(1);
        });
    }
    IRegionManager& regions = Get<IRegionManager>();
};

void EnterLargest(benchmark::State& state) { // at most 150 ms
    for (auto _ : state) state.SetIterationTime(InOwnProcess([] { return LargestSite().Enter(); }));
}
void FrameWithTwelveDiggers(benchmark::State& state) { // at most 1 ms
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([] {
            LargestSite site(12);
            site.Enter();
            // Ten seconds of digging pass uncounted; then the mean of 1,000 frames is taken.
            site.Frames(600);
            return ProcessorSeconds([&] { site.Frames(1000); }) / 1000;
        }));
}
void HitAndItsStratum(benchmark::State& state) { // at most 0.1 ms
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([] {
            LargestSite site;
            site.Enter();
            site.Frames(60);
            // The same number of frames without hits. Subtracting them leaves what the 1,000 hits
            // add, and the division gives the share of one.
            double idle = ProcessorSeconds([&] { site.Frames(1000); });
            double digging = ProcessorSeconds([&] {
                for (int i = 0; i < 1000; ++i) {
                    // Walks over a square of 10 by 10 tiles, row by row, ten times: hit 237 goes
                    // to x = 7, z = 3. So each tile gets ten hits, with a base damage of 0.1 in
                    // all.
                    site.regions.GetDS()->Dig({.Pos = {i % 10, 0, i / 10 % 10}, .BaseDamage = 0.01f});
                    site.Frames(1);
                }
            });
            return (digging - idle) / 1000;
        }));
}
void MonthOfAbsentDigs(benchmark::State& state) { // at most 50 ms
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([] {
            LargestSite site;
            site.Enter();
            // 2,592,000 seconds. Only the digging that makes up for them is timed, not this count.
            site.regions.GetDS()->CountDigAbsent(30 * 24 * 3600);
            return ProcessorSeconds([&] { site.regions.GetDS()->PerformDigAbsent(); });
        }));
}
void HourOfDigging(benchmark::State& state) { // at most 15 s
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([] {
            LargestSite site(12);
            site.Enter();
            // 216,000 frames, so the limit of 15 s allows about 0.07 ms for a frame on average.
            return ProcessorSeconds([&] { site.Frames(3600 * 60); });
        }));
}
// With manual time the library reports only what SetIterationTime was given, not the fork and the
// start of the game. The fixed iterations matter for the same reason: each one starts a whole
// game, however short its measured part is.
BENCHMARK(EnterLargest)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);
BENCHMARK(FrameWithTwelveDiggers)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
BENCHMARK(HitAndItsStratum)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
BENCHMARK(MonthOfAbsentDigs)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);
BENCHMARK(HourOfDigging)->Unit(benchmark::kSecond)->UseManualTime()->Iterations(1);
} // namespace

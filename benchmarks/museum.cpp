// The first museum on its best day: all rooms open, every exhibit whole, as many visitors as there can be, the employee
// at work and the table full.
#include <benchmark/benchmark.h>

#include <algorithm>

#include "benchmarks/RealGame.h"
#include "game/core/ICurrencyService.h"
#include "game/core/IPooler.h"
#include "game/core/IUpgradableAttributes.h"
#include "game/digging/IRegionManager.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupCanvas.h"
#include "game/museum/IDisplayItems.h"
#include "game/museum/IGalleryManager.h"
#include "game/museum/IZoneManager.h"
#include "game/museum/Visitor.h"
#include "game/museum/VisitorMgr.h"

using namespace Tovan::Kz;

namespace {
struct FullHall : RealGame {
    FullHall() {
        constexpr double enough = 1e15;
        Get<ICurrencyService>().AddDirect(Currency::GOLD, enough);
        for (int zone = 0; zone < 4; ++zone) Get<IZoneManager>().PayUnlock({Region::FirstDino, zone}, enough);
        auto& items = Get<IDisplayItems>();
        for (DisplayItem type : items.GetAllRegionsItems(Region::FirstDino)) {
            items.PaySlot(type, enough);
            for (int i = 0; i < items.GetConfig(type)->PieceCount(); ++i) items.CollectPiece(type, i);
            items.PlacePiece(type, nullptr);
            Frames(180);
        }
        Get<IUpgradableAttributes>().SetLevel(UpgradableAttribute::TICKET_EMPLOYEE, 1);
        Get<IUpgradableAttributes>().SetLevel(UpgradableAttribute::VISITOR_TIME, 9);
        Frames(20 * 60);
    }
    // Waves alone bring some 70. The rest stroll in by themselves, again and again.
    void Crowd() {
        auto& pool = Get<IPooler>();
        for (auto missing = 96 - long(pool.GetAllActive("visitor").size()); missing > 0; --missing) {
            auto* visitor = pool.SpawnFromPool<Visitor>("visitor");
            visitor->Refresh(*Engine::FindFirst<VisitorMgr>(), true);
            visitor->StandingRandom();
        }
    }
    void Seconds(int count) {
        for (; count > 0; --count) Crowd(), Frames(60);
    }
};

void FrameOfTheFullHall(benchmark::State& state) { // at most 1.5 ms
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([] {
            FullHall hall;
            return ProcessorSeconds([&] { hall.Seconds(60); }) / 3600;
        }));
}
std::vector<double> DrawnFrames() { // sorted
    FullHall hall;
    UI::CanvasUI::Instance->_PopupCanvas()->DismissAll(); // what the last exhibit has brought
    UI::CanvasUI::Instance->_TopPopupCanvas()->DismissAll();
    hall.Frames(60);
    hall.Crowd();
    hall.Draw();
    hall.Frames(20);
    std::vector<double> seconds(150);
    for (double& each : seconds) each = ProcessorSeconds([&] { hall.Frames(1); });
    std::sort(seconds.begin(), seconds.end());
    return seconds;
}
void DrawnFrameOfTheFullHall(benchmark::State& state) { // in software, at most 25 ms
    for (auto _ : state) state.SetIterationTime(InOwnProcess([] { return DrawnFrames()[75]; }));
}
void WorstDrawnFrame(benchmark::State& state) { // at most 1.4 usual ones
    for (auto _ : state)
        state.counters["frames"] = InOwnProcess([] {
            auto seconds = DrawnFrames();
            return seconds.back() / seconds[75];
        });
}
void BackIntoTheFullHall(benchmark::State& state) { // at most 300 ms
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([] {
            FullHall hall;
            auto& regions = hall.Get<IRegionManager>();
            regions.UnlockDiggingSite({Region::FirstDino, 0});
            regions.GoToDiggingSite(0);
            hall.Frames(60);
            return ProcessorSeconds([&] {
                hall.Get<IGalleryManager>().BackToGallery();
                while (Engine::Scenes::ActiveName() != "SceneGallery") hall.Frames(1);
                hall.Frames(1);
            });
        }));
}
void HourOfTheFullHall(benchmark::State& state) { // at most 12 s
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([] {
            FullHall hall;
            return ProcessorSeconds([&] { hall.Seconds(3600); });
        }));
}
void MemoryAfterChanges(benchmark::State& state) { // at most 125 MB, and not growing
    for (auto _ : state)
        state.counters["MB"] = InOwnProcess([changes = state.range(0)] {
            FullHall hall;
            auto& regions = hall.Get<IRegionManager>();
            regions.UnlockDiggingSite({Region::FirstDino, 0});
            for (int i = 0; i < changes; ++i) {
                hall.Seconds(300);
                regions.GoToDiggingSite(0);
                hall.Frames(60 * 60);
                hall.Get<IGalleryManager>().BackToGallery();
                hall.Frames(60);
            }
            hall.Draw();
            hall.Frames(10);
            return PrivateMegabytes();
        });
}
BENCHMARK(FrameOfTheFullHall)->UseManualTime()->Iterations(3)->Unit(benchmark::kMicrosecond);
BENCHMARK(DrawnFrameOfTheFullHall)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);
BENCHMARK(WorstDrawnFrame)->Iterations(1);
BENCHMARK(BackIntoTheFullHall)->UseManualTime()->Iterations(3)->Unit(benchmark::kMillisecond);
BENCHMARK(HourOfTheFullHall)->UseManualTime()->Iterations(1)->Unit(benchmark::kSecond);
BENCHMARK(MemoryAfterChanges)->Arg(1)->Arg(5)->Arg(10)->Iterations(1);
} // namespace

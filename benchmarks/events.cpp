// What the events of a season cost the rest of the game.
#include <benchmark/benchmark.h>

#include "benchmarks/RealGame.h"
#include "game/core/GlobalVar.h"
#include "game/core/ICurrencyService.h"
#include "game/core/TimeManager.h"
#include "game/digging/DigActions.h"
#include "game/events/GamePass.h"
#include "game/events/XmasEvent.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupCanvas.h"
#include "game/museum/IDisplayItems.h"

using namespace Tovan::Kz;

namespace {
// Enough repetitions to lift a few microseconds above the clock's noise: 5 µs each add up to 10
// ms.
constexpr int times = 2000;
struct Season : RealGame { // pass and fair with all their tasks open
    // The game already stands in the gallery when the flag is set, because RealGame is constructed
    // first. All pieces must be collected before the skeleton is placed; then 40 seconds of game
    // time pass before anything is measured.
    Season() {
        GlobalVar::xmas_open = true;
        auto& items = Get<IDisplayItems>();
        items.OpenFreeSlot(DisplayItem::TRICERATOPS);
        for (int i = 0; i < items.GetConfig(DisplayItem::TRICERATOPS)->PieceCount(); ++i)
            items.CollectPiece(DisplayItem::TRICERATOPS, i);
        items.PlacePiece(DisplayItem::TRICERATOPS, nullptr);
        Frames(60 * 40);
    }
    // Runs the same work twice, first with pass and fair listening, then with both paused, and
    // answers the difference for one call. If 2,000 calls take 30 ms and then 20 ms, that is 5 µs.
    // Nothing ends the pause, so a Season is good for one call of this only.
    template <class Work> double MoreThanWithout(Work work) { // seconds for one
        double with = ProcessorSeconds([&] {
            for (int i = 0; i < times; ++i) work();
        });
        Get<GamePass>().OnPause(true); // nobody counts now
        Get<XmasEvent>().OnPause(true);
        double without = ProcessorSeconds([&] {
            for (int i = 0; i < times; ++i) work();
        });
        return (with - without) / times;
    }
    IActionService& actions = Get<IActionService>();
};

void DugTileWithItsGold(benchmark::State& state) { // at most 5 µs more than without events
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([] {
            Season season;
            auto& wallet = season.Get<ICurrencyService>();
            return season.MoreThanWithout([&] {
                // No site is entered: the action goes out with default tiles, so what counts is
                // the work of those who hear it. The gold belongs to the same event and is
                // measured with it.
                season.actions.Dispatch<DigAction>(Tile(), true, std::vector<Tile>(1), false);
                wallet.AddDirect(Currency::GOLD, 0.001);
            });
        }));
}
void TickOfASecond(benchmark::State& state) { // at most 10 µs more than without events
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([] {
            Season season;
            // Sent by hand, without a frame around it, so that a frame's other work doesn't blur
            // the difference.
            return season.MoreThanWithout([&] { season.actions.Dispatch<NewSecondAction>(); });
        }));
}
void ShowRewardTrack(benchmark::State& state) { // with 60 ranks: 10 ms at first, 0.5 ms the next time
    for (auto _ : state)
        state.SetIterationTime(InOwnProcess([&] {
            Season season;
            auto* popups = UI::CanvasUI::Instance->_PopupCanvas();
            popups->ShowPopupGamePass();
            season.Frames(60);
            auto* tab = Engine::FindObject("PopupGamepass")->transform->Find("Window/RewardTab");
            double seconds = 0;
            // Each round overwrites the time of the one before, so the last opening is what
            // counts. Argument 0 gives one round, the first opening; argument 1 gives two and
            // answers the second, which finds what the first has built.
            for (int i = 0; i <= state.range(0); ++i) {
                seconds = ProcessorSeconds([&] { tab->object->SetActive(true); });
                // Hidden again outside the measured part, or the next SetActive(true) would change
                // nothing.
                tab->object->SetActive(false);
            }
            return seconds;
        }));
}
BENCHMARK(DugTileWithItsGold)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(3);
BENCHMARK(TickOfASecond)->Unit(benchmark::kMicrosecond)->UseManualTime()->Iterations(3);
BENCHMARK(ShowRewardTrack)->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(3);
} // namespace

// The wardrobe of somebody who owns two hundred pieces: opening it, and putting something on.
#include <benchmark/benchmark.h>

#include "benchmarks/RealGame.h"
#include "game/equipment/IClothesManager.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupCanvas.h"

using namespace Tovan::Kz;

namespace {
struct Owner : RealGame {
    explicit Owner(bool isDrawn = false) : RealGame(isDrawn) {
        auto& configs = clothes.Config()->Clothes();
        for (std::size_t i = 0; i < 200; ++i)
            clothes.GenerateCloth(configs[i % configs.size()]->Type(), int(i % 20 + 1), true);
        Frames(1);
    }
    void Open() { UI::CanvasUI::Instance->_PopupCanvas()->ShowEquipmentPopup(); }
    void Close() {
        UI::CanvasUI::Instance->_PopupCanvas()->DismissAll();
        Frames(60);
    }
    double Wear(std::size_t number) { // the work of the tap, without the frame
        return ProcessorSeconds([&] { clothes.Wear(clothes.PlayerCloths()[number]); });
    }
    IClothesManager& clothes = Get<IClothesManager>();
};
template <class Play> void Measure(benchmark::State& state, Play play) {
    for (auto _ : state) state.SetIterationTime(InOwnProcess(play));
}
} // namespace

static void WardrobeOpensFirst(benchmark::State& state) {
    Measure(state, [] {
        Owner owner;
        return ProcessorSeconds([&] { owner.Open(); });
    });
}
BENCHMARK(WardrobeOpensFirst)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

static void WardrobeOpensAgain(benchmark::State& state) {
    Measure(state, [] {
        Owner owner;
        owner.Open();
        owner.Close();
        return ProcessorSeconds([&] { owner.Open(); });
    });
}
BENCHMARK(WardrobeOpensAgain)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

static void FirstFrameInUsualFrames(benchmark::State& state) { // drawn
    double ratio = 0;
    for (auto _ : state)
        ratio += InOwnProcess([] {
            Owner owner(true);
            owner.Frames(30);
            double usual = ProcessorSeconds([&] { owner.Frames(10); }) / 10;
            owner.Open();
            return ProcessorSeconds([&] { owner.Frames(1); }) / usual;
        });
    state.counters["frames"] = ratio / double(state.iterations());
}
BENCHMARK(FirstFrameInUsualFrames)->Iterations(3)->Unit(benchmark::kMillisecond);

static void PieceIsPutOn(benchmark::State& state) { // 0: closed, 1: open, 2: a piece never shown before
    Measure(state, [kind = state.range(0)] {
        Owner owner;
        if (kind == 1) owner.Open(), owner.Frames(30);
        constexpr std::size_t first = 0, second = 57; // two of a kind
        if (kind != 2) owner.Wear(first), owner.Frames(1);
        return owner.Wear(second);
    });
}
BENCHMARK(PieceIsPutOn)->DenseRange(0, 2)->UseManualTime()->Iterations(5)->Unit(benchmark::kMillisecond);

#include <benchmark/benchmark.h>

#include "benchmarks/RealGame.h"
#include "engine/drawing/Quality.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/RectParts.h"
#include "game/hud/CanvasUI.h"

using namespace Engine;

namespace {
// The museum with its main screen, and a popup whose list has 60 rows.
struct FullScreen {
    static FullScreen& Now() { // there is one game in a process
        static FullScreen screen;
        return screen;
    }
    FullScreen() {
        SceneObject* popup = Copy(*Assets::Template("Popups/UpgradesPopup"), canvas.transform);
        Transform* list = popup->transform->Find("List/Rows");
        SceneObject* row = Assets::Template("Rows/CanvasUpgradeableView");
        for (int i = 0; i < 60; ++i) Copy(*row, list);
        texts = popup->GetAllBelow<Text>();
        for (Text* text : texts)
            if (text->text.empty()) text->text = "Walk faster, everywhere";
        Frame();
    }
    void Draw() { // from now on, and each time
        if (!Window::now) game.Draw();
        Quality::frameInterval = 1;
        Frame();
    }
    void Frame() {
        World::now->Part<Canvases>().Step();
        if (Window::now) UiDrawing::Now().Clear();
    }
    RealGame game;
    Canvas& canvas = *Tovan::Kz::UI::CanvasUI::Instance->object->Get<Canvas>();
    vector<Text*> texts;
};
} // namespace

static void NothingChanges(benchmark::State& state) {
    FullScreen& screen = FullScreen::Now();
    if (state.range(0)) screen.Draw();
    for (auto _ : state) screen.Frame();
}
BENCHMARK(NothingChanges)->ArgName("drawn")->Arg(0)->Arg(1);

static void OneTextChanges(benchmark::State& state) {
    FullScreen& screen = FullScreen::Now();
    screen.Draw();
    Text* text = screen.texts[20];
    int value = 0;
    for (auto _ : state) {
        text->text = std::to_string(value = (value + 1) % 100);
        screen.Frame();
    }
}
BENCHMARK(OneTextChanges);

static void TextIsBuilt(benchmark::State& state) {
    FullScreen& screen = FullScreen::Now();
    Text* text = screen.texts[20];
    int value = 0;
    for (auto _ : state) {
        text->text = "<sprite=0> " + std::to_string(value = (value + 1) % 100);
        benchmark::DoNotOptimize(text->Layers(1));
    }
}
BENCHMARK(TextIsBuilt);

static void EverythingIsLaidOut(benchmark::State& state) {
    FullScreen& screen = FullScreen::Now();
    for (auto _ : state) Layout::RebuildNow(static_cast<RectTransform&>(*screen.canvas.transform));
}
BENCHMARK(EverythingIsLaidOut);

static void FingerIsPlaced(benchmark::State& state) {
    FullScreen& screen = FullScreen::Now();
    for (auto _ : state) benchmark::DoNotOptimize(TouchedAt({540, 300}));
}
BENCHMARK(FingerIsPlaced);

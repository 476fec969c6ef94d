#include <benchmark/benchmark.h>

#include "engine/drawing/Window.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/RectParts.h"

using namespace Engine;

namespace {
struct Silent : ILogSink {
    void Write(LogLevel, string_view, const Object*) override {}
};
// The museum's main screen, and a popup whose list has 60 rows.
struct FullScreen {
    FullScreen() {
        SceneObject* canvas = Copy(*Assets::Template("Hud/GalleryUI"));
        SceneObject* popup = Copy(*Assets::Template("Popups/UpgradesPopup"), canvas->transform);
        Transform* list = popup->transform->Find("List/Rows");
        SceneObject* row = Assets::Template("Rows/CanvasUpgradeableView");
        for (int i = 0; i < 60; ++i) Copy(*row, list);
        texts = popup->GetAllBelow<Text>();
        for (Text* text : texts)
            if (text->text.empty()) text->text = "Walk faster, everywhere";
        Frame();
    }
    void Frame() {
        world.Part<Canvases>().Step();
        if (Window::now) UiDrawing::Now().Clear();
    }
    Silent silent;
    bool isSilent = (UseLog(&silent), true);
    World world;
    vector<Text*> texts;
};
} // namespace

static void NothingChanges(benchmark::State& state) {
    FullScreen screen;
    std::unique_ptr<Window> window;
    if (state.range(0)) window = std::make_unique<Window>(Window::Wish{.offscreen = true});
    screen.Frame();
    for (auto _ : state) screen.Frame();
}
BENCHMARK(NothingChanges)->ArgName("drawn")->Arg(0)->Arg(1);

static void OneTextChanges(benchmark::State& state) {
    FullScreen screen;
    Window window({.offscreen = true});
    Text* text = screen.texts[20];
    int value = 0;
    for (auto _ : state) {
        text->text = std::to_string(value = (value + 1) % 100);
        screen.Frame();
    }
}
BENCHMARK(OneTextChanges);

static void TextIsBuilt(benchmark::State& state) {
    FullScreen screen;
    Text* text = screen.texts[20];
    int value = 0;
    for (auto _ : state) {
        text->text = "<sprite=0> " + std::to_string(value = (value + 1) % 100);
        benchmark::DoNotOptimize(text->Layers(1));
    }
}
BENCHMARK(TextIsBuilt);

static void EverythingIsLaidOut(benchmark::State& state) {
    FullScreen screen;
    auto* canvas = FindFirst<Canvas>();
    for (auto _ : state) Layout::RebuildNow(static_cast<RectTransform&>(*canvas->transform));
}
BENCHMARK(EverythingIsLaidOut);

static void FingerIsPlaced(benchmark::State& state) {
    FullScreen screen;
    for (auto _ : state) benchmark::DoNotOptimize(TouchedAt({540, 300}));
}
BENCHMARK(FingerIsPlaced);

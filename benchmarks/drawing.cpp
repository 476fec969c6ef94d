#include <benchmark/benchmark.h>

#include "engine/drawing/Drawing.h"
#include "engine/drawing/Window.h"
#include "engine/motion/Animator.h"
#include "tests/support/Scenery.h"

using namespace Engine;

namespace {
struct Silent : ILogSink {
    void Write(LogLevel, string_view, const Object*) override {}
};
// The first gallery with all its rooms open, as the player sees it, and visitors all over the picture.
struct Gallery {
    explicit Gallery(int visitors) {
        auto* camera = Create("Eye")->Add<Camera>();
        camera->orthographic = true;
        camera->halfHeight = 11.4f;
        camera->near = 2;
        camera->far = 200;
        camera->transform->SetEuler({42, 0, 0});
        camera->transform->SetPosition(Vec3(0, 0, 4) - camera->transform->Forward() * 35.f);
        for (auto* part : Scenery("Galleries/FirstDino")->GetAllBelow<Transform>(true))
            if (part->object->name == "Open" || part->object->name == "Closed")
                part->object->SetActive(part->object->name == "Open");
        for (int i = 0; i < visitors; ++i) {
            SceneObject* visitor = Scenery("People/Visitor");
            visitor->transform->SetPosition({Random::Range(-5.5f, 5.5f), 0, Random::Range(-9.f, 14.f)});
            auto* figure = visitor->GetBelow<CrowdFigure>();
            figure->Play(i % 3 ? "walk" : "idle");
        }
    }
    Silent silent;
    bool isSilent = (UseLog(&silent), true);
    World world;
};
} // namespace

// Time: the whole frame, until the last pixel is there. CPU: what the game's own thread does for it, driver included.
static void Frame(benchmark::State& state) {
    Gallery gallery(int(state.range(1)));
    std::unique_ptr<Window> window;
    if (state.range(0)) window = std::make_unique<Window>(Window::Wish{.offscreen = true});
    auto frame = [&] {
        gallery.world.Frame(1 / 60.f);
        if (window) window->Finish();
    };
    for (int i = 0; i < 20; ++i) frame(); // until all that stands still is merged
    for (auto _ : state) frame();
    if (window) state.counters["calls"] = window->DrawCalls();
}
BENCHMARK(Frame)
    ->ArgNames({"drawn", "visitors"})
    ->ArgsProduct({{0, 1}, {0, 100}})
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

// Nothing stands still for long: one prop of the gallery is moved in every frame.
static void FrameWithChanges(benchmark::State& state) {
    Gallery gallery(0);
    Window window({.offscreen = true});
    for (int i = 0; i < 20; ++i) gallery.world.Frame(1 / 60.f);
    auto props = FindAll<Renderer>();
    std::size_t next = 0;
    for (auto _ : state) {
        Transform* prop = props[next++ % props.size()]->transform;
        prop->SetLocalPosition(prop->LocalPosition() + Vec3(0.01f, 0, 0));
        gallery.world.Frame(1 / 60.f);
        window.Finish();
    }
}
BENCHMARK(FrameWithChanges)->Unit(benchmark::kMillisecond)->UseRealTime();

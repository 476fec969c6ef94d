#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/drawing/models/Model.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Casts.h"
#include "engine/motion/Navigation.h"
#include "engine/motion/Tween.h"

using namespace Engine;

namespace {
// As large as a museum with everything open, and as full.
struct Hall : Component, IGround {
    void AddTo(GroundPlan& plan) const override {
        plan.AddFloor(transform->LocalToWorld(), {{-34, -23}, {-34, 31}, {34, 31}, {34, -23}});
        for (int i = 0; i < 160; ++i)
            plan.AddBox(transform->LocalToWorld(), {float(i % 16) * 4 - 30, 0.5f, float(i / 16) * 5 - 20},
                        {i % 3 + 0.5f, 1, i % 5 * 0.7f + 0.5f});
    }
    static void Describe(TypeBuilder<Hall>& type) { type.Base<Component>(); }
};
REGISTER_TYPE(Hall);

struct Museum {
    World world;
    NavSurface* surface = Create("museum")->Add<NavSurface>();
    vector<NavAgent*> walkers;
    explicit Museum(long count) {
        Random::Seed(1);
        surface->object->Add<Hall>();
        surface->Build();
        for (long i = 0; i < count; ++i) {
            walkers.push_back(Create("visitor")->Add<NavAgent>());
            walkers.back()->avoidance = false;
            walkers.back()->transform->SetPosition(Somewhere());
        }
        world.Frame(1 / 60.f);
    }
    static Vec3 Somewhere() { return {Random::Range(-33.f, 33.f), 0, Random::Range(-22.f, 30.f)}; }
    void Frame() {
        for (NavAgent* walker : walkers)
            if (walker->RemainingDistance() == 0) walker->SetDestination(Somewhere());
        world.Frame(1 / 60.f);
    }
};

void FrameOfWalkers(benchmark::State& state) { // 1 ms a frame is 216 s an hour of play
    Museum museum(state.range(0));
    for (auto _ : state) museum.Frame();
}
BENCHMARK(FrameOfWalkers)->Arg(0)->Arg(30)->Arg(100)->Unit(benchmark::kMicrosecond);

void BuildSurface(benchmark::State& state) {
    Museum museum(0);
    auto* box = Create("box", museum.surface->transform)->Add<BoxCollider>();
    box->barsTheWay = true;
    for (auto _ : state) {
        box->size.x += 0.01f;
        museum.surface->Build();
    }
}
BENCHMARK(BuildSurface)->Unit(benchmark::kMillisecond);

// Without a window crowds only count their frames; what an animator moves may carry something.
template <class Player> void FrameOfFigures(benchmark::State& state) {
    World world;
    Random::Seed(1);
    vector<Player*> figures;
    for (long i = 0; i < state.range(0); ++i) {
        auto* object = Create("visitor");
        object->SetActive(false);
        object->template Add<Model>()->model = "Models/Figures/VisitorShort";
        figures.push_back(object->template Add<Player>());
        figures.back()->controller = "Animations/Visitor";
        object->SetActive(true);
    }
    long frame = 0;
    for (auto _ : state) {
        if (++frame % 300 == 0)
            for (auto* figure : figures) figure->Play(Random::Value() < 0.5f ? "walk" : "idle");
        world.Frame(1 / 60.f);
    }
}
BENCHMARK(FrameOfFigures<Animator>)->Arg(100)->Unit(benchmark::kMicrosecond);
BENCHMARK(FrameOfFigures<CrowdFigure>)->Arg(100)->Unit(benchmark::kMicrosecond);

void FrameOfTweens(benchmark::State& state) {
    World world;
    for (long i = 0; i < state.range(0); ++i)
        MoveTo(*Create("coin")->transform, {1, 2, 3}, 1).SetLoops(-1, Loop::BackAndForth);
    for (auto _ : state) world.Frame(1 / 60.f);
}
BENCHMARK(FrameOfTweens)->Arg(0)->Arg(1000)->Unit(benchmark::kMicrosecond);
} // namespace

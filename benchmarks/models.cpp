// How long the player waits for what is built: the finds of a whole region, and a stratum after every hit.
#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/drawing/models/BuiltModel.h"
#include "game/digging/Tiles.h"

using namespace Engine;

static void FindsOfARegion(benchmark::State& state) {
    World world;
    vector<Node> models;
    // Each item names the file of its model. All are read before the loop, so only the building is
    // timed, for the whole region in each round.
    for (const Node& item : Assets::ReadTree("Configs/DisplayItem/FirstDino").items)
        models.push_back(Assets::ReadTree(item.Find("models")->items.front().text));
    for (auto _ : state)
        for (const Node& model : models) benchmark::DoNotOptimize(BuildPieces(Fields(model, "a find")));
}
BENCHMARK(FindsOfARegion)->Unit(benchmark::kMillisecond);

static void Stratum(benchmark::State& state) {
    constexpr int side = 6;
    World world;
    auto ground = Assets::Load<Material>("Materials/Ground/FirstDino/Top");
    for (auto _ : state) {
        // A new one in each round, so the growth of its arrays counts too.
        Solid solid;
        // 36 tiles, row by row: tile 8 lies at x = 2, z = 1. Every third one gets 0.5 instead of
        // 1, so neighbours differ.
        for (int tile = 0; tile < side * side; ++tile)
            Tovan::Kz::AddTile(solid, *ground, {tile % side, 0, tile / side}, tile % 3 ? 1 : 0.5f, tile);
        benchmark::DoNotOptimize(solid.corners.data());
    }
}
BENCHMARK(Stratum)->Unit(benchmark::kMillisecond);

/*
 * Sets SecuredDouble against a plain double, AStar against a search with a sorted list, and the
 * project's hull and triangulation against simple loops over all corners. Both searches get their
 * field from StepsFrom and StepCost, which compute it from a node's number, so no graph is stored.
 * The polygons come from Ring, as a circle or with waves. Only the removal of crossings has no
 * counterpart here.
 */
#include <benchmark/benchmark.h>

#include <cmath>

#include "foundation/Secured.h"
#include "foundation/math/Math2DUtils.h"
#include "foundation/math/Pathfindings.h"
#include "foundation/math/Polygons.h"

// Each beside a plain first attempt: the ratio counts.
using namespace Tovan;

static void PlainAddition(benchmark::State& state) {
    double gold = 1;
    for (auto _ : state) benchmark::DoNotOptimize(gold += 1.5);
}
BENCHMARK(PlainAddition);
static void MaskedAddition(benchmark::State& state) { // 10 ns at most
    SecuredDouble gold = 1, pay = 1.5;
    // Each round reads two masked numbers and stores a third. The result feeds the next round, so
    // the additions can't overlap.
    for (auto _ : state) benchmark::DoNotOptimize(gold = gold + pay);
}
BENCHMARK(MaskedAddition);

// ---- from corner to corner of a field of 100,000 nodes, each step with a cost of its own ----
constexpr int fieldWidth = 400, fieldNodes = fieldWidth * 250;
// Nodes are numbered row by row, 400 to a row. Neighbours beyond an edge are left out: node 399
// ends the first row and has only 398 and 799. The array lies in the returned object itself, so
// asking for neighbours allocates nothing.
static auto StepsFrom(int node) {
    struct Steps {
        int to[4], count = 0;
        const int* begin() const { return to; }
        const int* end() const { return to + count; }
    } steps;
    int x = node % fieldWidth;
    if (x > 0) steps.to[steps.count++] = node - 1;
    if (x + 1 < fieldWidth) steps.to[steps.count++] = node + 1;
    if (node >= fieldWidth) steps.to[steps.count++] = node - fieldWidth;
    if (node + fieldWidth < fieldNodes) steps.to[steps.count++] = node + fieldWidth;
    return steps;
}
static float StepCost(int, int to) {
    // Depends only on the node that is entered and lies between 1 and 13: node 1 costs 3, node 400
    // costs 8. The product stays below 800 million for the last node, within an int.
    return float(1 + to * 7919 % 13);
}
static void SearchWithSortedList(benchmark::State& state) {
    for (auto _ : state) {
        std::unordered_map<int, float> costs{{0, 0.f}};
        std::unordered_map<int, int> parents;
        std::vector<std::pair<float, int>> open{{0.f, 0}}; // the cheapest at the end
        // The goal is reached for good once it is the cheapest open node, as no step costs less
        // than 1. The list can't run empty before that, because every node of the field can be
        // reached.
        while (open.back().second != fieldNodes - 1) {
            int node = open.back().second;
            open.pop_back();
            for (int next : StepsFrom(node)) {
                float cost = costs[node] + StepCost(node, next);
                // A node that gets cheaper is entered again and its old entry stays. When that one
                // is taken later, costs[node] already holds the lower price, so it improves
                // nothing.
                if (costs.contains(next) && cost >= costs[next]) continue;
                costs[next] = cost;
                parents[next] = node;
                auto place = open.end();
                while (place != open.begin() && std::prev(place)->first <= cost) --place;
                // Keeps the list falling towards its end: a 7 put into 9, 7, 4 lands right after
                // the 9. The walk from the end and the shifting grow with the list, which is what
                // makes this search slow.
                open.insert(place, {cost, next});
            }
        }
        benchmark::DoNotOptimize(parents.size());
    }
}
BENCHMARK(SearchWithSortedList)->Unit(benchmark::kMillisecond);
static void Search(benchmark::State& state) {
    for (auto _ : state)
        benchmark::DoNotOptimize(Utilities::Pathfindings::AStar(0, fieldNodes - 1, StepsFrom, StepCost));
}
BENCHMARK(Search)->Unit(benchmark::kMillisecond);

// ---- polygons of 10,000 corners ----
static std::vector<Engine::Vec3> Ring(float waves) {
    std::vector<Engine::Vec3> corners;
    for (int i = 0; i < 10'000; ++i) {
        // With waves of 0 all corners lie on a circle; with 100 the reach swings fifty times
        // between 900 and 1100, so the outline has dents as well.
        float turn = float(i) * 6.2831853f / 10'000, reach = 1000 + waves * std::sin(turn * 50);
        corners.emplace_back(reach * std::cos(turn), 0, reach * std::sin(turn));
    }
    return corners;
}
static void HullByWrapping(benchmark::State& state) {
    auto points = Ring(0);
    for (auto _ : state) {
        // Corner 0 has the greatest x of the circle, so it is on the hull and the walk can start
        // and end there.
        std::size_t corner = 0, start = 0, count = 0;
        do {
            std::size_t next = (corner + 1) % points.size();
            // Every corner of the hull is found by a pass over all 10,000 points, and a circle
            // gives the hull very many corners. The count below ends the walk even if rounding
            // keeps it from meeting its start.
            for (std::size_t i = 0; i < points.size(); ++i)
                if (Algorithm::ConvexHull::Orientation(points[corner], points[i], points[next]) == 2) next = i;
            corner = next;
        } while (corner != start && ++count < points.size());
        benchmark::DoNotOptimize(count);
    }
}
BENCHMARK(HullByWrapping)->Unit(benchmark::kMillisecond)->Iterations(1);
static void Hull(benchmark::State& state) {
    auto points = Ring(0);
    for (auto _ : state) benchmark::DoNotOptimize(Algorithm::ConvexHull::Compute(points));
}
BENCHMARK(Hull)->Unit(benchmark::kMillisecond);

static void TrianglesCheckingAllCorners(benchmark::State& state) {
    auto points = Ring(100);
    std::vector<Engine::Vec2> left;
    for (auto _ : state) {
        left.clear();
        for (auto point : points) left.emplace_back(point.x, point.z);
        // Counts the corners refused since the last cut. A full round without an ear ends the
        // loop, even if more than two corners are left.
        for (std::size_t ear = 0, tries = 0; left.size() > 2 && tries < left.size(); ++tries) {
            // After a cut this index already holds the next corner, so the step passes over it:
            // after corner 1, corner 3 is tried, not 2.
            ear = (ear + 1) % left.size();
            auto a = left[(ear + left.size() - 1) % left.size()], b = left[ear], c = left[(ear + 1) % left.size()];
            bool isEar = Math2DUtils::_Sign(b, c, a) > 0;
            // The triangle's own corners are told by their position, not their index, so other
            // corners at the same place don't spoil the ear either.
            for (auto point : left)
                isEar = isEar &&
                        (point == a || point == b || point == c || !Math2DUtils::IsPointInTriangle(point, a, b, c));
            if (!isEar) continue;
            left.erase(left.begin() + std::ptrdiff_t(ear));
            tries = 0;
        }
        benchmark::DoNotOptimize(left.size());
    }
}
BENCHMARK(TrianglesCheckingAllCorners)->Unit(benchmark::kMillisecond)->Iterations(1);
static void Triangles(benchmark::State& state) {
    Scripts::Tool::MeshGenerator::_2D::Triangulator polygon(std::span<const Engine::Vec3>(Ring(100)));
    for (auto _ : state) benchmark::DoNotOptimize(polygon.Triangulate());
}
BENCHMARK(Triangles)->Unit(benchmark::kMillisecond);
static void LoopsCutOff(benchmark::State& state) {
    std::vector<Engine::Vec2> corners;
    for (auto point : Ring(100)) corners.emplace_back(point.x, point.z);
    // Swapping 10 and 11 makes the outline run 9, 11, 10, 12, where the edges 9-11 and 10-12
    // cross.
    for (std::size_t i = 0; i + 1 < corners.size(); i += 10) std::swap(corners[i], corners[i + 1]); // a thousand loops
    for (auto _ : state) benchmark::DoNotOptimize(Math2DUtils::RemovePolygonIntersections(corners));
}
BENCHMARK(LoopsCutOff)->Unit(benchmark::kMillisecond);

#include "engine/drawing/models/Tiles.h"

#include <algorithm>
#include <glm/gtc/constants.hpp>

namespace Engine {
string_view StratumColor(int stratum) {
    return stratum <= 0 ? "ground1" : stratum % 2 ? "ground2" : "ground3";
}

// ---- tiles ----
static void AddPebbles(Pen& pen, const Material& ground, Vec3 top, int seed) {
    constexpr int count = 3;
    for (int i = 0; i < count && !ground.pebbles.empty(); ++i) {
        float size = 0.05f + 0.06f * Chance(seed * 5 + i);
        Vec3 aside(Chance(seed * 7 + i) * 0.6f - 0.3f, size * 0.15f, Chance(seed * 11 + i) * 0.6f - 0.3f);
        pen.color = RegionColor(ground.pebbles[std::size_t(i) % ground.pebbles.size()]);
        pen.Box(top + aside, Vec3(1.5f, 0.5f, 1) * size, size * 0.2f);
    }
}
static void AddCracks(Pen& pen, Vec3 top, int seed) {
    constexpr int count = 5;
    for (int i = 0; i < count; ++i) {
        float angle = Chance(seed * 17 + i) * glm::two_pi<float>(), length = 0.16f + 0.2f * Chance(seed * 3 + i);
        Vec3 way(std::cos(angle), 0, std::sin(angle)), side(-way.z, 0, way.x);
        Vec3 from = top + way * 0.06f + Vec3(0, 0.006f, 0);
        Vec3 to = from + way * length + side * 0.08f * (Chance(i + seed) - 0.5f);
        pen.Quad(from - side * 0.025f, to - side * 0.006f, to + side * 0.006f, from + side * 0.025f);
    }
}
void AddTile(Solid& solid, const Material& ground, Vec3 top, float health, int seed) {
    constexpr float gap = 0.015f, bevel = 0.07f;
    health = std::clamp(health, 0.1f, 1.f);
    Color base =
        Shaded(RegionColor(ground.color), ground.shade * (1 - ground.spread + 2 * ground.spread * Chance(seed)));
    float bottom = top.y - 1;
    top.y = bottom + health;
    auto ring = [&](float y, float inside) {
        return Pen::Ring{{top.x, y, top.z}, {0, 0, 0.5f - inside}, {0.5f - inside, 0, 0}};
    };
    float edge = top.y - std::min(bevel, health / 2);
    Pen pen(solid, Shaded(base, 0.9f));
    pen.Loft({ring(bottom, gap), ring(edge, gap)}, {.sides = 4, .caps = false});
    pen.color = Shaded(base, 1.12f);
    pen.Loft({ring(edge, gap), ring(top.y, bevel + gap)}, {.sides = 4, .caps = false});
    pen.color = base;
    float half = 0.5f - bevel - gap;
    pen.Quad(top + Vec3(-half, 0, -half), top + Vec3(-half, 0, half), top + Vec3(half, 0, half),
             top + Vec3(half, 0, -half));
    AddPebbles(pen, ground, top, seed);
    pen.color = Shaded(base, 0.58f);
    if (health < 1) AddCracks(pen, top, seed);
}

// ---- finds ----
static std::shared_ptr<const Solid> CrumbsAround(Vec3 size, int seed) {
    constexpr int count = 16;
    auto solid = std::make_shared<Solid>();
    Pen pen(*solid);
    Color clay = RegionColor("clay");
    for (int i = 0; i < count; ++i) {
        float angle = float(i) * glm::two_pi<float>() / count, radius = 0.07f + 0.08f * Chance(i * 3 + seed);
        pen.color = Shaded(clay, 0.85f + 0.3f * Chance(i + seed));
        pen.Ball({std::cos(angle) * size.x * 0.51f, 0.02f, std::sin(angle) * size.z * 0.51f},
                 Vec3(1.2f, 0.8f, 1) * radius, 5, 3);
    }
    return solid;
}
// The pose in which it fills its block best: upright, on its side or on its back, along the block or across.
static Mat4 FittingPose(Vec3 size, Vec3 block, float sunk) {
    constexpr Vec3 poses[] = {{0, 0, 0}, {0, 0, 90}, {-90, 0, 0}};
    constexpr float share = 0.85f, uprightIsBetter = 1.2f;
    float best = 0;
    Mat4 fitting(1);
    for (Vec3 pose : poses)
        for (float yaw : {0.f, 90.f}) {
            Mat4 turn = PlacedAt(Vec3(0), {0, yaw, 0}) * PlacedAt(Vec3(0), pose);
            Vec3 turned = glm::abs(Vec3(turn * Vec4(size, 0)));
            Vec3 room = block * share / glm::max(turned * Vec3(1, 1 - sunk, 1), Vec3(0.01f));
            float fits = std::min({room.x, room.y, room.z}), value = fits * (pose == Vec3(0) ? uprightIsBetter : 1);
            if (value <= best) continue;
            best = value;
            fitting = PlacedAt({0, turned.y * fits * (0.5f - sunk), 0}, Vec3(0), fits) * turn;
        }
    return fitting;
}
BuriedFind Bury(const ExhibitPiece& piece, Vec3 block, int seed) {
    float sunk = 0.2f + 0.15f * Chance(seed); // part of its height
    BuriedFind find;
    find.place = FittingPose(piece.size, block, sunk);
    Vec3 size = glm::abs(Vec3(find.place * Vec4(piece.size, 0)));
    find.crumbs = CrumbsAround(size, seed);
    return find;
}
} // namespace Engine

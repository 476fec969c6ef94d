#include "engine/drawing/models/Floors.h"

#include <algorithm>

#include "engine/drawing/models/Area.h"
#include "engine/drawing/models/Pen.h"

namespace Engine {
// ---- outlines ----
// What lies to the right of a line, seen from above along it: the inner side of a clockwise outline.
static void CutAt(Area& shape, Vec2 from, Vec2 to) {
    Vec2 way = to - from;
    auto outside = [&](Vec2 p) { return way.x * (p.y - from.y) - way.y * (p.x - from.x); };
    Area rest;
    for (std::size_t i = 0; i < shape.size(); ++i) {
        Vec2 a = shape[i], b = shape[(i + 1) % shape.size()];
        float far = outside(a), farNext = outside(b);
        if (far <= 1e-4f) rest.push_back(a);
        if ((far <= 1e-4f) != (farNext <= 1e-4f)) rest.push_back(a + (b - a) * (far / (far - farNext)));
    }
    shape = std::move(rest);
}
void CutArea(const Area& outline, float size, float gap, const std::function<void(const Area&, int, int)>& take) {
    if (outline.size() < 3) return;
    Vec2 low(INFINITY), high(-INFINITY);
    for (Vec2 point : outline) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    for (int x = int(std::floor(low.x / size)); float(x) * size < high.x; ++x)
        for (int z = int(std::floor(low.y / size)); float(z) * size < high.y; ++z) {
            Vec2 from = Vec2(x, z) * size + gap, to = Vec2(x + 1, z + 1) * size - gap;
            Area tile{from, {from.x, to.y}, to, {to.x, from.y}};
            for (std::size_t i = 0; i < outline.size() && tile.size() >= 3; ++i)
                CutAt(tile, outline[i], outline[(i + 1) % outline.size()]);
            if (tile.size() >= 3) take(tile, x, z);
        }
}
void DrawArea(Pen& pen, const Area& outline, float height) {
    auto at = [&](std::size_t i) { return Vec3(outline[i].x, height, outline[i].y); };
    for (std::size_t i = 1; i + 1 < outline.size(); ++i) pen.Triangle(at(0), at(i), at(i + 1));
}
void DrawPlane(Pen& pen, const Area& outline, float height) {
    constexpr float largest = 4; // fog is reckoned at the corners
    CutArea(outline, largest, 0, [&](const Area& piece, int, int) { DrawArea(pen, piece, height); });
}

// ---- grounds and floors ----
void Ground::Build(SolidRenderer& renderer) {
    auto solid = std::make_shared<Solid>();
    Pen pen(*solid, RegionColor(color, this));
    DrawPlane(pen, points, 0);
    renderer.solid = solid;
    renderer.castsShadow = false;
}
void Ground::Describe(TypeBuilder<Ground>& type) {
    type.Base<BuiltSolid>().Field("points", &Ground::points).Field("color", &Ground::color);
}
REGISTER_TYPE(Ground);

// Tiles follow the world's grid, so that those of neighbouring rooms join.
static Area InWorld(const Transform& place, const vector<Vec2>& points) {
    Area outline;
    for (Vec2 point : points) {
        Vec3 world = place.ToWorld({point.x, 0, point.y});
        outline.emplace_back(world.x, world.z);
    }
    return outline;
}
void Floor::Build(SolidRenderer& renderer) {
    constexpr float tileSize = 1.8f, halfJoint = 0.02f, jointDepth = 0.012f;
    auto solid = std::make_shared<Solid>();
    Pen pen(*solid, RegionColor("floorLine"));
    pen.MoveTo(glm::inverse(transform->LocalToWorld()));
    Area outline = InWorld(*transform, points);
    float height = transform->Position().y;
    bool isLawn = color == "outside" || color == "top";
    if (isLawn) {
        pen.color = RegionColor(color, this);
        DrawPlane(pen, outline, height);
    } else {
        DrawPlane(pen, outline, height - jointDepth);
        Color plain = RegionColor(color.empty() ? "floor" : color, this),
              other = color.empty() ? RegionColor("floorAlt") : plain;
        Color inlay = color.empty() ? RegionColor("inlay") : plain;
        CutArea(outline, tileSize, halfJoint, [&](const Area& tile, int x, int z) {
            pen.color = x % 4 == 0 || z % 4 == 0 ? inlay : (x + z) % 2 ? plain : other;
            DrawArea(pen, tile, height);
        });
    }
    renderer.solid = solid;
    renderer.castsShadow = false;
}
void Floor::AddTo(GroundPlan& plan) const {
    plan.AddFloor(transform->LocalToWorld(), points);
}
void Floor::OnEnable() {
    BuiltSolid::OnEnable();
    GroundChanged();
}
void Floor::OnDisable() {
    GroundChanged();
}
void Floor::Describe(TypeBuilder<Floor>& type) {
    type.Base<BuiltSolid>().Field("points", &Floor::points).Field("color", &Floor::color);
}
REGISTER_TYPE(Floor);

// ---- carpets ----
void Carpet::Build(SolidRenderer& renderer) {
    constexpr float edge = 0.1f, rimTop = 0.012f, top = 0.02f;
    auto solid = std::make_shared<Solid>();
    auto draw = [&](string_view name, Vec2 half, float height) {
        Pen pen(*solid, RegionColor(name, this));
        auto ring = [half](float y, float inside) {
            return Pen::Ring{{0, y, 0}, {0, 0, half.y - inside}, {half.x - inside, 0, 0}};
        };
        pen.Loft({ring(0, 0), ring(height - 0.001f, 0), ring(height, 0.001f)}, {.sides = 36, .square = corner});
    };
    draw("carpetRim", size * 0.5f, rimTop);
    draw(color, size * 0.5f - edge, top);
    renderer.solid = solid;
    renderer.castsShadow = false;
}
void Carpet::Describe(TypeBuilder<Carpet>& type) {
    type.Base<BuiltSolid>()
        .Field("size", &Carpet::size)
        .Field("color", &Carpet::color)
        .Field("corner", &Carpet::corner);
}
REGISTER_TYPE(Carpet);
} // namespace Engine

#include "engine/drawing/models/Floors.h"

#include "engine/drawing/models/Area.h"
#include "engine/drawing/models/Pen.h"

namespace Engine {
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

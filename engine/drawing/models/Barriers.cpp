#include "engine/drawing/models/Barriers.h"

#include "engine/drawing/Paint.h"
#include "engine/drawing/models/BuiltModel.h"
#include "engine/drawing/models/SoftShapes.h"

namespace Engine {
void Barrier::OnEnable() {
    BuiltSolid::OnEnable();
    GroundChanged();
}
void Barrier::OnDisable() {
    GroundChanged();
}
void Barrier::Describe(TypeBuilder<Barrier>& type) {
    type.Base<BuiltSolid>().Field("points", &Barrier::points);
}

// ---- walls ----
constexpr float wallThickness = 0.3f;

void Wall::AddTo(GroundPlan& plan) const {
    plan.AddWall(transform->LocalToWorld(), points, wallThickness, height);
}
void Wall::Build(SolidRenderer& renderer) {
    constexpr float coping = 0.14f, copingWidth = 0.42f, base = 0.24f, baseWidth = 0.4f;
    auto solid = std::make_shared<Solid>(), soft = std::make_shared<Solid>();
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        Vec2 way = points[i + 1] - points[i], middle = (points[i] + points[i + 1]) * 0.5f;
        float length = glm::length(way), yaw = glm::degrees(std::atan2(way.x, way.y));
        auto box = [&](string_view color, float width, float from, float to) {
            Pen pen(*solid, RegionColor(color));
            pen.MoveTo(PlacedAt({middle.x, 0, middle.y}, {0, yaw, 0}));
            pen.Box({0, (from + to) / 2, 0}, {width, to - from, length + width});
        };
        box("wall", wallThickness, 0, height);
        box("wallTop", copingWidth, height, height + coping);
        box("wallBase", baseWidth, 0, std::min(base, height / 2));
        AddPatch(*soft, {.middle = {middle.x, 0.012f, middle.y},
                         .half = {0.2f, length / 2},
                         .reach = 0.5f,
                         .alpha = 0.26f,
                         .square = 0.15f,
                         .yaw = yaw,
                         .sides = 24});
    }
    renderer.solid = solid;
    renderer.softSolid = soft;
}
void Wall::Describe(TypeBuilder<Wall>& type) {
    type.Base<Barrier>().Field("height", &Wall::height);
}
REGISTER_TYPE(Wall);

// ---- ropes ----
constexpr float ropeHeight = 0.72f;

void Ropes::AddTo(GroundPlan& plan) const {
    plan.AddWall(transform->LocalToWorld(), points, 0.1f, ropeHeight);
}
void Ropes::Build(SolidRenderer& renderer) {
    constexpr int bends = 6;
    constexpr float sag = 0.2f, thick = 0.042f, postSize = 0.9f;
    auto solid = std::make_shared<Solid>(), soft = std::make_shared<Solid>();
    auto post = FindModel({.path = "Models/Props/RopePost"});
    Pen pen(*solid, RegionColor("rope"));
    for (std::size_t i = 0; i < points.size(); ++i) {
        Vec3 from(points[i].x, 0, points[i].y);
        Append(*solid, post->solid.get(), PlacedAt(from, Vec3(0), postSize), {});
        Append(*soft, post->contact.get(), PlacedAt(from, Vec3(0), postSize), {});
        if (i + 1 == points.size()) break;
        Vec3 to(points[i + 1].x, 0, points[i + 1].y);
        vector<Vec3> rope;
        for (int bend = 0; bend <= bends; ++bend) {
            float share = float(bend) / bends;
            rope.push_back(glm::mix(from, to, share) + Vec3(0, ropeHeight - sag * 4 * share * (1 - share), 0));
        }
        pen.Tube(rope, span(&thick, 1), {.sides = 5});
    }
    renderer.solid = solid;
    renderer.softSolid = soft;
}
void Ropes::Describe(TypeBuilder<Ropes>& type) {
    type.Base<Barrier>();
}
REGISTER_TYPE(Ropes);
} // namespace Engine

#include "engine/drawing/models/Pit.h"

#include "engine/drawing/models/Area.h"
#include "engine/drawing/models/Pen.h"
#include "engine/drawing/models/Tiles.h"

namespace Engine {
void FitToPit(SceneObject& surroundings, Vec3 pit) {
    for (PitEdge* edge : surroundings.GetAllBelow<PitEdge>(true)) edge->Fit(pit);
    for (PitRim* rim : surroundings.GetAllBelow<PitRim>(true)) rim->Fit(pit);
}

// ---- what stands round it ----
void PitEdge::Fit(Vec3 pit) {
    auto has = [this](string_view side) { return edge.find(side) != string::npos; };
    float x = has("left") ? 0 : has("right") ? pit.x : pit.x / 2, z = has("near") ? 0 : has("far") ? pit.z : pit.z / 2;
    transform->SetLocalPosition({x, pitGround, z});
}
void PitEdge::OnCreate() {
    if (transform->LocalPosition() == Vec3(0)) Fit({7, 5, 7}); // until somebody knows the pit
}
void PitEdge::Describe(TypeBuilder<PitEdge>& type) {
    type.Base<Component>().Field("edge", &PitEdge::edge).Main();
}
REGISTER_TYPE(PitEdge);

// ---- the rim ----
constexpr float pitWall = 0.3f, pitSlit = 0.02f;

void PitRim::Fit(Vec3 newPit) {
    pit = newPit;
    Refresh();
}
void PitRim::Build(SolidRenderer& renderer) {
    auto solid = std::make_shared<Solid>();
    DrawWalls(*solid);
    DrawBeams(*solid);
    DrawLand(*solid);
    renderer.solid = solid;
}
// Almost flush: ledges would throw ragged shadows.
void PitRim::DrawWalls(Solid& solid) const {
    for (int stratum = 0; stratum < int(pit.y); ++stratum) {
        float top = stratum ? float(-stratum) : pitGround - 0.04f, bottom = float(-stratum - 1);
        Pen pen(solid, Shaded(RegionColor(StratumColor(stratum)), 0.9f));
        auto wall = [&](float x, float z, float toX, float toZ) {
            Vec3 low(x, bottom, z), high(toX, top, toZ);
            pen.Box((low + high) * 0.5f, high - low);
        };
        wall(-pitWall, -pitWall, -pitSlit, pit.z + pitWall);
        wall(pit.x + pitSlit, -pitWall, pit.x + pitWall, pit.z + pitWall);
        wall(-pitWall, pit.z + pitSlit, pit.x + pitWall, pit.z + pitWall);
    }
    Pen pen(solid, RegionColor("groundEdge"));
    float more = pitSlit, toX = pit.x + more, toZ = pit.z + more;
    DrawPlane(pen, {{-more, -more}, {-more, toZ}, {toX, toZ}, {toX, -more}}, -pit.y);
}
void PitRim::DrawBeams(Solid& solid) const {
    constexpr float width = 0.34f, bevel = 0.05f, outside = 0.2f, lift = 0.05f;
    Pen pen(solid, RegionColor(beams));
    for (float z : {-outside, pit.z + outside})
        pen.Box({pit.x / 2, pitGround + lift, z}, {pit.x + 0.5f, 0.2f, width}, bevel);
    for (float x : {-outside, pit.x + outside})
        pen.Box({x, pitGround + lift, pit.z / 2}, {width, 0.24f, pit.z + 0.5f}, bevel);
    pen.color = RegionColor(posts);
    for (float x : {-outside, pit.x + outside})
        for (float z : {-outside, pit.z + outside}) pen.Box({x, pitGround + lift, z}, {0.42f, 0.32f, 0.42f}, bevel);
}
static void DrawFrame(Pen& pen, Vec2 hole, float inner, float outer, float height) {
    auto plane = [&](float x, float z, float toX, float toZ) {
        DrawPlane(pen, {{x, z}, {x, toZ}, {toX, toZ}, {toX, z}}, height);
    };
    plane(-outer, -outer, hole.x + outer, -inner);
    plane(-outer, hole.y + inner, hole.x + outer, hole.y + outer);
    plane(-outer, -inner, -inner, hole.y + inner);
    plane(hole.x + inner, -inner, hole.x + outer, hole.y + inner);
}
void PitRim::DrawLand(Solid& solid) const {
    constexpr float trodden = 1.1f, clearing = 2;
    Vec2 hole(pit.x, pit.z);
    Pen pen(solid, RegionColor(lawn));
    DrawFrame(pen, hole, pitWall, reach, pitGround - 0.02f);
    pen.color = RegionColor(earth);
    DrawFrame(pen, hole, 0.2f, trodden, pitGround - 0.005f);
    pen.color = RegionColor(lawn + "Alt"); // patches of other grass
    for (int i = 0; i < 30; ++i) {
        Vec2 middle(-12 + (pit.x + 24) * Chance(i * 5 + 2), -10 + (pit.z + 26) * Chance(i * 11 + 3));
        Vec2 off = glm::abs(middle - hole * 0.5f) - hole * 0.5f;
        if (off.x < clearing && off.y < clearing) continue;
        float size = 0.5f + 0.9f * Chance(i);
        Area patch;
        for (int corner = 0; corner < 14; ++corner) {
            float angle = float(corner) * -0.4488f;
            patch.push_back(middle + Vec2(std::cos(angle) * 1.3f, std::sin(angle)) * size);
        }
        DrawArea(pen, patch, pitGround - 0.016f + 0.0004f * float(i));
    }
}
void PitRim::Describe(TypeBuilder<PitRim>& type) {
    type.Base<BuiltSolid>()
        .Field("beams", &PitRim::beams)
        .Field("posts", &PitRim::posts)
        .Field("earth", &PitRim::earth)
        .Field("lawn", &PitRim::lawn)
        .Field("reach", &PitRim::reach);
}
REGISTER_TYPE(PitRim);
} // namespace Engine

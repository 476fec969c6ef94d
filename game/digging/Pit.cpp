#include "game/digging/Pit.h"

#include "engine/drawing/models/Area.h"
#include "engine/drawing/models/Pen.h"
#include "game/digging/Tiles.h"

using namespace Engine;

namespace Tovan::Kz {
void FitToPit(SceneObject& surroundings, Vec3 pit, const vector<Ref<Material>>& sides) {
    for (PitEdge* edge : surroundings.GetAllBelow<PitEdge>(true)) edge->Fit(pit);
    for (PitRim* rim : surroundings.GetAllBelow<PitRim>(true)) rim->Fit(pit, sides);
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
constexpr float pitWall = 0.3f, pitSlit = 0.02f, lawnHeight = pitGround - 0.02f;

void PitRim::Fit(Vec3 newPit, vector<Ref<Material>> newSides) {
    pit = newPit;
    sides = std::move(newSides);
    Refresh();
}
Color PitRim::SideColor(int stratum) const {
    if (sides.empty()) return Shaded(RegionColor(StratumColor(stratum)), 0.9f);
    const Material& side = *sides[std::size_t(stratum) * sides.size() / std::size_t(pit.y)];
    return Shaded(RegionColor(side.color, &side), side.shade);
}
// One looks in from the near side: there the ground is cut at z = 0, and what stands before the cut is drawn by itself.
void PitRim::Build(SolidRenderer& renderer) {
    auto solid = std::make_shared<Solid>();
    if (!isFront) {
        DrawWalls(*solid);
        DrawCut(*solid);
    }
    DrawBeams(*solid);
    DrawLand(*solid);
    renderer.solid = solid;
}
// Almost flush: ledges would throw ragged shadows.
void PitRim::DrawWalls(Solid& solid) const {
    for (int stratum = 0; stratum < int(pit.y); ++stratum) {
        float top = stratum ? float(-stratum) : pitGround - 0.04f, bottom = float(-stratum - 1);
        Pen pen(solid, SideColor(stratum));
        auto wall = [&](float x, float z, float toX, float toZ) {
            Vec3 low(x, bottom, z), high(toX, top, toZ);
            pen.Box((low + high) * 0.5f, high - low);
        };
        wall(-pitWall, 0, -pitSlit, pit.z + pitWall);
        wall(pit.x + pitSlit, 0, pit.x + pitWall, pit.z + pitWall);
        wall(-pitWall, pit.z + pitSlit, pit.x + pitWall, pit.z + pitWall);
    }
    Pen pen(solid, RegionColor("groundEdge"));
    float more = pitSlit, toX = pit.x + more, toZ = pit.z + more;
    DrawPlane(pen, {{-more, 0}, {-more, toZ}, {toX, toZ}, {toX, 0}}, -pit.y);
}
void PitRim::DrawCut(Solid& solid) const {
    constexpr float piece = 4, deep = 40;
    Pen pen(solid);
    auto face = [&](float x, float toX, float low, float high) {
        for (; x < toX - 0.001f; x += piece) {
            float end = std::min(x + piece, toX);
            for (float top = high; top > low + 0.001f; top -= piece) {
                float bottom = std::max(top - piece, low);
                pen.Quad({x, bottom, 0}, {x, top, 0}, {end, top, 0}, {end, bottom, 0});
            }
        }
    };
    for (int stratum = 0; stratum < int(pit.y); ++stratum) {
        float top = stratum ? float(-stratum) : lawnHeight, bottom = float(-stratum - 1);
        pen.color = SideColor(stratum);
        face(-reach, -pitWall, bottom, top);
        face(pit.x + pitWall, pit.x + reach, bottom, top);
    }
    Color rock = RegionColor("groundEdge");
    for (int i = 0; i < 3; ++i) { // darker and darker
        pen.color = Shaded(rock, 1 - 0.12f * float(i));
        float top = -pit.y - 1.6f * float(i);
        face(-reach, pit.x + reach, i < 2 ? top - 1.6f : top - deep, top);
    }
    for (int i = 0; i < 34; ++i) { // stones in it
        float size = 0.12f + 0.34f * Chance(i * 3 + 1) * Chance(i * 7 + 2), down = 0.4f + 6 * Chance(i * 13 + 5);
        Vec3 middle(-4 + (pit.x + 8) * Chance(i * 5 + 4), -pit.y - down, -0.01f);
        pen.color = Shaded(rock, (i % 3 ? 1.3f : 0.8f) - 0.05f * down);
        constexpr int sides = 7;
        auto corner = [&](int k) {
            float angle = float(k % sides) * -0.8976f, far = size * (0.8f + 0.3f * Chance(i * 17 + k % sides));
            return middle + Vec3(std::cos(angle), std::sin(angle) * 1.2f, 0) * far;
        };
        for (int k = 0; k < sides; ++k) pen.Triangle(middle, corner(k), corner(k + 1));
    }
}
void PitRim::DrawBeams(Solid& solid) const {
    constexpr float width = 0.34f, bevel = 0.05f, outside = 0.2f, lift = 0.05f;
    Pen pen(solid, RegionColor(beams));
    float cross = isFront ? -outside : pit.z + outside, high = pitGround + lift;
    pen.Box({pit.x / 2, high, cross}, {pit.x + 0.5f, 0.2f, width}, bevel);
    if (!isFront)
        for (float x : {-outside, pit.x + outside})
            pen.Box({x, high, (pit.z + 0.25f) / 2}, {width, 0.24f, pit.z + 0.25f}, bevel);
    pen.color = RegionColor(posts);
    for (float x : {-outside, pit.x + outside}) pen.Box({x, high, cross}, {0.42f, 0.32f, 0.42f}, bevel);
}
void PitRim::DrawLand(Solid& solid) const {
    constexpr float trodden = 1.1f, clearing = 2;
    Vec2 hole(pit.x, pit.z);
    Pen pen(solid);
    auto plane = [&](float x, float z, float toX, float toZ, float height) {
        if (isFront)
            toZ = std::min(toZ, 0.f);
        else
            z = std::max(z, 0.f);
        if (z < toZ) DrawPlane(pen, {{x, z}, {x, toZ}, {toX, toZ}, {toX, z}}, height);
    };
    auto frame = [&](float inner, float outer, float height) {
        plane(-outer, -outer, hole.x + outer, -inner, height);
        plane(-outer, hole.y + inner, hole.x + outer, hole.y + outer, height);
        plane(-outer, -inner, -inner, hole.y + inner, height);
        plane(hole.x + inner, -inner, hole.x + outer, hole.y + inner, height);
    };
    pen.color = RegionColor(lawn);
    frame(pitWall, reach, lawnHeight);
    pen.color = RegionColor(earth);
    frame(0.2f, trodden, pitGround - 0.005f);
    pen.color = RegionColor(lawn + "Alt"); // patches of other grass
    for (int i = 0; i < 30; ++i) {
        Vec2 middle(-12 + (pit.x + 24) * Chance(i * 5 + 2), -10 + (pit.z + 26) * Chance(i * 11 + 3));
        Vec2 off = glm::abs(middle - hole * 0.5f) - hole * 0.5f;
        if (off.x < clearing && off.y < clearing) continue;
        float size = 0.5f + 0.9f * Chance(i);
        if (isFront ? middle.y > -size : middle.y < size) continue;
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
        .Field("reach", &PitRim::reach)
        .Field("isFront", &PitRim::isFront);
}
REGISTER_TYPE(PitRim);
} // namespace Tovan::Kz

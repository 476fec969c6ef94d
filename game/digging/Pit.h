#pragma once
#include "app/KzMono.h"
#include "engine/drawing/models/BuiltSolid.h"

namespace Tovan::Kz {
constexpr float pitGround = 1; // the lawn lies so high above the top of the first stratum

// Hangs its object on the middle of an edge of the pit, or on a corner: "far", "near left" ...
class PitEdge : public Engine::Component {
public:
    string edge;
    void Fit(Engine::Vec3 pit);
    void OnCreate() override;
    static void Describe(Engine::TypeBuilder<PitEdge>& type);
};
// Walls in the colours of the strata, beams round the pit, trodden earth, then lawn.
class PitRim : public Engine::BuiltSolid {
public:
    string beams = "wood", posts = "woodDark", earth = "path", lawn = "top";
    float reach = 40; // of the lawn
    bool isFront = false;
    void Fit(Engine::Vec3 pit, vector<Ref<Engine::Material>> sides);
    static void Describe(Engine::TypeBuilder<PitRim>& type);

protected:
    void Build(Engine::SolidRenderer& renderer) override;

private:
    void DrawWalls(Engine::Solid& solid) const;
    void DrawCut(Engine::Solid& solid) const;
    void DrawBeams(Engine::Solid& solid) const;
    void DrawLand(Engine::Solid& solid) const;
    Engine::Color SideColor(int stratum) const;
    Engine::Vec3 pit{7, 5, 7};
    vector<Ref<Engine::Material>> sides; // from the top down; none: the strata's own colours
};
// Surroundings fit a pit of any size: tiles in x, strata, tiles in z. Its near left corner is the origin.
void FitToPit(Engine::SceneObject& surroundings, Engine::Vec3 pit, const vector<Ref<Engine::Material>>& sides = {});
} // namespace Tovan::Kz

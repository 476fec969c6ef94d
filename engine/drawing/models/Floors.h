#pragma once
#include "engine/drawing/models/BuiltSolid.h"
#include "engine/motion/GroundPlan.h"

namespace Engine {
// A level surface with a convex outline, clockwise from above.
class Ground : public BuiltSolid {
public:
    vector<Vec2> points; // x and z
    string color;
    static void Describe(TypeBuilder<Ground>& type);

protected:
    void Build(SolidRenderer& renderer) override;
};
// Tiles with joints between them. Only here people walk.
class Floor : public BuiltSolid, public IGround {
public:
    vector<Vec2> points;
    string color; // of all tiles; none: those of the region's floors take turns
    void AddTo(GroundPlan& plan) const override;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<Floor>& type);

protected:
    void Build(SolidRenderer& renderer) override;
};
// Lies on a floor, with a light edge.
class Carpet : public BuiltSolid {
public:
    Vec2 size{1};
    string color = "carpet";
    float corner = 0.3f; // 1 is an ellipse
    static void Describe(TypeBuilder<Carpet>& type);

protected:
    void Build(SolidRenderer& renderer) override;
};
} // namespace Engine

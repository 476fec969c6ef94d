#pragma once
#include "engine/drawing/models/BuiltSolid.h"
#include "engine/motion/GroundPlan.h"

namespace Engine {
// Stands along points on the floor and bars the way.
class Barrier : public BuiltSolid, public IGround {
public:
    vector<Vec2> points; // x and z
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<Barrier>& type);
};
class Wall : public Barrier {
public:
    float height = 1.3f;
    void AddTo(GroundPlan& plan) const override;
    static void Describe(TypeBuilder<Wall>& type);

protected:
    void Build(SolidRenderer& renderer) override;
};
class Ropes : public Barrier {
public:
    void AddTo(GroundPlan& plan) const override;
    static void Describe(TypeBuilder<Ropes>& type);

protected:
    void Build(SolidRenderer& renderer) override;
};
} // namespace Engine

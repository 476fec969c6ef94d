#pragma once
#include "engine/drawing/models/BuiltSolid.h"

namespace Engine {
// One model in many places: tufts, flowers, stones. Nobody bumps into them.
class Copies : public BuiltSolid {
public:
    string model;
    vector<Vec4> places; // x, z, turn, scale
    static void Describe(TypeBuilder<Copies>& type);

protected:
    void Build(SolidRenderer& renderer) override;
};
} // namespace Engine

#pragma once
#include "engine/objects/Component.h"

namespace Tovan::Kz {
using Engine::Vec3;
using std::vector;

// Where people queue: from its own place, the head, along the points to the end, where newcomers join.
class LineUpPath : public Engine::Component {
public:
    // The segment at this distance from the head, and how far into it; -1 beyond the end.
    int GetNodeIndex(float distance, float& remainDistance) const;
    Vec3 GetPositionAtDistance(float distance) const;
    vector<Vec3> GetPathLineUp(float distance) const; // the way from the end to there; none beyond the end
    void OnEnable() override;
    static void Describe(Engine::TypeBuilder<LineUpPath>& type);

private:
    Vec3 StartOf(int segment) const;
    vector<Vec3> nodePoints; // in the world
    vector<float> distances; // the length of each segment
};
} // namespace Tovan::Kz

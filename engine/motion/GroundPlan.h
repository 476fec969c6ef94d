#pragma once
#include "engine/types/Math.h"
#include "engine/types/Object.h"

namespace Engine {
// What a walkable surface is made of, in the world.
struct GroundPlan {
    struct Bar { // convex, seen from above
        vector<Vec3> outline;
        float bottom, top;
        bool operator==(const Bar&) const = default;
    };
    bool operator==(const GroundPlan&) const = default;
    vector<vector<Vec3>> floors;
    vector<Bar> bars;
    vector<std::pair<Vec3, Vec3>> links;

    void AddFloor(const Mat4& place, const vector<Vec2>& points); // convex and level; x and z of its own frame
    void AddWall(const Mat4& place, const vector<Vec2>& points, float thickness, float height);
    void AddBox(const Mat4& place, Vec3 middle, Vec3 size);
};
// A component that people walk on, or round: floors, walls, ropes, colliders.
struct IGround {
    virtual ~IGround() = default;
    virtual void AddTo(GroundPlan& plan) const = 0;
};
// Such a component appeared or went: at the frame's end the surfaces are built anew.
void GroundChanged();
} // namespace Engine

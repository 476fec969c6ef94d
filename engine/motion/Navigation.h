#pragma once
#include "engine/objects/Component.h"

namespace Engine {
// The floor of all Floor components below it, less what bars the way. Built at once; agents walk on through it.
struct NavSurface : Component {
    void Build();
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<NavSurface>& type);
};
// The corners of the way on foot, the goal last; empty where no floor leads there.
vector<Vec3> FindPath(Vec3 from, Vec3 to);

struct NavLink : Component { // a way between two points in its own frame
    Vec3 start{0}, end{0};
    static void Describe(TypeBuilder<NavLink>& type);
};
class NavAgent : public Component {
public:
    float speed = 3.5f, stoppingDistance = 0;
    bool avoidance = true;
    void SetDestination(Vec3 point); // path and distance are true in the same call
    void Move(Vec3 offset);          // slides along the edge
    void Stop();
    float RemainingDistance() const; // 0 without a path
    bool IsOnMesh() const;
    Vec3 Velocity() const;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<NavAgent>& type);

private:
    friend class Walkers;
    int walker = -1;
};
} // namespace Engine

#pragma once
#include "engine/motion/GroundPlan.h"
#include "engine/objects/Component.h"

namespace Engine {
class NavMesh;

// All floors below it, less what bars the way there. Built at once; agents walk on through it. It also builds itself
// anew at the end of a frame in which something appeared or went.
struct NavSurface : Component {
    void Build();
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<NavSurface>& type);
    std::shared_ptr<NavMesh> mesh; // none before the first Build
};
// The corners of the way on foot, the goal last; empty where no floor leads there.
vector<Vec3> FindPath(Vec3 from, Vec3 to);

struct NavLink : Component, IGround { // a way between two points in its own frame, from the next Build on
    Vec3 start{0}, end{0};
    void AddTo(GroundPlan& plan) const override;
    static void Describe(TypeBuilder<NavLink>& type);
};

// Walks on the surfaces. Where there is no floor yet it waits for the next Build; set somewhere else, it steps to the
// nearest free floor. While it is disabled or hidden the transform is free.
class NavAgent : public Component {
public:
    float speed = 3.5f, stoppingDistance = 0;
    bool avoidance = true;
    void SetDestination(Vec3 point); // or as near as one comes; way and distance are true in the same call
    void Move(Vec3 offset);          // slides along the edge
    void Stop();
    float RemainingDistance() const; // 0 without a way
    bool IsOnMesh() const;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<NavAgent>& type);

private:
    friend class Walkers;
    bool WasMoved() const { return transform->Position() != shown; } // by somebody else
    void Settle();                                                   // on the nearest floor
    void Plan();
    void Walk(float seconds);
    void TurnTo(Vec3 ahead, float most); // degrees
    void StepAside(Vec3 ahead, float farthest);
    void Show(float seconds);

    std::shared_ptr<const NavMesh> mesh; // the one it stands on
    Vec3 place{0}, slip{0};              // where it is, and how far from there it is still seen
    Vec3 shown{0}, goal{0};
    vector<Vec3> way;   // the corners to come, the goal first
    vector<float> rest; // from each of them to the goal
    bool hasGoal = false, planned = false;
};
} // namespace Engine

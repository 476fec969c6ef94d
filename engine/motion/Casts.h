#pragma once
#include <cmath>

#include "engine/motion/GroundPlan.h"
#include "engine/objects/Component.h"

namespace Engine {
// Follows its object, however it moves and grows. Those of the scenes bar the way, those that code adds for touches
// don't.
struct BoxCollider : Component, IGround {
    Vec3 center{0, NAN, 0}, size{1}; // without a height of its own it stands on the floor
    bool barsTheWay = false;
    Vec3 Middle() const { return {center.x, std::isnan(center.y) ? size.y / 2 : center.y, center.z}; }
    void FitModel(); // as large as what its object shows
    void OnRead() override { barsTheWay = true; }
    void OnEnable() override;
    void OnDisable() override;
    void AddTo(GroundPlan& plan) const override;
    static void Describe(TypeBuilder<BoxCollider>& type);
};
// Ground that sinks, as a pit does: rays straight down ask for its height.
struct ISinkingGround {
    virtual ~ISinkingGround() = default;
    virtual bool HeightAt(Vec3 place, float& height) const = 0; // false: not there
};
struct RayHit {
    Ref<SceneObject> object;
    Vec3 point{0};
    float distance = 0;
};
// How far along the ray a box in that frame begins; infinite when it is missed.
float WayToBox(const Ray& ray, const Transform& frame, Vec3 middle, Vec3 size);
bool CastRay(Ray ray, RayHit& hit, float length = INFINITY, int layers = -1); // the nearest; layers: bits
vector<RayHit> CastSphere(Ray ray, float radius, int layers = -1);            // all, nearest first
} // namespace Engine

#pragma once
#include <cmath>

#include "engine/objects/Component.h"

namespace Engine {
struct BoxCollider : Component { // stands on the floor unless center says otherwise; bars the way
    Vec3 center{0, -1, 0}, size{1};
    bool barsTheWay = true; // colliders that code adds for touches never do
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<BoxCollider>& type);
};
struct RayHit {
    Ref<SceneObject> object;
    Vec3 point{0};
    float distance = 0;
};
bool CastRay(Ray ray, RayHit& hit, float length = INFINITY, int layers = -1); // layers: bits
vector<RayHit> CastSphere(Ray ray, float radius, int layers);                 // nearest first
} // namespace Engine

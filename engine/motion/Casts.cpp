#include "engine/motion/Casts.h"

#include "engine/drawing/Solid.h"
#include "engine/objects/World.h"

namespace Engine {
// ---- colliders ----
void BoxCollider::OnEnable() {
    if (barsTheWay) GroundChanged();
}
void BoxCollider::OnDisable() {
    if (barsTheWay) GroundChanged();
}
void BoxCollider::AddTo(GroundPlan& plan) const {
    if (barsTheWay) plan.AddBox(transform->LocalToWorld(), Middle(), size);
}
void BoxCollider::FitModel() {
    Vec3 low(INFINITY), high(-INFINITY);
    auto take = [&](Vec3 point) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    };
    if (auto* mesh = object->Get<MeshRenderer>(); mesh && mesh->mesh)
        for (Vec3 vertex : mesh->mesh->Vertices()) take(vertex);
    if (auto* solid = object->Get<SolidRenderer>(); solid && solid->solid)
        for (const Corner& corner : solid->solid->corners) take(corner.position);
    if (low.x > high.x) return;
    center = (low + high) / 2.f;
    size = high - low;
}
void BoxCollider::Describe(TypeBuilder<BoxCollider>& type) {
    type.Base<Component>()
        .Field("center", &BoxCollider::center)
        .Field("size", &BoxCollider::size)
        .Field("barsTheWay", &BoxCollider::barsTheWay);
}
REGISTER_TYPE(BoxCollider);

// ---- casts ----
float WayToBox(const Ray& ray, const Transform& frame, Vec3 middle, Vec3 size) {
    const Mat4& place = frame.LocalToWorld();
    if (std::abs(glm::determinant(glm::mat3(place))) < 1e-12f) return INFINITY; // scaled to nothing
    Mat4 inside = glm::inverse(place);
    Vec3 from = Vec3(inside * Vec4(ray.from, 1)) - middle, way = Vec3(inside * Vec4(ray.direction, 0));
    Vec3 half = size / 2.f;
    float enters = -INFINITY, leaves = INFINITY;
    for (int i = 0; i < 3; ++i) {
        if (way[i] == 0) {
            if (std::abs(from[i]) > half[i]) return INFINITY;
            continue;
        }
        float a = (-half[i] - from[i]) / way[i], b = (half[i] - from[i]) / way[i];
        enters = std::max(enters, std::min(a, b));
        leaves = std::min(leaves, std::max(a, b));
    }
    return enters <= leaves && leaves >= 0 ? enters : INFINITY;
}
static float WayToBox(const Ray& ray, const BoxCollider& box, float margin) {
    return WayToBox(ray, *box.transform, box.Middle(), box.size + 2 * margin / box.transform->Scale());
}
static bool IsOnLayer(const SceneObject& object, int layers) {
    return layers >> object.layer & 1;
}
bool CastRay(Ray ray, RayHit& hit, float length, int layers) {
    ray.direction = Normalized(ray.direction);
    float nearest = length;
    SceneObject* object = nullptr;
    for (auto* box : FindAll<BoxCollider>()) {
        if (!box->IsEnabled() || !IsOnLayer(*box->object, layers)) continue;
        float way = WayToBox(ray, *box, 0);
        if (way < 0 || way > nearest || way == INFINITY) continue; // from within a box it isn't seen
        nearest = way;
        object = box->object;
    }
    if (ray.direction.y < -0.9999f)
        for (auto* ground : FindAll<ISinkingGround>()) {
            float height;
            SceneObject* own = dynamic_cast<Component&>(*ground).object;
            if (!IsOnLayer(*own, layers) || !ground->HeightAt(ray.from, height)) continue;
            float way = ray.from.y - height;
            if (way < 0 || way > nearest) continue;
            nearest = way;
            object = own;
        }
    if (object) hit = {object, ray.from + ray.direction * nearest, nearest};
    return object;
}
vector<RayHit> CastSphere(Ray ray, float radius, int layers) {
    ray.direction = Normalized(ray.direction);
    vector<RayHit> hits;
    for (auto* box : FindAll<BoxCollider>()) {
        if (!box->IsEnabled() || !IsOnLayer(*box->object, layers)) continue;
        float way = WayToBox(ray, *box, radius);
        if (way == INFINITY) continue;
        way = std::max(way, 0.f);
        hits.push_back({box->object, ray.from + ray.direction * (way + radius), way});
    }
    std::stable_sort(hits.begin(), hits.end(), [](auto& a, auto& b) { return a.distance < b.distance; });
    return hits;
}
} // namespace Engine

#include <algorithm>

#include "engine/objects/World.h"

namespace Engine {
static bool IsTop(const SceneObject* object) {
    return !object || object == World::now->root.get() || object == World::now->models.get();
}

// ---- the tree ----
Transform* Transform::Parent() const {
    return IsTop(object->parent) ? nullptr : object->parent->transform;
}
Transform* Transform::Root() const {
    auto* top = const_cast<Transform*>(this);
    while (Transform* above = top->Parent()) top = above;
    return top;
}
int Transform::ChildCount() const {
    return int(object->children.size());
}
Transform* Transform::Child(int index) const {
    return object->children.at(std::size_t(index))->transform;
}
Transform* Transform::Find(string_view path) const {
    auto slash = path.find('/');
    for (auto& child : object->children)
        if (child->name == path.substr(0, slash) && !child->IsDying())
            return slash == path.npos ? child->transform : child->transform->Find(path.substr(slash + 1));
    return nullptr;
}
void Transform::SetParent(Transform* parent, bool keepWorld) {
    if (parent && parent->IsAtOrBelow(*this)) throw std::invalid_argument(object->name + " can't hang below itself");
    Vec3 place = Position(), size = Scale();
    Quat turn = Rotation();
    object->MoveTo(parent ? parent->object : World::now->root.get());
    Moved();
    if (!keepWorld) return;
    Vec3 above = (parent ? parent->Scale() : Vec3(1)) * unit;
    auto share = [](float whole, float part) { return part != 0 ? whole / part : whole; };
    SetLocalScale({share(size.x, above.x), share(size.y, above.y), share(size.z, above.z)});
    SetRotation(turn);
    SetPosition(place);
}
int Transform::SiblingIndex() const {
    auto& siblings = object->parent->children;
    auto self = std::find_if(siblings.begin(), siblings.end(), [this](auto& child) { return child.get() == object; });
    return int(self - siblings.begin());
}
void Transform::SetSiblingIndex(int index) {
    auto& siblings = object->parent->children;
    int from = SiblingIndex(), to = std::clamp(index, 0, int(siblings.size()) - 1);
    auto at = siblings.begin();
    if (from < to)
        std::rotate(at + from, at + from + 1, at + to + 1);
    else
        std::rotate(at + to, at + from, at + from + 1);
}
bool Transform::IsAtOrBelow(const Transform& other) const {
    for (const SceneObject* above = object; above; above = above->parent)
        if (above == other.object) return true;
    return false;
}

// ---- places ----
void Transform::Moved() const {
    if (stale) return; // whoever is below can't know more
    stale = true;
    for (auto& child : object->children) child->transform->Moved();
}
void Transform::Refresh() const {
    if (!stale) return;
    Transform* above = Parent();
    if (above) above->Refresh();
    Arrange();
    Mat4 local = glm::mat4_cast(localRotation);
    local[0] *= localScale.x * unit;
    local[1] *= localScale.y * unit;
    local[2] *= localScale.z * unit;
    local[3] = Vec4(localPosition, 1);
    world = above ? above->world * local : local;
    stale = false;
    ++version;
}
const Mat4& Transform::LocalToWorld() const {
    Refresh();
    return world;
}
unsigned Transform::Version() const {
    Refresh();
    return version;
}
Vec3 Transform::LocalPosition() const {
    Refresh();
    return localPosition;
}
void Transform::SetLocalPosition(Vec3 place) {
    if (place == localPosition && !stale) return;
    localPosition = place;
    Moved();
}
void Transform::SetLocalScale(Vec3 scale) {
    if (scale == localScale) return;
    localScale = scale;
    Moved();
}
void Transform::SetLocalRotation(Quat rotation) {
    if (rotation == localRotation) return;
    localRotation = glm::normalize(rotation);
    Moved();
}
Vec3 Transform::Position() const {
    return Vec3(LocalToWorld()[3]);
}
Vec3 Transform::Scale() const {
    const Mat4& m = LocalToWorld();
    return {glm::length(Vec3(m[0])), glm::length(Vec3(m[1])), glm::length(Vec3(m[2]))};
}
Quat Transform::Rotation() const {
    Transform* above = Parent();
    return above ? above->Rotation() * localRotation : localRotation;
}
void Transform::SetPosition(Vec3 place) {
    Transform* above = Parent();
    SetLocalPosition(above ? above->ToLocal(place) : place);
}
void Transform::SetRotation(Quat rotation) {
    Transform* above = Parent();
    SetLocalRotation(above ? glm::inverse(above->Rotation()) * rotation : rotation);
}
void Transform::LookAt(Vec3 point) {
    Vec3 way = point - Position();
    float ground = glm::length(Vec2(way.x, way.z));
    if (ground < 1e-6f && std::abs(way.y) < 1e-6f) return;
    SetEuler(glm::degrees(Vec3(std::atan2(-way.y, ground), std::atan2(way.x, way.z), 0)));
}
Vec3 Transform::ToLocal(Vec3 point) const {
    const Mat4& m = LocalToWorld();
    glm::mat3 axes(m);
    if (std::abs(glm::determinant(axes)) < 1e-18f) return localPosition;
    return glm::inverse(axes) * (point - Vec3(m[3]));
}
void Transform::Describe(TypeBuilder<Transform>& type) {
    type.Base<Component>()
        .Field("localPosition", &Transform::localPosition)
        .Field("localRotation", &Transform::localRotation)
        .Field("localScale", &Transform::localScale)
        .Field("unit", &Transform::unit);
}
REGISTER_TYPE(Transform);
} // namespace Engine

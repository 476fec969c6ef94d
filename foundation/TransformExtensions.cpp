#include "foundation/TransformExtensions.h"

#include "foundation/ReflectionUtils.h"

using Engine::Transform;

Transform& TransformEx::Clear(Transform& transform) {
    for (int i = 0; i < transform.ChildCount(); ++i) Engine::Destroy(transform.Child(i)->object);
    return transform;
}
Transform& TransformEx::ClearImmediate(Transform& transform) {
    while (transform.ChildCount() > 0) Engine::DestroyNow(transform.Child(transform.ChildCount() - 1)->object);
    return transform;
}
void TransformEx::SetLayerAllChildren(Transform& transform, int layer) {
    transform.object->layer = layer;
    for (int i = 0; i < transform.ChildCount(); ++i) SetLayerAllChildren(*transform.Child(i), layer);
}

namespace Tovan::Helper {
static void MoveBack(Transform& target, Vec3 ownPoint, Vec3 place) {
    target.SetPosition(target.Position() + place - target.ToWorld(ownPoint));
}
void TransformExtension::ScaleAround(Transform& target, const Transform& pivot, Vec3 scale) {
    Vec3 place = pivot.Position(), ownPoint = target.ToLocal(place);
    target.SetLocalScale(scale);
    MoveBack(target, ownPoint, place);
}
Engine::TweenHandle TransformExtension::DOScaleAround(Transform& target, const Transform& pivot, Vec3 scale,
                                                      float duration) {
    Vec3 place = pivot.Position(), ownPoint = target.ToLocal(place);
    return Engine::ScaleTo(target, scale, duration).OnStep([&target, ownPoint, place] {
        MoveBack(target, ownPoint, place); // the tween ends with its target
    });
}
Transform& TransformExtension::GetAncestor(Transform& transform, int n) {
    return GetAncestor<Transform>(transform, n);
}

std::vector<Component*> ComponentExtensions::GetGenericComponents(const SceneObject& gameObject,
                                                                  const Engine::TypeRecord& genericType) {
    auto found = gameObject.GetAll<Component>();
    std::erase_if(found, [&](Component* part) { return !ReflectionUtils::IsOfGenericType(part->Type(), genericType); });
    return found;
}
std::vector<Component*> ComponentExtensions::GetGenericComponentsInChildren(const SceneObject& gameObject,
                                                                            const Engine::TypeRecord& genericType,
                                                                            bool includeInactive) {
    auto found = gameObject.GetAllBelow<Component>(includeInactive);
    std::erase_if(found, [&](Component* part) { return !ReflectionUtils::IsOfGenericType(part->Type(), genericType); });
    return found;
}
Component* ComponentExtensions::GetGenericComponent(const SceneObject& gameObject,
                                                    const Engine::TypeRecord& genericType) {
    auto found = GetGenericComponents(gameObject, genericType);
    return found.empty() ? nullptr : found.front();
}
} // namespace Tovan::Helper

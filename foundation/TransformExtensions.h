#pragma once
#include "engine/Engine.h"
#include "engine/motion/Tween.h"

// Helpers for the tree of scene objects.
namespace TransformEx {
Engine::Transform& Clear(Engine::Transform& transform);            // the children stay until the end of the frame
Engine::Transform& ClearImmediate(Engine::Transform& transform);   // there are none on return
void SetLayerAllChildren(Engine::Transform& transform, int layer); // its own, too
} // namespace TransformEx

namespace Tovan::Helper {
using Engine::Component, Engine::SceneObject, Engine::Transform, Engine::Vec3;

namespace TransformExtension {
// Another size, while the pivot stays where it is in the world.
void ScaleAround(Transform& target, const Transform& pivot, Vec3 scale);
Engine::TweenHandle DOScaleAround(Transform& target, const Transform& pivot, Vec3 scale, float duration);
Transform& GetAncestor(Transform& transform, int n);                              // n levels up, or the root
template <class TTransform> Transform& GetAncestor(Transform& transform, int n) { // while those above are of the kind
    Transform* reached = &transform;
    for (; n > 0 && dynamic_cast<TTransform*>(reached->Parent()); --n) reached = reached->Parent();
    return *reached;
}
} // namespace TransformExtension

// By the template that they come from: RecordOf<Engine::Template<IView>>().
namespace ComponentExtensions {
std::vector<Component*> GetGenericComponents(const SceneObject& gameObject, const Engine::TypeRecord& genericType);
std::vector<Component*> GetGenericComponentsInChildren(const SceneObject& gameObject,
                                                       const Engine::TypeRecord& genericType, bool includeInactive);
Component* GetGenericComponent(const SceneObject& gameObject, const Engine::TypeRecord& genericType);
} // namespace ComponentExtensions

// Gives an object its own active flag back at the end of the scope: templates are hidden while they are copied.
class PreserveActivation {
public:
    explicit PreserveActivation(SceneObject& gameObject) : gameObject(&gameObject), active(gameObject.ActiveSelf()) {}
    ~PreserveActivation() {
        if (gameObject) gameObject->SetActive(active);
    }
    PreserveActivation(const PreserveActivation&) = delete;
    PreserveActivation& operator=(const PreserveActivation&) = delete;

private:
    Engine::Ref<SceneObject> gameObject;
    bool active;
};
} // namespace Tovan::Helper
namespace Tovan {
namespace TransformExtension = Helper::TransformExtension;
namespace ComponentExtensions = Helper::ComponentExtensions;
using Helper::PreserveActivation;
} // namespace Tovan

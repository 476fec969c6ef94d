#pragma once
#include <map>
#include <optional>

#include "foundation/TransformExtensions.h"
#include "foundation/math/Boxes.h"

namespace Engine {
struct BoxCollider;
class Camera;
class Graphic;
class RectTransform;
struct Sprite;
struct SpriteRenderer;
} // namespace Engine

// Walks through the tree of objects, and what lies where in it.
namespace Tovan::Helper {
using Engine::Ref, Engine::RectTransform;
using std::function, std::string, std::string_view, std::vector;

namespace ObjectExtensions {
// ---- the tree ----
void DoDeep(Transform& parent, const function<void(Transform&)>& action, bool parentFirst = true);
inline void SetLayer(SceneObject& go, int layer) {
    TransformEx::SetLayerAllChildren(*go.transform, layer);
}
void ResetToIdentity(Transform& t, bool withScale = true);
Transform* FindDeep(const Transform& parent, string_view name); // a name or a path, the nearest level first
Transform& GetOrCreateChildTransform(Transform& parent, string_view name);
template <class T> T* GetOrAddComponent(SceneObject& go) {
    T* part = go.Get<T>();
    return part ? part : go.Add<T>();
}
void ClearChildren(Transform& t, bool immediate = false, bool asset = false, function<bool(Transform&)> pred = {});
template <class T> void ClearChildrenOfType(Transform& t, bool immediate = false, bool asset = false) { // t itself, too
    vector<T*> found = t.object->GetAllBelow<T>(true);
    for (auto part = found.rbegin(); part != found.rend(); ++part)
        immediate ? Engine::DestroyNow((*part)->object, asset) : Engine::Destroy((*part)->object);
}
int GetDepthFrom(const Transform* child, const Transform* parent); // -1: not below it
std::optional<string> GetPathFrom(const Transform* child, const Transform* parent, bool includeRoot, bool includeChild);
std::map<Transform*, string> GetChildPathDictionary(Transform& root, string_view separator = "/",
                                                    bool appendRoot = false);

// ---- on the screen ----
Vec3 GetWorldCenter(const RectTransform& rt);
Bounds GetWorldBounds(const RectTransform& rt);
Rect GetScreenRect(const RectTransform& rt); // in pixels; nothing for what stands in the world
RectTransform& SetFullParentAnchor(RectTransform& rt);
RectTransform& SetFullParent(RectTransform& rt); // fills what it lies in
RectTransform& SetPivot(RectTransform& rt, float x, float y);
Rect LocalTextureRect(const Engine::Sprite& sprite); // as shares of its texture
Vec2 ObjectSize(const Engine::Sprite& sprite);       // in the world
void SetAlpha(Engine::Graphic&g, float a), SetAlpha(Engine::SpriteRenderer&g, float a);
// What the camera sees at that distance: lower left, upper left, upper right, lower right.
std::array<Vec3, 4> GetWorldCorners(const Engine::Camera& cam, float distance);

// ---- later ----
Engine::RoutineHandle HostedWait(Component& c, float time, bool realtime, function<void()> onComplete);
// At once with (0, 0), then after each interval (0: each frame) with the time since then and the last step. A duration
// above 0 ends it with doneCall.
Engine::RoutineHandle HostedRepeatCall(Component& c, function<void(float, float)> call, float duration = -1,
                                       float interval = 0, bool realtime = false, function<void()> doneCall = {});

// ---- found once ----
template <class T> T* AutoGetAndCache(const Component* o, Ref<T>& t, bool includeInactive = false) {
    if (o && !t) t = o->object->GetBelow<T>(includeInactive);
    return t.Get();
}
template <class T> T* AutoGetParentAndCache(const Component* o, Ref<T>& t) {
    if (o && !t) t = o->object->GetAbove<T>();
    return t.Get();
}
template <class T> void AutoFind(Ref<T>& target) {
    target = Engine::FindFirst<T>();
}
} // namespace ObjectExtensions

namespace ObjectUtils {
// Around all models below an object; without any the empty box.
Bounds GetRendererBounds(const SceneObject& go, bool includeInactive = false);
Bounds GetRendererBounds(std::span<const Ref<SceneObject>> gos, bool includeInactive = false);
Bounds GetColliderBounds(const SceneObject& go, bool includeInactive = false);
Bounds GetAccurateLocalMeshBounds(const SceneObject& go, bool includeInactive = false); // in its own space
// In rows, as wide as high, around the parent. Spacing: between neighbours, between rows.
void DistributeObjects(std::span<SceneObject* const> list, const Transform& parent, Vec2 spacing, float minRowX = 0);
template <class T> vector<T*> GetSceneObjectsOfType() { // inactive ones, too
    vector<T*> all;
    for (SceneObject* root : Engine::Scenes::Roots())
        for (T* part : root->GetAllBelow<T>(true)) all.push_back(part);
    return all;
}
template <class T> T* GetSceneObjectOfType() {
    auto all = GetSceneObjectsOfType<T>();
    return all.empty() ? nullptr : all.front();
}
SceneObject* GetOwnerObject(Engine::Object* object); // of a component or of itself
} // namespace ObjectUtils
} // namespace Tovan::Helper
namespace Tovan {
namespace ObjectExtensions = Helper::ObjectExtensions;
namespace ObjectUtils = Helper::ObjectUtils;
} // namespace Tovan

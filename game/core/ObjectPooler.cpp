#include "game/core/ObjectPooler.h"

#include "engine/motion/Tween.h"

using namespace Engine;

namespace Tovan::Kz {
void ObjectPooler::OnCreate() {
    for (const Pool& pool : pools) {
        if (rings.contains(pool.tag)) throw std::invalid_argument("two pools are called " + pool.tag);
        rings[pool.tag] = Fill(pool);
    }
}
ObjectPooler::Ring ObjectPooler::Fill(const Pool& pool) {
    Ring ring;
    Transform* parent = pool.parent ? pool.parent.Get() : transform;
    for (int i = 0; i < pool.size; ++i) {
        auto copy = Twin(*pool.template_);
        copy->SetActive(false);
        ring.objects.emplace_back(Hang(std::move(copy), parent->object));
    }
    return ring;
}
SceneObject* ObjectPooler::SpawnFromPool(const string& tag) {
    auto ring = rings.find(tag);
    if (ring == rings.end() || ring->second.objects.empty()) throw std::out_of_range("no pool holds any " + tag);
    auto& [objects, next] = ring->second;
    SceneObject& taken = *objects[next];
    next = (next + 1) % objects.size();
    taken.SetActive(true);
    return &taken;
}
vector<SceneObject*> ObjectPooler::GetAllActive(const string& tag) const {
    vector<SceneObject*> found;
    auto ring = rings.find(tag);
    if (ring == rings.end()) return found;
    auto& [objects, next] = ring->second;
    for (std::size_t i = 0; i < objects.size(); ++i)
        if (auto* object = objects[(next + i) % objects.size()].Get(); object && object->ActiveSelf())
            found.push_back(object);
    return found;
}
void ObjectPooler::Pool::Describe(TypeBuilder<Pool>& type) {
    type.Field("tag", &Pool::tag)
        .Field("template", &Pool::template_)
        .Field("size", &Pool::size)
        .Field("parent", &Pool::parent);
}
void ObjectPooler::Describe(TypeBuilder<ObjectPooler>& type) {
    type.Base<KzMono>().Field("pools", &ObjectPooler::pools);
}
REGISTER_TYPE(ObjectPooler);

void Pooler::HideAll(const string& tag) {
    for (SceneObject* active : GetAllActive(tag)) {
        active->SetActive(false);
        KillTweens(*active);
    }
}
void Pooler::Describe(TypeBuilder<Pooler>& type) {
    type.Base<KzMono>().Base<IPooler>().Field("pool", &Pooler::pool);
}
REGISTER_TYPE(Pooler);
} // namespace Tovan::Kz

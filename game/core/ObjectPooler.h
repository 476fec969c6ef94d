#pragma once
#include <map>

#include "game/core/IPooler.h"

namespace Tovan::Kz {
// Makes its objects once and hands them out in a ring: see IPooler.
class ObjectPooler : public KzMono {
public:
    Engine::SceneObject* SpawnFromPool(const string& tag); // throws for a tag without objects
    template <class T> T* SpawnFromPool(const string& tag) { return SpawnFromPool(tag)->template Get<T>(); }
    vector<Engine::SceneObject*> GetAllActive(const string& tag) const; // the oldest first

    void OnCreate() override;
    void OnDisable() override { rings.clear(); }
    static void Describe(Engine::TypeBuilder<ObjectPooler>& type);

private:
    struct Pool {
        string tag;
        Ref<Engine::SceneObject> template_;
        int size = 0;
        Ref<Engine::Transform> parent; // none: here
        static void Describe(Engine::TypeBuilder<Pool>& type);
    };
    struct Ring {
        vector<Ref<Engine::SceneObject>> objects;
        std::size_t next = 0; // the one whose last use began longest ago
    };
    Ring Fill(const Pool& pool);
    vector<Pool> pools;
    std::map<string, Ring, std::less<>> rings;
};

// The pool that the whole game can ask.
class Pooler : public KzMono, public IPooler {
public:
    using IPooler::SpawnFromPool, IPooler::GetAllActive;
    Engine::SceneObject* SpawnFromPool(const string& tag) override { return pool->SpawnFromPool(tag); }
    vector<Engine::SceneObject*> GetAllActive(const string& tag) override { return pool->GetAllActive(tag); }
    void HideAll(const string& tag) override;
    void Init(IApp&) override {}
    void StartUp() override {}
    void Cleanup() override {}
    static void Describe(Engine::TypeBuilder<Pooler>& type);

private:
    Ref<ObjectPooler> pool;
};
} // namespace Tovan::Kz

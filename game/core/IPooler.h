#pragma once
#include "app/BaseApp.h"

namespace Tovan::Kz {
// Ready-made objects by tag, handed out in a ring: the oldest comes next, in use or not. Nothing about it is reset; to
// give it back, deactivate it.
struct IPooler : virtual IManager {
    virtual Engine::SceneObject* SpawnFromPool(const string& tag) = 0;
    virtual vector<Engine::SceneObject*> GetAllActive(const string& tag) = 0;
    virtual void HideAll(const string& tag) = 0;

    template <class T> T* SpawnFromPool(const string& tag) {
        T* part = SpawnFromPool(tag)->template Get<T>();
        if (!part) throw std::runtime_error("what the pool holds as " + tag + " lacks its component");
        return part;
    }
    template <class T> vector<T*> GetAllActive(const string& tag) {
        vector<T*> found;
        for (Engine::SceneObject* object : GetAllActive(tag))
            if (T* part = object->template Get<T>()) found.push_back(part);
        return found;
    }
};
} // namespace Tovan::Kz

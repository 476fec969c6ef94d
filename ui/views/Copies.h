#pragma once
#include "app/KzMono.h"

namespace Tovan::UI {
// Copies of a template in one place, for rows that are no views. They are made as needed and used again.
class Copies {
public:
    template <class T>
    vector<Ref<T>> Show(std::size_t count, const Engine::SceneObject& original, Engine::Transform& place) {
        while (all.size() < count) all.emplace_back(Engine::Copy(original, &place));
        vector<Ref<T>> shown;
        for (std::size_t i = 0; i < all.size(); ++i) {
            all[i]->SetActive(i < count);
            if (i < count) shown.emplace_back(all[i]->template Get<T>());
        }
        return shown;
    }

private:
    vector<Ref<Engine::SceneObject>> all;
};
} // namespace Tovan::UI

#pragma once
#include "engine/Engine.h"

// What designers built, without the game in it: only the engine's own components come to life.
inline Engine::SceneObject* Scenery(std::string_view path) {
    Engine::SceneObject* stage = Engine::Create(path);
    stage->SetActive(false);
    Engine::Copy(*Engine::Assets::Template(path), stage->transform);
    for (auto* part : stage->GetAllBelow<Engine::Component>(true))
        if (part->Type().fullName.starts_with("Tovan.")) DestroyNow(part);
    stage->SetActive(true);
    return stage;
}

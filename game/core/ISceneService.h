#pragma once
#include "app/ActionService.h"

namespace Tovan::Kz {
struct ChangeSceneAction : IAction { // before every load
    string SceneName, LastSceneName;
};
struct ISceneService : virtual IManager {
    virtual const string& LastSceneName() const = 0; // where the player came from
    virtual void LoadScene(const string& sceneName) = 0;
    virtual string GetActiveScene() const = 0;
};
} // namespace Tovan::Kz

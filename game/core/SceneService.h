#pragma once
#include "game/core/ISceneService.h"

namespace Tovan::Kz {
class SceneService : public KzMono, public ISceneService {
public:
    const string& LastSceneName() const override { return lastSceneName; }
    void LoadScene(const string& sceneName) override;
    string GetActiveScene() const override;
    void Init(IApp& app) override { actionService = app.Get<IActionService>(); }
    void StartUp() override {}
    void Cleanup() override {}
    static void Describe(Engine::TypeBuilder<SceneService>& type);

private:
    string lastSceneName;
    IActionService* actionService = nullptr;
};
} // namespace Tovan::Kz

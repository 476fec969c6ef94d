#include "game/core/SceneService.h"

using namespace Engine;

namespace Tovan::Kz {
string SceneService::GetActiveScene() const {
    return Scenes::ActiveName();
}
void SceneService::LoadScene(const string& sceneName) {
    actionService->Dispatch<ChangeSceneAction>(sceneName, lastSceneName);
    lastSceneName = GetActiveScene();
    Scenes::Load(sceneName);
}
void SceneService::Describe(TypeBuilder<SceneService>& type) {
    type.Base<KzMono>().Base<ISceneService>();
}
REGISTER_TYPE(SceneService);
} // namespace Tovan::Kz

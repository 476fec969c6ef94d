#include "app/Launcher.h"

using namespace Engine;

namespace Tovan {
void Launcher::Describe(TypeBuilder<Launcher>& type) {
    type.Base<Component>();
}
void ForceStartScene::Describe(TypeBuilder<ForceStartScene>& type) {
    type.Base<Component>().Field("startSceneName", &ForceStartScene::startSceneName);
}
void DontDestroyOnLoadComponent::Describe(TypeBuilder<DontDestroyOnLoadComponent>& type) {
    type.Base<Component>();
}
REGISTER_TYPE(Launcher);
REGISTER_TYPE(ForceStartScene);
REGISTER_TYPE(DontDestroyOnLoadComponent);
} // namespace Tovan

#include "app/Launcher.h"

#include "app/Singleton.h"

using namespace Engine;

namespace Tovan {
void SingletonBase::Tell(LogLevel level, string_view typeName, const string& text) {
    Log(level, "[Singleton<" + string(typeName) + ">] " + text);
}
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

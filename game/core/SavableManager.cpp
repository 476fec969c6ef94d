#include "game/core/SavableManager.h"

#include "game/App.h"

namespace Tovan::Kz {
void SavableManager::Init(IApp& app) {
    hadInit = true;
    SaveDataSerializer = app.Get<ISaveDataSerializer>();
}
void SavableManager::Load() {
    if (hadInit) SaveDataSerializer->Load(*this);
}
void SavableManager::Save() {
    SaveDataSerializer->Store(*this);
    App::needToSave = true;
}
void SavableManager::Describe(Engine::TypeBuilder<SavableManager>& type) {
    type.Base<KzMono>();
}
REGISTER_TYPE(SavableManager);
} // namespace Tovan::Kz

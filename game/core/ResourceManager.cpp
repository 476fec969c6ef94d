#include "game/core/ResourceManager.h"

#include "engine/drawing/Pictures.h"
#include "game/museum/TicketValueIncPopup.h"

using namespace Engine;

namespace Tovan::Kz {
Ref<Atlas> ResourceManager::RewardIcons() {
    if (!_rewardIcons) _rewardIcons = Assets::Load<Atlas>("Textures/UI/rewards_icon");
    return _rewardIcons;
}
void ResourceManager::Describe(TypeBuilder<ResourceManager>& type) {
    type.Base<KzMono>().Field("ticketValueIncPopup", &ResourceManager::ticketValueIncPopup);
}
REGISTER_TYPE(ResourceManager);
} // namespace Tovan::Kz

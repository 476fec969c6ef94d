#include "game/core/ResourceManager.h"

#include "engine/drawing/Pictures.h"
#include "game/museum/TicketValueIncPopup.h"

using namespace Engine;

namespace Tovan::Kz {
Ref<Atlas> ResourceManager::RewardIcons() {
    if (!rewardIcons) rewardIcons = Assets::Load<Atlas>("Textures/UI/rewards_icon");
    return rewardIcons;
}
void ResourceManager::Describe(TypeBuilder<ResourceManager>& type) {
    type.Base<KzMono>().Field("ticketValueIncPopup", &ResourceManager::ticketValueIncPopup);
}
REGISTER_TYPE(ResourceManager);
} // namespace Tovan::Kz

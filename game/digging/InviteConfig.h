#pragma once
#include "game/equipment/Cloth.h"

namespace Tovan::Kz {
class InviteConfig : public Engine::Asset {
public:
    int64_t CycleInvitable() const { return cycleInvitable; } // seconds from one helper to the next offer
    int64_t WorkTime() const { return workTime; }
    int InvitableCharacterNumber() const;     // the size of a list, drawn anew at each question
    ClothRarity GetRandomClothRarity() const; // by weight
    int64_t OfflineTime1Diamond() const { return offlineTime1Diamond; }
    int MaxDiamondOfflineTime() const { return maxDiamondOfflineTime; }
    static void Describe(Engine::TypeBuilder<InviteConfig>& type);

private:
    SecuredLong cycleInvitable, workTime;
    SecuredInt minInvitableCharacter, maxInvitableCharacter;
    SecuredInt commonClothRate, rareClothRate, epicClothRate, legendaryClothRate, ultimateClothRate;
    SecuredLong offlineTime1Diamond;
    SecuredInt maxDiamondOfflineTime;
};
} // namespace Tovan::Kz

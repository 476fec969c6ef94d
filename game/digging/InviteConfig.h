#pragma once
#include "game/equipment/Cloth.h"

namespace Tovan::Kz {
class InviteConfig : public Engine::Asset {
public:
    int64_t CycleInvitable() const { return _cycleInvitable; } // seconds from one helper to the next offer
    int64_t WorkTime() const { return _workTime; }
    int InvitableCharacterNumber() const;     // the size of a list, drawn anew at each question
    ClothRarity GetRandomClothRarity() const; // by weight
    int64_t OfflineTime1Diamond() const { return _offlineTime1Diamond; }
    int MaxDiamondOfflineTime() const { return _maxDiamondOfflineTime; }
    static void Describe(Engine::TypeBuilder<InviteConfig>& type);

private:
    SecuredLong _cycleInvitable, _workTime;
    SecuredInt _minInvitableCharacter, _maxInvitableCharacter;
    SecuredInt _commonClothRate, _rareClothRate, _epicClothRate, _legendaryClothRate, _ultimateClothRate;
    SecuredLong _offlineTime1Diamond;
    SecuredInt _maxDiamondOfflineTime;
};
} // namespace Tovan::Kz

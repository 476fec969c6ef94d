#pragma once
#include "game/digging/InviteConfig.h"

namespace Tovan::Kz {
struct ReadyForInviteAction : IAction {};
struct StartInviteAction : IAction {};
struct EndInviteAction : IAction {};

// Somebody who looks like another player. Their clothes are not in the player's bag.
struct InviteCharacter {
    string displayName;
    Cloth head, body, tool;
    static void Describe(Engine::TypeBuilder<InviteCharacter>& type);
};
struct IInviteManager : virtual IManager {
    virtual const InviteConfig* Config() const = 0;
    virtual int64_t NextTimeInvitable() const = 0; // seconds; 0 or less when due
    virtual int64_t RemainWorkingTime() const = 0;
    virtual int64_t LastOfflineTime() const = 0;
    virtual bool Invitable() const = 0;
    virtual const vector<Kz::InviteCharacter>& InviteCharacters() const = 0;
    virtual int InviteIndex() const = 0;
    virtual const Kz::InviteCharacter* InvitingCharacter() const = 0; // none: nobody is at work
    virtual float DigSpeed() const = 0;
    virtual float MultiDig() const = 0;
    virtual float LuckyStrike() const = 0;
    virtual float GoldenStrike() const = 0;
    virtual void InviteCharacter(int index) = 0;
    virtual float GetBoost(ClothBoost boost) const = 0; // percent
    virtual bool IsInviteEquipment(const Cloth& cloth) const = 0;
    virtual int GetInvitorDigAbsentCount() const = 0;
    virtual float GetPower() const = 0;
    virtual void CheckReceiveOfflineReward(int64_t lastOfflineTime) = 0;
    virtual int UnclaimedDiamonds() const = 0; // in the wallet already, but the player still takes them from the guests
};
} // namespace Tovan::Kz

#pragma once
#include "game/core/Currency.h"
#include "game/core/ISkillManager.h"
#include "game/core/UpgradableAttribute.h"
#include "game/digging/SiteTypes.h"
#include "game/progression/Cloth.h"

namespace Tovan::Purchasing {
enum class BonusType;
}
namespace Tovan::Kz {
struct ICurrencyService;
struct IClothesManager;
struct IDisplayItems;
struct IInviteManager;
struct IRegionManager;
struct IShopManager;
struct IUpgradableAttributes;

// The game's effective numbers, reckoned anew at each question, and the place where reward texts become goods. It looks
// its services up at the first use, so that it also serves while they are still being initialised.
class GetStats : public virtual IManager {
public:
    void Init(IApp& app) override { _app = &app; }
    void StartUp() override {}
    void Cleanup() override {}

    float PlayerSpeed() const;
    float PlayerPower() const;
    float PlayerDigSpeed() const;
    float PlayerLuckyStrike() const; // chances, 0 to 1
    float PlayerMultiDig() const;
    float PlayerGoldenStrike() const;
    float WorkerPower() const;
    float WorkerDigSpeed() const; // a factor
    float WorkerLuckyStrike() const;
    float WorkerMultiDig() const;
    float WorkerGoldenStrike() const;

    float TicketBonus() const;
    int64_t GetTicketValue(Region region) const; // the price of a ticket there
    int64_t TicketValue() const { return GetTicketValue(CurRegion()); }
    int64_t VipTipsValue() const;
    int64_t GetTicketValue(Currency goldType) const; // display value of all regions that pay in it, without bonus
    Region CurRegion() const;
    Currency RegionGoldType() const;

    void ReceiveRewards(const string& reward); // "diamond:50", "skill_card:1:3"
    void ReceiveRewards(const vector<string>& rewards);
    void ReceiveRandomItem(ClothRarity rarity, int number, bool isBlueprint);
    void ReceiveRandomItem(int number, bool isBlueprint);

private:
    struct Services {
        IUpgradableAttributes* upgrade = nullptr;
        IShopManager* shop = nullptr;
        ISkillManager* skills = nullptr;
        IRegionManager* region = nullptr;
        IDisplayItems* items = nullptr;
        ICurrencyService* currencies = nullptr;
        IClothesManager* clothes = nullptr;
        IInviteManager* invites = nullptr;
    };
    const Services& Use() const;
    float Upgrade(UpgradableAttribute type) const;
    float SkillBoost(Skill skill) const;                                          // 1 and more
    float Boost(std::initializer_list<ClothBoost> worn, ClothBoost helper) const; // a share
    float VipFactor(Purchasing::BonusType type) const;
    void ReceiveItems(int number, bool isBlueprint, function<ClothRarity()> rarity);
    IApp* _app = nullptr;
    mutable Services services;
};
} // namespace Tovan::Kz

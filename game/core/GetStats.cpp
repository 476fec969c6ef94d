#include "game/core/GetStats.h"

#include <algorithm>
#include <cmath>

#include "game/core/IUpgradableAttributes.h"
#include "game/core/Rewards.h"
#include "game/digging/IInviteManager.h"
#include "game/digging/IRegionManager.h"
#include "game/equipment/IClothesManager.h"
#include "game/museum/IDisplayItems.h"
#include "game/offers/IShopManager.h"
#include "monetisation/Inventory.h"

namespace Tovan::Kz {
// ---- what the player and the workers are worth ----
float GetStats::Upgrade(UpgradableAttribute type) const {
    return Use<IUpgradableAttributes>().GetValue(type);
}
float GetStats::SkillBoost(Skill skill) const {
    return 1 + Use<ISkillManager>().GetSkillValue(skill);
}
float GetStats::WornBoost(ClothBoost boost) const {
    return Use<IClothesManager>().GetBoost(boost);
}
float GetStats::Boost(std::initializer_list<ClothBoost> worn, ClothBoost helper) const {
    float percent = 0;
    for (ClothBoost boost : worn) percent += WornBoost(boost);
    return (percent + Use<IInviteManager>().GetBoost(helper)) / 100;
}
float GetStats::VipFactor(Purchasing::BonusType type) const {
    if (!Use<IShopManager>().IsVip()) return 1;
    const auto* deal = Purchasing::Inventory::Instance().Find("deal.medium");
    const auto* bonus = deal ? deal->BonusByType(type) : nullptr;
    return bonus ? 1 + bonus->amount / 100 : 1;
}
float GetStats::PlayerSpeed() const {
    return Upgrade(UpgradableAttribute::CHARACTER_SPEED) * VipFactor(Purchasing::BonusType::CharacterMovingSpeed);
}
float GetStats::PlayerPower() const {
    return Upgrade(UpgradableAttribute::CHARACTER_POWER) * VipFactor(Purchasing::BonusType::CharacterDamage) *
           (1 + WornBoost(ClothBoost::PlayerPower) / 100);
}
float GetStats::PlayerDigSpeed() const {
    return Upgrade(UpgradableAttribute::CHARACTER_DIG_SPEED) * SkillBoost(Skill::CHARACTER_DIGGING_SPEED_BOOST) *
           (1 + Boost({ClothBoost::DigFaster, ClothBoost::DigFasterAll}, ClothBoost::DigFasterAll));
}
float GetStats::PlayerLuckyStrike() const {
    return Boost({ClothBoost::LuckyStrike, ClothBoost::LuckyStrikeAll}, ClothBoost::LuckyStrikeAll);
}
float GetStats::PlayerMultiDig() const {
    return Boost({ClothBoost::MultiDig, ClothBoost::MultiDigAll}, ClothBoost::MultiDigAll);
}
float GetStats::PlayerGoldenStrike() const {
    return Boost({ClothBoost::GoldenStrike, ClothBoost::GoldenStrikeAll}, ClothBoost::GoldenStrikeAll);
}
int GetStats::RoomInBag() const {
    return std::max(int(Upgrade(UpgradableAttribute::BAG)) - Use<IDisplayItems>().PiecesHoldNumber(), 0);
}
float GetStats::WorkerPower() const {
    return Upgrade(UpgradableAttribute::WORKER_POWER);
}
float GetStats::WorkerDigSpeed() const {
    return SkillBoost(Skill::WORKER_DIGGING_SPEED_BOOST) *
           (1 + Boost({ClothBoost::DigFasterAll}, ClothBoost::DigFasterAll));
}
float GetStats::WorkerLuckyStrike() const {
    return Boost({ClothBoost::LuckyStrikeAll}, ClothBoost::LuckyStrikeAll);
}
float GetStats::WorkerMultiDig() const {
    return Boost({ClothBoost::MultiDigAll}, ClothBoost::MultiDigAll);
}
float GetStats::WorkerGoldenStrike() const {
    return Boost({ClothBoost::GoldenStrikeAll}, ClothBoost::GoldenStrikeAll);
}

// ---- tickets ----
Region GetStats::CurRegion() const {
    return Use<IRegionManager>().CurrentRegion();
}
Currency GetStats::RegionGoldType() const {
    return Use<IRegionManager>().GoldType();
}
float GetStats::TicketBonus() const {
    return Upgrade(UpgradableAttribute::TICKET) * SkillBoost(Skill::TICKET_BOOST);
}
int64_t GetStats::GetTicketValue(Region region) const {
    float price = TicketBonus() * float(Use<IDisplayItems>().GetDisplayValue(region));
    return SecuredDouble(std::nearbyint(double(price))).AsInt(); // no ticket costs more than an int holds
}
int64_t GetStats::VipTipsValue() const {
    return SecuredDouble(std::ceil(Upgrade(UpgradableAttribute::VIP_TIP_VALUE) * float(TicketValue()))).AsLong();
}
int64_t GetStats::GetTicketValue(Currency goldType) const {
    int64_t sum = 0;
    for (Region region : Use<IRegionManager>().GetRegions(goldType))
        sum += Use<IDisplayItems>().GetDisplayValue(region);
    return sum;
}

// ---- rewards ----
void GetStats::ReceiveRewards(const string& reward) {
    Rewards(*app).Receive(reward);
}
void GetStats::ReceiveRewards(const vector<string>& rewards) {
    for (const string& reward : rewards) ReceiveRewards(reward);
}
void GetStats::ReceiveRandomItem(ClothRarity rarity, int number, bool isBlueprint) {
    Rewards(*app).ReceiveItems(number, isBlueprint, [rarity] { return rarity; });
}
void GetStats::ReceiveRandomItem(int number, bool isBlueprint) {
    Rewards(*app).ReceiveItems(number, isBlueprint, &Rewards::AnyRarity);
}
} // namespace Tovan::Kz

#include "game/core/GetStats.h"

#include <cmath>

#include "engine/types/Format.h"
#include "game/core/ICurrencyService.h"
#include "game/core/IUpgradableAttributes.h"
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
namespace {
// The parts of a reward text: its word, then whole numbers.
class RewardText {
public:
    explicit RewardText(string_view text) {
        for (std::size_t start = 0; start <= text.size();) {
            std::size_t end = std::min(text.find(':', start), text.size());
            parts.push_back(text.substr(start, end - start));
            start = end + 1;
        }
    }
    string_view Word() const { return parts[0]; }
    template <class T> T Number(std::size_t place) const {
        string_view text = parts.at(place);
        while (!text.empty() && text.front() == ' ') text.remove_prefix(1);
        while (!text.empty() && text.back() == ' ') text.remove_suffix(1);
        if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
        if (auto number = Engine::ParseNumber<T>(text)) return *number;
        throw std::invalid_argument("no number in reward: " + string(parts.at(place)));
    }

private:
    vector<string_view> parts;
};
template <class T, std::size_t count>
const T* FindWord(const std::pair<string_view, T> (&table)[count], string_view word) {
    for (auto& [known, meaning] : table)
        if (known == word) return &meaning;
    return nullptr;
}
constexpr std::pair<string_view, Currency> rewardCurrencies[] = {
    {"gold", Currency::GOLD}, {"diamond", Currency::DIAMOND}, {"ads_ticket", Currency::TICKET}};
constexpr std::pair<string_view, BoxEnum> rewardBoxes[] = {
    {"small_box", BoxEnum::Small}, {"big_box", BoxEnum::Big},
    {"pass_box", BoxEnum::Pass},   {"premium_pass_box", BoxEnum::PremiumPass},
    {"xmas_box", BoxEnum::XMas},   {"p_xmas_box", BoxEnum::PremiumXMas}};
constexpr std::pair<string_view, ClothRarity> rewardItems[] = {{"item_common", ClothRarity::Common},
                                                               {"item_rare", ClothRarity::Rare},
                                                               {"item_epic", ClothRarity::Epic},
                                                               {"item_legendary", ClothRarity::Legendary},
                                                               {"item_ultimate", ClothRarity::Ultimate}};
} // namespace

void GetStats::ReceiveRewards(const vector<string>& rewards) {
    for (const string& reward : rewards) ReceiveRewards(reward);
}
void GetStats::ReceiveRewards(const string& reward) {
    RewardText text(reward);
    string_view word = text.Word();
    if (auto* currency = FindWord(rewardCurrencies, word))
        Use<ICurrencyService>().Add(*currency, double(text.Number<int64_t>(1)));
    else if (word == "cash_mul" || word == "time_travel")
        Use<ICurrencyService>().Add(Currency::GOLD, double(text.Number<int64_t>(1) * GetTicketValue(Currency::GOLD)));
    else if (word == "skill_card")
        Use<ISkillManager>().AddSkillTicket(Skill(text.Number<int>(1)), text.Number<int64_t>(2));
    else if (auto* box = FindWord(rewardBoxes, word))
        Use<IShopManager>().AddBox(*box, text.Number<int64_t>(1));
    else if (auto* rarity = FindWord(rewardItems, word))
        ReceiveRandomItem(*rarity, text.Number<int>(1), *rarity >= ClothRarity::Legendary);
    else if (word == "random_item")
        ReceiveRandomItem(text.Number<int>(1), false);
}
void GetStats::ReceiveRandomItem(ClothRarity rarity, int number, bool isBlueprint) {
    ReceiveItems(number, isBlueprint, [rarity] { return rarity; });
}
void GetStats::ReceiveRandomItem(int number, bool isBlueprint) {
    ReceiveItems(number, isBlueprint, [] {
        int draw = Engine::Random::Range(0, 100);
        return draw < 10 ? ClothRarity::Epic : draw < 30 ? ClothRarity::Rare : ClothRarity::Common;
    });
}
void GetStats::ReceiveItems(int number, bool isBlueprint, function<ClothRarity()> rarity) {
    IClothesManager& clothes = Use<IClothesManager>();
    vector<Cloth> received;
    for (int i = 0; i < number; ++i)
        received.push_back(isBlueprint ? clothes.GenerateRandomBlueprint(rarity(), true)
                                       : clothes.GenerateRandomCloth(rarity(), true));
    Use<IActionService>().Dispatch<ReceiveClothRewardAction>(received);
}
} // namespace Tovan::Kz

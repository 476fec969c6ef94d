#include "game/core/UpgradableAttributes.h"

#include <cmath>

#include "foundation/Logger.h"
#include "game/core/EventsAction.h"
#include "game/core/GetStats.h"
#include "game/core/ICurrencyService.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
// ---- life ----
void UpgradableAttributes::Init(IApp& app) {
    SavableManager::Init(app);
    actionService = app.Get<IActionService>();
    currencyService = app.Get<ICurrencyService>();
    skill = app.Get<ISkillManager>();
    for (auto& [type, config] : configList)
        if (!configs.contains(type)) configs[type] = config;
    Load();
    for (auto& [type, config] : configs) {
        Levels& levels = levels2[type];
        for (auto& balance : config->RegionBalances()) {
            int saved = levels.value(balance._region, balance._startLevel);
            levels[balance._region] = std::max(saved, balance._startLevel);
        }
    }
}
void UpgradableAttributes::LoadPersistentData(PersistentData& data) {
    levels2 = data.Get("_levels2", levels2);
    if (data.ContainsKey("levels")) TakeOldLevels(data);
}
// Saves once held one level for each upgrade, whatever the region.
void UpgradableAttributes::TakeOldLevels(PersistentData& data) {
    for (auto& [type, level] : data.Get<Engine::OrderedMap<UpgradableAttribute, SecuredInt>>("levels")) {
        if (configs.contains(type) && !GetConfig(type).RegionBalances().empty())
            levels2[type][GetConfig(type).RegionBalances().front()._region] = level;
        else
            Logger::Error<UpgradableAttributes>("no upgrade {0} for its old level", int(type));
    }
    data.Remove("levels");
}
Region UpgradableAttributes::CurrentRegion() const {
    return Stats()->CurRegion();
}

// ---- levels ----
const UpgradableAttributeConfig& UpgradableAttributes::GetConfig(UpgradableAttribute type) const {
    return *configs.at(type);
}
int UpgradableAttributes::GetLevel(UpgradableAttribute type, Region region) const {
    const Levels& levels = levels2.at(type);
    return levels.at(levels.contains(region) ? region : GetConfig(type).GetRegionBalance(region)._region);
}
void UpgradableAttributes::SetLevel(UpgradableAttribute type, int level, Region region) {
    int maxLevel = GetConfig(type).GetMaxLevel(region);
    if (maxLevel > 0) level = std::min(level, maxLevel);
    Levels& levels = levels2[type];
    levels[levels.contains(region) ? region : Region::None] = level;
    Save();
    actionService->Dispatch<UpgradeAction>(type, level);
}
// Every gallery is valued at the level of the region that the player is in. One maximum for all regions keeps that
// fair.
float UpgradableAttributes::GetValue(UpgradableAttribute type, Region region) const {
    return GetConfig(type).GetValue(region, GetLevel(type));
}
bool UpgradableAttributes::IsResearch(UpgradableAttribute type) const {
    return std::find(std::begin(Researches), std::end(Researches), type) != std::end(Researches);
}
int UpgradableAttributes::ResearchedCount() const {
    int count = 0;
    for (UpgradableAttribute type : Researches)
        for (auto& [region, level] : levels2.at(type)) count += level;
    return count;
}

// ---- buying ----
SecuredDouble UpgradableAttributes::GetUpgradeCost(UpgradableAttribute type) const {
    return GetUpgradeCost(type, GetLevel(type), CurrentRegion());
}
SecuredDouble UpgradableAttributes::GetUpgradeCost(UpgradableAttribute type, int level, Region region) const {
    float share = 1 - skill->GetSkillValue(Skill::UPGRADE_DISCOUNT);
    return std::ceil(GetConfig(type).GetCost(region, level) * double(share));
}
void UpgradableAttributes::SelectUpgrade(UpgradableAttribute type) {
    Currency currency = GetConfig(type).CurrencyPaid();
    if (currencyService->Sub(currency, GetUpgradeCost(type)))
        LevelUp(type);
    else
        Logger::Log<UpgradableAttributes>("Not enough {0}", currency);
}
void UpgradableAttributes::LevelUp(UpgradableAttribute type) {
    SetLevel(type, GetLevel(type) + 1);
    ReportEvent(*actionService, Events::UpgradeX, GetEventName(type));
}
string_view UpgradableAttributes::GetEventName(UpgradableAttribute type) {
    switch (type) {
    case UpgradableAttribute::CHARACTER_SPEED: return "move_speed";
    case UpgradableAttribute::CHARACTER_POWER: return "power";
    case UpgradableAttribute::WORKER_NUMBER: return "hire_worker";
    case UpgradableAttribute::WORKER_POWER: return "worker_power";
    case UpgradableAttribute::VISITOR_TIME: return "visitors";
    case UpgradableAttribute::TICKET: return "ticket_price";
    case UpgradableAttribute::VIP_RATE: return "vip_visitors";
    case UpgradableAttribute::VIP_TIP_VALUE: return "vip_visitors_tip";
    case UpgradableAttribute::AD_BOOST_VALUE: return "ad_boost_value";
    case UpgradableAttribute::AD_BOOST_DURATION: return "ad_boost_duration";
    case UpgradableAttribute::REDUCE_CHARGING_TIME: return "reduce_charging_time";
    default: return {};
    }
}
void UpgradableAttributes::UpgradableAttributeKeyValuePair::Describe(
    TypeBuilder<UpgradableAttributeKeyValuePair>& type) {
    type.Field("type", &UpgradableAttributeKeyValuePair::type)
        .Field("config", &UpgradableAttributeKeyValuePair::config);
}
void UpgradableAttributes::Describe(TypeBuilder<UpgradableAttributes>& type) {
    type.Base<SavableManager>().Base<IUpgradableAttributes>().Field("configList", &UpgradableAttributes::configList);
}
REGISTER_TYPE(UpgradableAttributes);
} // namespace Tovan::Kz

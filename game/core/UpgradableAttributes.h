#pragma once
#include "engine/types/OrderedMap.h"
#include "game/core/IUpgradableAttributes.h"
#include "game/core/SavableManager.h"

namespace Tovan::Kz {
struct ICurrencyService;
struct ISkillManager;

// An upgrade whose configuration knows a region has a level of its own there; else one level holds everywhere.
class UpgradableAttributes : public SavableManager, public IUpgradableAttributes {
public:
    string Key() const override { return "UpgradableAttribute"; }
    void Init(IApp& app) override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override { data.Set("_levels2", levels2); }

    const UpgradableAttributeConfig& GetConfig(UpgradableAttribute type) const override;
    int GetLevel(UpgradableAttribute type) const override { return GetLevel(type, CurrentRegion()); }
    int GetLevel(UpgradableAttribute type, Region region) const override;
    void SetLevel(UpgradableAttribute type, int level) override { SetLevel(type, level, CurrentRegion()); }
    void SetLevel(UpgradableAttribute type, int level, Region region);
    void LevelUp(UpgradableAttribute type) override;
    void SelectUpgrade(UpgradableAttribute type) override;
    float GetValue(UpgradableAttribute type) const override { return GetValue(type, CurrentRegion()); }
    float GetValue(UpgradableAttribute type, Region region) const override;
    int GetMaxLevel(UpgradableAttribute type) const override { return GetConfig(type).GetMaxLevel(CurrentRegion()); }
    SecuredDouble GetUpgradeCost(UpgradableAttribute type) const override;
    SecuredDouble GetUpgradeCost(UpgradableAttribute type, int level, Region region) const;
    bool IsResearch(UpgradableAttribute type) const override;
    int ResearchedCount() const override;
    static string_view GetEventName(UpgradableAttribute type);
    static void Describe(Engine::TypeBuilder<UpgradableAttributes>& type);

private:
    struct UpgradableAttributeKeyValuePair {
        UpgradableAttribute type = UpgradableAttribute::CHARACTER_SPEED;
        Ref<UpgradableAttributeConfig> config;
        static void Describe(Engine::TypeBuilder<UpgradableAttributeKeyValuePair>& type);
    };
    static constexpr UpgradableAttribute Researches[] = {
        UpgradableAttribute::WORKER_NUMBER, UpgradableAttribute::AD_BOOST_VALUE, UpgradableAttribute::AD_BOOST_DURATION,
        UpgradableAttribute::REDUCE_CHARGING_TIME};
    using Levels = Engine::OrderedMap<Region, SecuredInt>;
    Region CurrentRegion() const;
    void TakeOldLevels(PersistentData& data);

    vector<UpgradableAttributeKeyValuePair> configList;
    Engine::OrderedMap<UpgradableAttribute, Ref<UpgradableAttributeConfig>> configs;
    Engine::OrderedMap<UpgradableAttribute, Levels> levels2;
    IActionService* actionService = nullptr;
    ICurrencyService* currencyService = nullptr;
    ISkillManager* skill = nullptr;
};
} // namespace Tovan::Kz

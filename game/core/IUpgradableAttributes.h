#pragma once
#include "game/core/UpgradableAttributeConfig.h"
#include "game/core/UpgradeAction.h"

namespace Tovan::Kz {
// Levels of all upgrades. Where no region is named, the current one is meant.
struct IUpgradableAttributes : virtual IManager {
    virtual const UpgradableAttributeConfig& GetConfig(UpgradableAttribute type) const = 0;
    virtual int GetLevel(UpgradableAttribute type) const = 0;
    virtual int GetLevel(UpgradableAttribute type, Region region) const = 0;
    virtual void SetLevel(UpgradableAttribute type, int level) = 0;
    virtual void LevelUp(UpgradableAttribute type) = 0;
    virtual void SelectUpgrade(UpgradableAttribute type) = 0; // pays the next level
    virtual float GetValue(UpgradableAttribute type) const = 0;
    virtual float GetValue(UpgradableAttribute type, Region region) const = 0; // at the current region's level
    virtual int GetMaxLevel(UpgradableAttribute type) const = 0;
    virtual SecuredDouble GetUpgradeCost(UpgradableAttribute type) const = 0;
    virtual bool IsResearch(UpgradableAttribute type) const = 0;
    virtual int ResearchedCount() const = 0;
};
} // namespace Tovan::Kz

#pragma once
#include "app/KzMono.h"
#include "foundation/Secured.h"
#include "game/core/Currency.h"
#include "game/core/Region.h"
#include "game/core/UpgradableAttribute.h"

namespace Engine {
struct Sprite;
}
namespace Tovan::Kz {
// What one upgrade costs and brings, level by level.
class UpgradableAttributeConfig : public Engine::Asset {
public:
    struct RegionBalance {
        Region _region = Region::None;           // None: for all that have no balance of their own
        int _startLevel = 1, _maxLevel = -1;     // 0 or less: without end
        Currency _currencyPaid = Currency::GOLD; // kept in the data; _currencyPaid of the upgrade counts
        double _a = 0, _b = 0, _c = 0;
        float _baseValue = 0, _perLevelValue = 0;
        vector<SecuredDouble> listCost;         // replaces the formula
        SecuredDouble GetCost(int level) const; // from this level to the next
        float GetValue(int level) const;
        static void Describe(Engine::TypeBuilder<RegionBalance>& type);
    };
    const string& DisplayName() const { return displayName; }
    const string& Description() const { return description; }
    Ref<Engine::Sprite> Icon() const { return icon; }
    UpgradableAttribute Type() const { return type; }
    Currency CurrencyPaid() const { return _currencyPaid; }
    const vector<RegionBalance>& RegionBalances() const { return regionBalances; }
    const RegionBalance& GetRegionBalance(Region region) const; // throws when there is none
    SecuredDouble GetCost(Region region, int level) const { return GetRegionBalance(region).GetCost(level); }
    float GetValue(Region region, int level) const { return GetRegionBalance(region).GetValue(level); }
    int GetMaxLevel(Region region) const { return GetRegionBalance(region)._maxLevel; }
    static void Describe(Engine::TypeBuilder<UpgradableAttributeConfig>& type);

private:
    string displayName, description;
    Ref<Engine::Sprite> icon;
    UpgradableAttribute type = UpgradableAttribute::CHARACTER_SPEED;
    Currency _currencyPaid = Currency::GOLD;
    vector<RegionBalance> regionBalances;
};
} // namespace Tovan::Kz

#pragma once
#include <map>

#include "game/equipment/ClothConfig.h"

namespace Tovan::Kz {
class ClothesGeneralConfig : public Engine::Asset {
public:
    struct BaseXPIdentify {
        ClothRarity type = ClothRarity::Common;
        bool isBlueprint = false;
        static void Describe(Engine::TypeBuilder<BaseXPIdentify>& type);
    };
    struct BaseXP {
        BaseXPIdentify _iden;
        SecuredLong _baseXPValue;
        static void Describe(Engine::TypeBuilder<BaseXP>& type);
    };
    struct GeneralInfo {
        ClothRarity _ratity = ClothRarity::Common;
        vector<SecuredInt> _profitInc;
        vector<SecuredLong> _xpToNextLevels;
        static void Describe(Engine::TypeBuilder<GeneralInfo>& type);
    };
    int MaxLevel() const { return maxLevel; }
    int64_t GetBaseXP(ClothRarity rarity, bool isBlueprint) const; // all of these: -1 without an entry
    int64_t XpToNextLevel(ClothRarity rarity, int level) const;
    int64_t GetTotalXP(ClothRarity rarity, int level) const;
    float GetProfitIncrease(ClothRarity rarity, int level) const;
    const vector<Ref<ClothConfig>>& Clothes() const { return clothes; }
    void LoadConfig();
    const ClothConfig* GetClothConfig(ClothType type) const;
    const ClothConfig& Look(ClothType type) const; // for what shows it: an empty one where there is none
    static void Describe(Engine::TypeBuilder<ClothesGeneralConfig>& type);

private:
    const GeneralInfo* Find(ClothRarity rarity) const;
    SecuredInt maxLevel = 20;
    vector<BaseXP> baseXPConfig;
    vector<GeneralInfo> generalInfo;
    vector<Ref<ClothConfig>> clothes;
    ClothConfig unknown;
    std::map<ClothType, const ClothConfig*> byType;
};
} // namespace Tovan::Kz

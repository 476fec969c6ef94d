#pragma once
#include <algorithm>
#include <map>

#include "engine/types/OrderedMap.h"
#include "game/equipment/Cloth.h"

namespace Tovan::Kz {
// Tables that designers write by level: beyond them the last entry counts.
template <class T> T AtLevel(const vector<T>& table, int level) {
    return table.empty() ? T{} : table[std::size_t(std::clamp(level, 0, int(table.size()) - 1))];
}

// What designers say of one piece of equipment.
class ClothConfig : public Engine::Asset {
public:
    struct CraftMaterial {
        ClothType type = ClothType::None;
        int count = 0;
        static void Describe(Engine::TypeBuilder<CraftMaterial>& type);
    };
    struct ClothBoostInfo {
        ClothBoost _boostType = ClothBoost::AllProfit;
        vector<float> _boostValues; // by level; the first one belongs to none
        float GetBoostValue(int level) const { return AtLevel(_boostValues, level); }
        static void Describe(Engine::TypeBuilder<ClothBoostInfo>& type);
    };
    ClothType Type() const { return _type; }
    Engine::SceneObject* Model() const { return _model.Get(); } // a template
    ClothRarity Rarity() const { return _rarity; }
    ClothPosition Position() const { return _position; }
    const string& DisplayName() const { return _displayName; }
    const string& Description() const { return _description; }
    Ref<Engine::Sprite> DisplayImage() const { return _displayImage; }
    const vector<CraftMaterial>& MaterialCreateFromBlueprint() const { return _materialCreateFromBlueprint; }
    int MaterialNeed(ClothType type) const;
    const vector<ClothBoostInfo>& BoostInfos() const { return _boostInfos; }
    float GetBoost(ClothBoost boost, int level) const; // of all its lines, in percent
    static void Describe(Engine::TypeBuilder<ClothConfig>& type);

private:
    ClothType _type = ClothType::None;
    Ref<Engine::SceneObject> _model;
    ClothRarity _rarity = ClothRarity::Common;
    ClothPosition _position = ClothPosition::Head;
    string _displayName, _description;
    Ref<Engine::Sprite> _displayImage;
    vector<CraftMaterial> _materialCreateFromBlueprint;
    vector<ClothBoostInfo> _boostInfos;
};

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
    int MaxLevel() const { return _maxLevel; }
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
    SecuredInt _maxLevel = 20;
    vector<BaseXP> _baseXPConfig;
    vector<GeneralInfo> _generalInfo;
    vector<Ref<ClothConfig>> clothes;
    ClothConfig unknown;
    std::map<ClothType, const ClothConfig*> byType;
};

// The player's bag, and what is worn.
struct IClothesManager : virtual IManager {
    enum Status { NotOwned, NotSeen, Seen };
    virtual const ClothesGeneralConfig* Config() const = 0;
    virtual const vector<Cloth>& PlayerCloths() const = 0;
    virtual const Engine::OrderedMap<ClothPosition, SecuredLong>& Wearing() const = 0; // ids; -1: nothing
    virtual const Engine::OrderedMap<ClothType, int>& ClothStatus() const = 0;         // a Status
    virtual const Cloth* GetCloth(SecuredLong id) const = 0;
    virtual const Cloth* GetCloth(ClothPosition position) const = 0; // worn there
    Cloth AsItIsNow(const Cloth& cloth) const;                       // what is not in the bag never changes
    vector<Cloth> ClothsFor(ClothPosition position) const;           // of the bag, the best first
    virtual bool IsWearing(const Cloth& cloth) const = 0;
    virtual void Wear(const Cloth& cloth) = 0;
    virtual void Unwear(const Cloth& cloth) = 0;
    virtual float GetBoost(ClothBoost boost) const = 0; // of all that is worn, in percent
    virtual Cloth GenerateRandomCloth(ClothRarity rarity, bool addToBag) = 0;
    virtual Cloth GenerateRandomCloth(ClothRarity rarity, ClothPosition position, bool addToBag) = 0;
    virtual Cloth GenerateCloth(ClothType type, int level, bool addToBag) = 0;
    virtual Cloth GenerateBlueprint(ClothType type, bool addToBag) = 0;
    virtual Cloth GenerateRandomBlueprint(ClothRarity rarity, bool addToBag) = 0;
    virtual Cloth GenerateRandomXmasCloth(bool addToBag) = 0;
    virtual void UpgradeCloth(const Cloth& main, const vector<Cloth>& materials) = 0;
    virtual Engine::SceneObject* GetWearingModel(ClothPosition body) const = 0; // a template, or none
    virtual int64_t GetContributeXPFromMaterials(const vector<Cloth>& materials) const = 0;
    virtual std::pair<int, int64_t> GetNewLevelAndXP(const Cloth& cloth, int64_t contributeXP) const = 0;
    virtual int GetClothStatus(ClothType type) const = 0;
    bool IsNew(ClothType type) const { return GetClothStatus(type) == NotSeen; }
    virtual void WatchNewCloth(ClothType type) = 0;
    virtual void Craft(const Cloth& data, const vector<Cloth>& materials) = 0;
    virtual bool CheckCraftable(ClothType type, const vector<Cloth>& materials) const = 0;
    static string_view GetBoostName(ClothBoost boost);
};
} // namespace Tovan::Kz

#pragma once
#include "engine/types/OrderedMap.h"
#include "game/equipment/ClothesGeneralConfig.h"

namespace Tovan::Kz {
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

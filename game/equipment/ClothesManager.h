#pragma once
#include "game/core/SavableManager.h"
#include "game/equipment/IClothesManager.h"

namespace Tovan::Kz {
class ClothesManager : public SavableManager, public IClothesManager {
public:
    string Key() const override { return "ClothesManager"; }
    void Init(IApp& app) override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    const ClothesGeneralConfig* Config() const override { return config.Get(); }
    const vector<Cloth>& PlayerCloths() const override { return playerCloths; }
    const Engine::OrderedMap<ClothPosition, SecuredLong>& Wearing() const override { return wearing; }
    const Engine::OrderedMap<ClothType, int>& ClothStatus() const override { return clothStatus; }
    const Cloth* GetCloth(SecuredLong id) const override;
    const Cloth* GetCloth(ClothPosition position) const override;
    bool IsWearing(const Cloth& cloth) const override;
    void Wear(const Cloth& cloth) override;
    void Unwear(const Cloth& cloth) override { Put(cloth, nothing); }
    float GetBoost(ClothBoost boost) const override;
    Cloth GenerateRandomCloth(ClothRarity rarity, bool addToBag) override;
    Cloth GenerateRandomCloth(ClothRarity rarity, ClothPosition position, bool addToBag) override;
    Cloth GenerateCloth(ClothType type, int level, bool addToBag) override;
    Cloth GenerateBlueprint(ClothType type, bool addToBag) override;
    Cloth GenerateRandomBlueprint(ClothRarity rarity, bool addToBag) override;
    Cloth GenerateRandomXmasCloth(bool addToBag) override;
    void UpgradeCloth(const Cloth& main, const vector<Cloth>& materials) override;
    Engine::SceneObject* GetWearingModel(ClothPosition body) const override;
    int64_t GetContributeXPFromMaterials(const vector<Cloth>& materials) const override;
    std::pair<int, int64_t> GetNewLevelAndXP(const Cloth& cloth, int64_t contributeXP) const override;
    int GetClothStatus(ClothType type) const override { return clothStatus.value(type, NotOwned); }
    void WatchNewCloth(ClothType type) override;
    void Craft(const Cloth& data, const vector<Cloth>& materials) override;
    bool CheckCraftable(ClothType type, const vector<Cloth>& materials) const override;
    static void Describe(Engine::TypeBuilder<ClothesManager>& type);

private:
    static constexpr int nothing = -1, notInTheBag = -2;   // instead of an id
    const ClothConfig* ConfigOf(const Cloth& cloth) const; // none: the designers have taken it out
    void ReportUnknown() const;
    bool AreInBag(const vector<Cloth>& pieces) const; // each of them once
    bool CanUse(const Cloth& main, vector<Cloth> materials) const;
    template <class Test> ClothType RandomType(Test fits) const;
    Cloth Make(ClothType type, int level, bool isBlueprint, bool addToBag);
    void AddToBag(const Cloth& cloth);
    void Put(const Cloth& cloth, SecuredLong id);
    void Exchange(const vector<Cloth>& materials, const Cloth& better); // for a piece of the bag as it is now

    Ref<ClothesGeneralConfig> config;
    vector<Cloth> playerCloths;
    Engine::OrderedMap<ClothPosition, SecuredLong> wearing;
    Engine::OrderedMap<ClothType, int> clothStatus;
    SecuredLong idSeed = 1;
    IActionService* actions = nullptr;
};
} // namespace Tovan::Kz

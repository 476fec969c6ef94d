#pragma once
#include "game/core/SavableManager.h"
#include "game/offers/IShopManager.h"

namespace Tovan::Kz {
// Keeps the boxes that the player was given. Nothing can be bought or opened yet.
class ShopManager : public SavableManager, public IShopManager {
public:
    string Key() const override { return "ShopManager"; }
    void Init(IApp& app) override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override { data.Set("BoxOpenables", boxOpenables); }

    const ShopSectionConfig* GetConfig(ShopSectionType type) const override;
    const Kz::BoxConfig* BoxConfig() const override { return boxConfig.Get(); }
    const Engine::OrderedMap<BoxEnum, int64_t>& BoxOpenables() const override { return boxOpenables; }
    void AddBox(BoxEnum type, int64_t number) override;
    void Open1Box() override {}
    bool IsVip() const override;
    bool HasNoAds() const override;
    double CooldownUntilTime() const override { return 0; }
    bool IsStarterPackShow() const override { return true; } // there is none to offer
    void SetCooldownUntilTime(double) override {}
    void StarterPackShow() override {}
    void BuyBox(BoxEnum) override {}
    static void Describe(Engine::TypeBuilder<ShopManager>& type);

private:
    vector<Ref<ShopSectionConfig>> sectionConfigs;
    Ref<Kz::BoxConfig> boxConfig;
    Engine::OrderedMap<BoxEnum, int64_t> boxOpenables;
    IActionService* _actionService = nullptr;
};
} // namespace Tovan::Kz

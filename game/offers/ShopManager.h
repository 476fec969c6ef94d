#pragma once
#include "game/core/SavableManager.h"
#include "game/offers/IShopManager.h"

namespace Tovan::Purchasing {
struct PurchasedProduct;
}
namespace Tovan::Kz {
struct ICurrencyService;

// Hands out what was paid for, and keeps and opens the player's boxes.
class ShopManager : public SavableManager, public IShopManager {
public:
    string Key() const override { return "ShopManager"; }
    void Init(IApp& app) override;
    void StartUp() override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    Ref<ShopSectionConfig> GetConfig(ShopSectionType type) const override;
    const Kz::BoxConfig* BoxConfig() const override { return &*boxConfig; }
    const Engine::OrderedMap<BoxEnum, int64_t>& BoxOpenables() const override { return boxOpenables; }
    void AddBox(BoxEnum type, int64_t number) override;
    bool Open1Box() override;
    bool IsVip() const override;
    bool HasNoAds() const override;
    double CooldownUntilTime() const override { return cooldownUntilTime; }
    bool IsStarterPackShow() const override { return isStarterPackShow; }
    void SetCooldownUntilTime(double value) override;
    void StarterPackShow() override;
    void BuyBox(BoxEnum box) override;
    bool Note(const string& gift) override;
    static void Describe(Engine::TypeBuilder<ShopManager>& type);

private:
    void FindMistakes() const;
    void HandlePurchase(const Purchasing::PurchasedProduct& purchase);
    void HandOut(const Purchasing::PurchasedProduct& purchase);
    void RemoveBanner();
    const BoxConfig::Box* Find(BoxEnum type) const; // none, and an error line, if nobody described it
    void OpenBox(const BoxConfig::Box& box, bool openQueue);
    vector<Cloth> DrawClothes(const BoxConfig::Box& box);

    vector<Ref<ShopSectionConfig>> sectionConfigs;
    Ref<Kz::BoxConfig> boxConfig;
    Engine::OrderedMap<BoxEnum, int64_t> boxOpenables;
    vector<string> transactions; // the last payments whose goods were handed out, and other gifts
    double cooldownUntilTime = 0;
    bool isStarterPackShow = false;
    IActionService* actionService = nullptr;
};
} // namespace Tovan::Kz

#pragma once
#include "engine/types/OrderedMap.h"
#include "game/core/ICurrencyService.h"
#include "game/core/SavableManager.h"

namespace Tovan::Kz {
struct IAdsManager;
struct IClothesManager;
struct IEffectService;
struct IInviteManager;

class CurrencyService : public SavableManager, public ICurrencyService {
public:
    string Key() const override { return "CurrencyService"; }
    void Init(IApp& app) override;
    void Cleanup() override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override { data.Set("Currency", currencies); }

    SecuredDouble Get(Currency type) override { return currencies[type]; }
    void Set(Currency type, SecuredDouble quantity) override { Change(type, quantity, CollectType::Add); }
    SecuredDouble Add(Currency type, SecuredDouble quantity, CollectType collectType) override;
    SecuredDouble AddDirect(Currency type, SecuredDouble quantity, CollectType collectType) override;
    bool Sub(Currency type, SecuredDouble quantity) override;
    bool Sub(Cost cost) override { return Sub(cost.Currency, double(cost.Value)); }
    Engine::SpriteSet GetSpriteAsset(Currency type) const override { return spriteAssets.at(std::size_t(type)); }
    static void Describe(Engine::TypeBuilder<CurrencyService>& type);

private:
    void Change(Currency type, SecuredDouble balance, CollectType collectType);
    double Boosted(double gold) const;
    void TellShort(Currency type);

    vector<Engine::SpriteSet> spriteAssets;
    Engine::OrderedMap<Currency, SecuredDouble> currencies;
    IActionService* actionService = nullptr;
    IAdsManager* adsManager = nullptr;
    IClothesManager* clothes = nullptr;
    IInviteManager* invites = nullptr;
    IEffectService* effects = nullptr;
};
} // namespace Tovan::Kz

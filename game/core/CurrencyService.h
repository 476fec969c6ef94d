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
    void SavePersistentData(PersistentData& data) override { data.Set("Currency", _currencies); }

    SecuredDouble Get(Currency type) override { return _currencies[type]; }
    void Set(Currency type, SecuredDouble quantity) override { Change(type, quantity, CollectType::Add); }
    SecuredDouble Add(Currency type, SecuredDouble quantity, CollectType collectType) override;
    SecuredDouble AddDirect(Currency type, SecuredDouble quantity, CollectType collectType) override;
    bool Sub(Currency type, SecuredDouble quantity) override;
    bool Sub(Cost cost) override { return Sub(cost.Currency, double(cost.Value)); }
    Engine::SpriteSet GetSpriteAsset(Currency type) const override { return _spriteAssets.at(std::size_t(type)); }
    static void Describe(Engine::TypeBuilder<CurrencyService>& type);

private:
    void Change(Currency type, SecuredDouble balance, CollectType collectType);
    double Boosted(double gold) const;
    void TellShort(Currency type);

    vector<Engine::SpriteSet> _spriteAssets;
    Engine::OrderedMap<Currency, SecuredDouble> _currencies;
    IActionService* _actionService = nullptr;
    IAdsManager* _adsManager = nullptr;
    IClothesManager* _clothes = nullptr;
    IInviteManager* _invites = nullptr;
    IEffectService* _effects = nullptr;
};
} // namespace Tovan::Kz

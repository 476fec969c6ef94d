#pragma once
#include "game/core/SavableManager.h"
#include "game/museum/IDecorManager.h"

namespace Tovan::Kz {
struct ICurrencyService;

class DecorManager : public SavableManager, public IDecorManager {
public:
    string Key() const override { return "DecorManager"; }
    void Init(IApp& app) override;
    void LoadPersistentData(PersistentData& data) override { _opened = data.Get<decltype(_opened)>("_opened"); }
    void SavePersistentData(PersistentData& data) override { data.Set("_opened", _opened); }

    const DecorConfig* Config() const override { return _config.Get(); }
    Currency GetCurrencyType(DecorEnum type) const override { return _config->GetConfig(type).currency; }
    bool DoOpen(DecorEnum type) override;
    int64_t GetCost(DecorEnum type) const override { return _config->GetConfig(type).cost; }
    bool HasOpened(DecorEnum type) const override { return _opened.value(type, false); }
    static void Describe(Engine::TypeBuilder<DecorManager>& type);

private:
    Ref<DecorConfig> _config;
    Engine::OrderedMap<DecorEnum, bool> _opened;
    ICurrencyService* _currencyService = nullptr;
    IActionService* _actionService = nullptr;
};
} // namespace Tovan::Kz

#pragma once
#include "game/core/SavableManager.h"
#include "game/museum/IDecorManager.h"

namespace Tovan::Kz {
struct ICurrencyService;

class DecorManager : public SavableManager, public IDecorManager {
public:
    string Key() const override { return "DecorManager"; }
    void Init(IApp& app) override;
    void LoadPersistentData(PersistentData& data) override { opened = data.Get<decltype(opened)>("_opened"); }
    void SavePersistentData(PersistentData& data) override { data.Set("_opened", opened); }

    const DecorConfig* Config() const override { return config.Get(); }
    Currency GetCurrencyType(DecorEnum type) const override { return config->GetConfig(type).currency; }
    bool DoOpen(DecorEnum type) override;
    int64_t GetCost(DecorEnum type) const override { return config->GetConfig(type).cost; }
    bool HasOpened(DecorEnum type) const override { return opened.value(type, false); }
    static void Describe(Engine::TypeBuilder<DecorManager>& type);

private:
    Ref<DecorConfig> config;
    Engine::OrderedMap<DecorEnum, bool> opened;
    ICurrencyService* currencyService = nullptr;
    IActionService* actionService = nullptr;
};
} // namespace Tovan::Kz

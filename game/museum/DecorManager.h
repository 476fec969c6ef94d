#pragma once
#include "game/museum/IDecorManager.h"

namespace Tovan::Kz {
// No decoration is for sale yet.
class DecorManager : public KzMono, public IDecorManager {
public:
    void Init(IApp&) override {}
    void StartUp() override {}
    void Cleanup() override {}
    const DecorConfig* Config() const override { return _config.Get(); }
    Currency GetCurrencyType(DecorEnum type) const override { return _config->GetConfig(type).currency; }
    bool DoOpen(DecorEnum) override { return false; }
    int64_t GetCost(DecorEnum type) const override { return _config->GetConfig(type).cost; }
    bool HasOpened(DecorEnum) const override { return false; }
    static void Describe(Engine::TypeBuilder<DecorManager>& type);

private:
    Ref<DecorConfig> _config;
};
} // namespace Tovan::Kz

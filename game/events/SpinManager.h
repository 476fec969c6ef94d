#pragma once
#include "game/core/SavableManager.h"
#include "game/events/SpinConfig.h"

namespace Tovan::Kz {
struct SpinTicketChangeAction : IAction {};
struct SpinCompleteAction : IAction {};

// The lucky wheel. There are no tokens for it yet.
class SpinManager : public SavableManager {
public:
    string Key() const override { return "SpinManager"; }
    void Init(IApp& app) override;
    void LoadPersistentData(PersistentData&) override {}
    void SavePersistentData(PersistentData&) override {}

    int FreeToken() const { return 0; }
    int RewardToken() const { return 0; }
    const SpinConfig* Config() const { return config.Get(); }
    static void Describe(Engine::TypeBuilder<SpinManager>& type);

private:
    Ref<SpinConfig> config;
};
} // namespace Tovan::Kz

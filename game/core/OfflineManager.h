#pragma once
#include "game/core/IOfflineManager.h"
#include "game/core/SavableManager.h"

namespace Tovan::Kz {
// Pays for the time away, by trusted time only. While there is none, the last trusted moment stays as it is.
class OfflineManager : public SavableManager, public IOfflineManager {
public:
    string Key() const override { return "OfflineManager"; }
    void Init(IApp& app) override;
    void StartUp() override;
    void Cleanup() override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;
    void OnPause(bool paused) override;

    const OfflineConfig* Config() const override { return config.Get(); }
    int64_t LastOfflineTime() const override { return lastOfflineTime; }
    bool OfflineRewardReceived() const override { return false; }
    static void Describe(Engine::TypeBuilder<OfflineManager>& type);

private:
    static constexpr int64_t unknown = 0;
    void OnNewSecond() { Save(); }
    void CheckOffline();
    void Pay(int64_t second);
    Ref<OfflineConfig> config;
    int64_t lastOfflineTime = unknown;
    IActionService* actions = nullptr;
};
} // namespace Tovan::Kz

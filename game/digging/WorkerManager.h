#pragma once
#include "game/digging/IWorkerManager.h"

namespace Tovan::Kz {
struct ChangeSceneAction;

// Workers exist only at the pit. While the player is elsewhere this counts the digs that they would have made.
class WorkerManager : public KzMono, public IWorkerManager {
public:
    const WorkerConfig* Config() const override { return config.Get(); }
    void CallWorker() override;
    void Init(IApp& app) override;
    void StartUp() override {}
    void Cleanup() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<WorkerManager>& type);

private:
    void OnChangeScene(const ChangeSceneAction& action);
    void OnGateOpened();
    void CountOnce();

    Ref<WorkerConfig> config;
    IApp* app = nullptr;
    bool inDigSyncMode = false; // the player is outside the digging scene
    float timeDigSync = 2, nextTimeDigSync = 3;
};
} // namespace Tovan::Kz

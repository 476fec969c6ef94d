#include "game/digging/WorkerManager.h"

#include "engine/types/Format.h"
#include "foundation/Constances.h"
#include "game/core/GetStats.h"
#include "game/core/IEffectService.h"
#include "game/core/ISceneService.h"
#include "game/core/IUpgradableAttributes.h"
#include "game/digging/IInviteManager.h"
#include "game/digging/IRegionManager.h"
#include "game/offers/IAdsManager.h"

namespace Tovan::Kz {
void WorkerManager::Describe(Engine::TypeBuilder<WorkerManager>& type) {
    type.Base<KzMono>().Base<IWorkerManager>().Field("config", &WorkerManager::config);
}
REGISTER_TYPE(WorkerManager);

void WorkerManager::Init(IApp& app) {
    this->app = &app;
    auto* actions = app.Get<IActionService>();
    actions->Subscribe<ChangeSceneAction>(this, &WorkerManager::OnChangeScene);
    actions->Subscribe<UnlockDSAnimateAction>(this, &WorkerManager::OnGateOpened);
}
void WorkerManager::Cleanup() {
    auto* actions = app->Get<IActionService>();
    actions->Unsubscribe<ChangeSceneAction>(this, &WorkerManager::OnChangeScene);
    actions->Unsubscribe<UnlockDSAnimateAction>(this, &WorkerManager::OnGateOpened);
}
void WorkerManager::CallWorker() {
    const AdsElement* offer = app->Get<IAdsManager>()->Element(AdsType::FOR_WORKER);
    string text = Engine::Format("Hire workers for {0} seconds", offer ? int(offer->AffectTime()) : 0);
    app->Get<IEffectService>()->ShowNotiText(text, Constances::notiTextColor);
}
void WorkerManager::OnChangeScene(const ChangeSceneAction& action) {
    inDigSyncMode = action.SceneName != "SceneDiggingSite";
}
void WorkerManager::OnGateOpened() {
    nextTimeDigSync = timeDigSync / (Stats()->WorkerDigSpeed() + 1) + 5;
}
void WorkerManager::OnUpdate() {
    if (!inDigSyncMode || (nextTimeDigSync -= Engine::Time::Delta()) > 0) return;
    nextTimeDigSync = timeDigSync;
    CountOnce();
}
void WorkerManager::CountOnce() {
    auto* regions = app->Get<IRegionManager>();
    if (regions->CurrentDS().Index < 0) return;
    int digs = int(app->Get<IUpgradableAttributes>()->GetValue(UpgradableAttribute::WORKER_NUMBER));
    const AdsElement* hired = app->Get<IAdsManager>()->Element(AdsType::FOR_WORKER);
    if (hired && hired->IsInDelayTime()) digs += 4;
    digs += app->Get<IInviteManager>()->GetInvitorDigAbsentCount();
    regions->GetDS()->CountDigAbsent(digs);
}
} // namespace Tovan::Kz

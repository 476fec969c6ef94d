#include "game/museum/ZoneLock.h"

#include "app/Listen.h"
#include "engine/ui/Graphics.h"
#include "game/core/GetStats.h"
#include "game/core/GlobalVar.h"
#include "game/core/IEffectService.h"
#include "game/core/Player.h"
#include "game/digging/PlayerMovement.h"
#include "game/museum/IZoneManager.h"

namespace Tovan::Kz {
SecuredDouble ZoneLock::MoneyNeeded() const {
    return double(cost) - double(zones->GetSlotPaid(zoneId));
}
void ZoneLock::OnCreate() {
    payCircle.Use(lockGO->transform, bubbleFill, textPaid);
}
void ZoneLock::OnEnable() {
    zones = Get<IZoneManager>();
    zoneId = {Stats()->CurRegion(), id};
    Listen(true);
    bubbleFill->fill = 0;
    CheckAvaiable();
}
void ZoneLock::OnDisable() {
    Listen(false);
}
void ZoneLock::Listen(bool on) {
    Kz::Listen(this, on, &ZoneLock::OnPay, &ZoneLock::OnOpen);
    ListenTo<PlacePieceAction>(this, on, &ZoneLock::CheckAvaiable);
}
void ZoneLock::CheckAvaiable() {
    avaiable = zones->IsAvaiabled(zoneId);
    opened = zones->HasOpened(zoneId);
    display->SetActive(avaiable && !opened);
    if (!avaiable || opened) return;
    cost = zones->Config()->GetCost(zoneId);
    if (cost == 0)
        zones->PayUnlock(zoneId, -1);
    else
        SetTextMoneyPaid();
}
void ZoneLock::SetTextMoneyPaid() {
    payCircle.ShowPaid(double(cost), zones->GetSlotPaid(zoneId), {0.25f, 0.15f});
}
void ZoneLock::OnUpdate() {
    auto* player = Player::Figure();
    if (!avaiable || opened || !player || GlobalVar::EnableFirstPerson) return;
    bool isInside = glm::distance(player->transform->Position(), transform->Position()) <= radius;
    if (payCircle.Step(*player, isInside, timeCheck)) zones->PayUnlock(zoneId, double(std::max<int64_t>(cost / 20, 1)));
}
void ZoneLock::OnPay(const PayZoneAction& action) {
    if (action.Zone != zoneId || cost == 0) return;
    SetTextMoneyPaid();
    if (auto* player = Player::Figure()) Get<IEffectService>()->RunEffectPay(*player->transform, transform->Position());
}
void ZoneLock::OnOpen(const OpenZoneAction& action) {
    if (action.Zone != zoneId) return;
    opened = true;
    CallInDelay(0.4f, [this] { object->SetActive(false); });
}
void ZoneLock::Describe(Engine::TypeBuilder<ZoneLock>& type) {
    type.Base<KzMono>()
        .Field("id", &ZoneLock::id)
        .Field("textPaid", &ZoneLock::textPaid)
        .Field("display", &ZoneLock::display)
        .Field("lockGO", &ZoneLock::lockGO)
        .Field("bubbleFill", &ZoneLock::bubbleFill)
        .Field("timeCheck", &ZoneLock::timeCheck);
}
REGISTER_TYPE(ZoneLock);
} // namespace Tovan::Kz

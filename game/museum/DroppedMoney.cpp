#include "game/museum/DroppedMoney.h"

#include "engine/sound/Sound.h"
#include "foundation/Constances.h"
#include "game/core/GetStats.h"
#include "game/core/GlobalVar.h"
#include "game/core/ICurrencyService.h"
#include "game/core/IEffectService.h"
#include "game/core/ISoundManager.h"
#include "game/core/Player.h"
#include "game/museum/IGalleryManager.h"

namespace Tovan::Kz {
void DroppedMoney::SetValue(SecuredLong value, bool isTip) {
    this->value = value;
    isTips = isTip;
}
void DroppedMoney::OnUpdate() {
    bool isHidden = transform->LocalScale().x == 0; // it is still to be dropped
    if (GlobalVar::EnableFirstPerson || isHidden) return;
    if (Player::GroundDistance(transform->Position()) >= 1.25f) return;
    PickUp();
    Get<ISoundManager>()->PlaySound(collectSound, 0);
}
SecuredLong DroppedMoney::Remove() {
    object->SetActive(false);
    return std::exchange(value, 0);
}
void DroppedMoney::PickUp() {
    auto* effects = Get<IEffectService>();
    Currency gold = Stats()->RegionGoldType();
    Engine::Vec3 place = transform->Position();
    effects->RunEffCollectResources(gold, {place}, false);
    SecuredDouble credited = Get<ICurrencyService>()->Add(gold, double(Remove()));
    Get<IGalleryManager>()->Save();
    if (isTips) Get<IActionService>()->Dispatch<PickTipAction>(credited, this);
    effects->FlyingNumber(credited, place + Engine::Vec3(0, 1, 0), Constances::diamondColor, false);
}
void DroppedMoney::Describe(Engine::TypeBuilder<DroppedMoney>& type) {
    type.Base<KzMono>().Field("collectSound", &DroppedMoney::collectSound);
}
REGISTER_TYPE(DroppedMoney);
} // namespace Tovan::Kz

#pragma once
#include "game/museum/MuseumActions.h"
#include "game/museum/PayCircle.h"
#include "game/offers/INoMoneyAdsAttachCondition.h"

namespace Tovan::Kz {
struct IZoneManager;

// The circle in front of a closed part of the gallery. It shows up once the part can be bought.
class ZoneLock : public KzMono, public INoMoneyAdsAttachCondition {
public:
    float NoAdsRadius() const override { return radius; }
    bool NoAdsEnabled() const override { return avaiable && !opened; }
    SecuredDouble MoneyNeeded() const override;
    Engine::Vec3 Position() const override { return transform->Position(); }

    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<ZoneLock>& type);

private:
    static constexpr float radius = 2.2f;
    void Listen(bool on);
    void CheckAvaiable();
    void SetTextMoneyPaid();
    void OnPay(const PayZoneAction& action);
    void OnOpen(const OpenZoneAction& action);

    int id = 0;
    Ref<Engine::Text> textPaid;
    Ref<Engine::SceneObject> display, lockGO;
    Ref<Engine::Image> bubbleFill;
    float timeCheck = 0.1f;
    PayCircle payCircle;
    IZoneManager* zones = nullptr;
    ZoneIdentifier zoneId;
    bool avaiable = false, opened = false;
    int64_t cost = 0;
};
} // namespace Tovan::Kz

#pragma once
#include "app/KzMono.h"
#include "game/offers/IAdsManager.h"

namespace Engine {
class Image;
class Text;
} // namespace Engine
namespace Tovan::Kz {
// The board beside a spot that offers something for a video: how long its boost still works, or when it opens again.
class BusStation : public KzMono {
public:
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<BusStation>& type);

private:
    void Listen(bool on);
    void OnAdsActive(const CycleAdsActiveAction& action);
    void OnAdsComplete(const CycleAdsCompleteAction& action);
    void OnPiecePlaced();
    void Refresh();
    void ShowBoost(const AdsElement& offer);
    void ShowWait(const AdsElement& offer);
    void ShowDelay(bool on);
    void Draw();

    AdsType type = AdsType::FOR_VISITOR;
    Ref<Engine::Image> progress;
    Ref<Engine::Text> timeText, textLabel;
    Ref<Engine::SceneObject> canvas, delayGO; // the second, if there is one, is seen while the boost works
    float remainTime = 0, needingTime = 1;
};
} // namespace Tovan::Kz

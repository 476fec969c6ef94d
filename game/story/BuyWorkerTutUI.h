#pragma once
#include "engine/ui/Graphics.h"
#include "game/hud/CanvasViewBase.h"

namespace Tovan::Kz::UI {
// Offers the first hired worker, once.
class BuyWorkerTutUI : public KzMono {
public:
    void Setting(function<void()> p) { buyAction = std::move(p); }
    void ClickBuy();
    void DoClose();
    void OnEnable() override;
    static void Describe(TypeBuilder<BuyWorkerTutUI>& type);

private:
    vector<Ref<Image>> circles;
    Ref<Engine::CanvasGroup> background, desc, tutHand;
    Ref<Transform> slot;
    Ref<Text> price;
    function<void()> buyAction;
};
} // namespace Tovan::Kz::UI

#pragma once
#include "engine/motion/Tween.h"
#include "game/hud/CanvasViewBase.h"

namespace Tovan::Kz::UI {
// The bag at the corner: how many pieces the player carries. New finds fly into it.
class PackButton : public CanvasViewBase<DummyData> {
public:
    int DisplayItemCount() const { return displayItemCount; } // pieces in flight come later
    int ItemCount() const;
    int Capacity() const;
    Engine::Vec3 CollectPosition() const { return collectPosition->transform->Position(); }
    void ShowDetailsTooltip(Ref<Engine::SceneObject> location);
    void OnDoAnim(); // a find has arrived
    static void Describe(TypeBuilder<PackButton>& type);

protected:
    void DoSetup() override;

private:
    void OnPiecePlaced();
    void OnUpgrade() { TriggerChanged(Progress); }
    Ref<Engine::SceneObject> collectPosition, pack;
    int displayItemCount = 0;
    Engine::TweenHandle anim;
};
} // namespace Tovan::Kz::UI

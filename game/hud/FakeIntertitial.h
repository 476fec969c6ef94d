#pragma once
#include "game/hud/CanvasViewBase.h"

namespace Tovan::Kz {
struct ForceIntersAction;
}
namespace Tovan::Kz::UI {
// Opens the notice of a break that pays.
class FakeIntertitial : public CanvasViewBase<DummyData> {
public:
    static void Describe(TypeBuilder<FakeIntertitial>& type);

protected:
    void DoSetup() override;
    void DoCleanup() override;

private:
    void OnOffer(const ForceIntersAction& offer);
};
} // namespace Tovan::Kz::UI

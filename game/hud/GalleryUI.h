#pragma once
#include "game/hud/CanvasUI.h"

namespace Tovan::Kz::UI {
// The root of the gallery's screen.
class GalleryUI : public CanvasUI {
public:
    string _displayValue() const;
    void Setup(DummyData data) override;
    void Cleanup() override;
    static void Describe(TypeBuilder<GalleryUI>& type);

private:
    void OnPriceChanged() { TriggerChanged(Progress); }
};
} // namespace Tovan::Kz::UI

#pragma once
#include "game/hud/PopupBase.h"

namespace Tovan::Kz::UI {
// Asks for a rating; the phone's store takes it.
class RatePopup : public PopupBase<DummyData> {
public:
    void Rate();
    static void Describe(TypeBuilder<RatePopup>& type);
};
} // namespace Tovan::Kz::UI

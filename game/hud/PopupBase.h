#pragma once
#include "game/core/TouchActions.h"
#include "game/hud/CanvasViewBase.h"
#include "ui/popups/PopupLife.h"

namespace Tovan::Kz::UI {
// The base of the game's popups.
template <class TData> class PopupBase : public Tovan::UI::PopupView<CanvasViewBase<TData>, TData> {
    using Base = Tovan::UI::PopupView<CanvasViewBase<TData>, TData>;

public:
    using Base::Show;
    void Show(bool animated) override {
        bool opens = this->CurrentState() == Tovan::UI::PopupState::Idle;
        Base::Show(animated);
        if (opens && this->actionService) this->actionService->template Dispatch<TouchUpAction>(); // the player stops
    }
    static void Describe(TypeBuilder<PopupBase>& type) { type.template Base<Base>(); }
};
} // namespace Tovan::Kz::UI

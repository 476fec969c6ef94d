#pragma once
#include "app/ActionService.h"
#include "ui/views/CanvasView.h"

namespace Tovan::Kz::UI {
using Tovan::UI::DummyData;

// The base of the game's own views: it holds the action bus from its first set-up on.
template <class TData> class CanvasViewBase : public Tovan::UI::CanvasView<TData> {
public:
    static void Describe(TypeBuilder<CanvasViewBase>& type) { type.template Base<Tovan::UI::CanvasView<TData>>(); }

protected:
    void DoSetup() override {
        Tovan::UI::CanvasView<TData>::DoSetup();
        actionService = this->template Get<IActionService>();
    }
    IActionService* actionService = nullptr;
};
} // namespace Tovan::Kz::UI

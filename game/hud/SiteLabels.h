#pragma once
#include "engine/ui/Graphics.h"
#include "game/hud/CanvasViewBase.h"

namespace Tovan::Kz {
struct IDiggingSite;
}
namespace Tovan::Kz::UI {
// The price of a ticket, once there is something to see.
class TicketView : public CanvasViewBase<DummyData> {
public:
    string TicketValue() const;
    void Setup(DummyData data) override;
    static void Describe(TypeBuilder<TicketView>& type);

private:
    void PlacePiece();
    void UpdatePrice() { TriggerChanged(Progress); }
    void ToggleByPrice();
};
// How much of the digging site is cleared.
class ProgressBar : public CanvasViewBase<DummyData> {
public:
    Ref<Image> progress;
    void Setup(DummyData data) override;
    static void Describe(TypeBuilder<ProgressBar>& type);

private:
    void OnDig();
    IDiggingSite* ds = nullptr;
};
// How many pieces are still buried.
class TextDS : public CanvasViewBase<DummyData> {
public:
    int PieceLeft() const;
    void Setup(DummyData data) override;
    static void Describe(TypeBuilder<TextDS>& type);

private:
    void OnPiecesChanged() { TriggerChanged(Progress); }
};
} // namespace Tovan::Kz::UI

#pragma once
#include "engine/types/EnumNames.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"
#include "ui/Names.h"

namespace Tovan::UI {
// Turns a scroll view into a pager: the content is a row or column of equal items, and a drag ends on a page.
class ScrollSnapRect : public Component, public IBeginDrag, public IDrag, public IEndDrag {
public:
    enum ScrollDirection { Horizontal, Vertical } direction = Horizontal;
    Ref<Button> NextButton, PrevButton;
    int ItemsVisibleAtOnce = 1;
    bool AutoLayoutItems = true;
    bool LinkScrolbarSteps = false, LinkScrolrectScrollSensitivity = false;
    bool UseFastSwipe = true;     // a short quick drag jumps a whole screen
    int FastSwipeThreshold = 100; // pixels
    SceneEvent<int> onPageChange; // also while the content glides to the page: listeners must bear repeats

    void Setup();
    void ChangePage(int page, bool anim);
    int CurrentPage() const;
    void NextScreen() { Step(1); }
    void PreviousScreen() { Step(-1); }
    void FocusItem(int itemIndex);
    void ResetPage();
    void UpdateListItemsSize();
    void UpdateListItemPositions();

    void OnCreate() override;
    void OnLateUpdate() override;
    void OnBeginDrag(const Pointer& p) override;
    void OnDrag(const Pointer& p) override;
    void OnEndDrag(const Pointer& p) override;
    static void Describe(TypeBuilder<ScrollSnapRect>& type);

private:
    int Axis() const { return direction == Vertical; }
    RectTransform& Content() const;
    vector<RectTransform*> Items() const;
    float PageStep() const;
    float Along() const; // how far the content has moved toward the last page
    void MoveAlong(float way);
    void Step(int by);
    void JumpScreen(int by);
    void GlideTo(int page);
    void PageChanged(int page);
    void UpdateScrollbar(bool linkSteps);
    Ref<ScrollView> view;
    int pages = 0, startingPage = 0, itemsCount = 0;
    float itemSize = 0, listSize = 0, lerpTarget = 0;
    Vec2 cachedSize{-1};
    bool lerp = false, dragging = false;
    Vec2 dragStart{0};
    int pageOnDragStart = 0;
    long dragStartFrame = 0;
};
constexpr auto& Names(ScrollSnapRect::ScrollDirection) {
    return Engine::namesOf<ScrollSnapRect::Horizontal, ScrollSnapRect::Vertical>;
}
} // namespace Tovan::UI

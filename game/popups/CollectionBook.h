#pragma once
#include "engine/drawing/Pictures.h"
#include "game/hud/PopupBase.h"
#include "game/museum/DisplayItem.h"
#include "game/museum/PopupCollectionItemData.h"
#include "ui/views/CanvasListView.h"

namespace Tovan::UI {
class ScrollRectAnchor;
class ScrollRectLocator;
} // namespace Tovan::UI
namespace Tovan::Kz {
struct IDisplayItems;
struct PlacePieceAction;
} // namespace Tovan::Kz
namespace Tovan::Kz::UI {
// An exhibit as the book shows it; type NONE: a page still to be filled.
struct CanvasCollectionItemData {
    DisplayItem Type = DisplayItem::NONE;
    Ref<Sprite> Image;
    bool IsOpen = false, IsComplete = false;
    float CompleteRatio = 0;
    int State = 0; // 2 complete, 1 in progress, 0 unknown
    static void Describe(TypeBuilder<CanvasCollectionItemData>& type);
};
struct CanvasCategoryData {
    DisplayItemCategory Category = DisplayItemCategory::OTHER;
    vector<CanvasCollectionItemData> Items;
    static void Describe(TypeBuilder<CanvasCategoryData>& type);
};

// The book of all exhibits, by family. It opens where something new waits.
class PopupCollection : public PopupBase<DummyData> {
public:
    Tovan::UI::ListData Items() const { return Tovan::UI::MakeListData(displayitemStatus); }
    DisplayItemCategory GetFirstNewItem() const;
    void Setup(DummyData data) override;
    void Close() override;
    static void Describe(TypeBuilder<PopupCollection>& type);

private:
    void SetupData();
    void UpdateData();
    void Locator();
    void Refresh() { TriggerChanged(-1); }
    Ref<Sprite> defaultCollectionImage;
    Ref<Tovan::UI::ScrollRectLocator> locator;
    vector<CanvasCategoryData> displayitemStatus;
    IDisplayItems* displayItems = nullptr;
};

// A family of exhibits.
class CanvasCollectionCategoryView : public CanvasViewBase<CanvasCategoryData> {
public:
    Tovan::UI::ListData Items() const { return Tovan::UI::MakeListData(Data().Items); }
    void OnClick() {}
    static void Describe(TypeBuilder<CanvasCollectionCategoryView>& type);

protected:
    void DoSetup() override;

private:
    void OnPiecePlaced(const PlacePieceAction& placed);
    void Refresh() { TriggerChanged(-1); }
    Ref<Tovan::UI::ScrollRectAnchor> anchor;
};

// One exhibit in the book. A tap tells about it.
class CanvasCollectionItemView : public CanvasViewBase<CanvasCollectionItemData> {
public:
    Ref<Sprite> DisplayImage() const { return Data().Image; }
    bool ProgressVisible() const { return Data().IsOpen && !Data().IsComplete; }
    bool IsNew() const;
    void OnClick();
    static void Describe(TypeBuilder<CanvasCollectionItemView>& type);

private:
    PopupCollectionItemData Hint() const;
};

// What is known of an exhibit.
class PopupCollectionItem : public PopupBase<PopupCollectionItemData> {
public:
    static void Describe(TypeBuilder<PopupCollectionItem>& type);
};
} // namespace Tovan::Kz::UI

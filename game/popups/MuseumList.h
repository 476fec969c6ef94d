#pragma once
#include "engine/drawing/Pictures.h"
#include "engine/motion/Tween.h"
#include "foundation/Secured.h"
#include "game/core/Region.h"
#include "game/hud/PopupBase.h"
#include "ui/views/CanvasListView.h"

namespace Engine {
class Image;
}
namespace Tovan::UI {
class ScrollSnapRect;
}
namespace Tovan::Kz {
struct ICurrencyService;
struct IRegionManager;
struct IStoryManager;
struct RegionConfig;
} // namespace Tovan::Kz
namespace Tovan::Kz::UI {
struct MuseumListItemData {
    Region Type = Region::None; // none: a museum that is still to come
    Ref<Sprite> Image;          // only of those
    string DisplayName;
    static void Describe(TypeBuilder<MuseumListItemData>& type);
};

// A dot below the pages: is its museum the one in view?
class ScrollViewIndicator : public CanvasViewBase<DummyData> {
public:
    void SetCurrentMuseum(bool focus);
    static void Describe(TypeBuilder<ScrollViewIndicator>& type);

private:
    Ref<Image> dot;
    Color colorSellect, colorDeselect;
    float scaleSellect = 1, scaleDeselect = 1;
    Engine::TweenHandle seq;
    bool lastFocus = false;
};

// A page for each museum: to travel there, or to buy it.
class PopupMuseumList : public PopupBase<DummyData> {
public:
    enum State { Here, Opened, Locked, Coming, Available };
    Tovan::UI::ListData Items() const { return Tovan::UI::MakeListData(listMuseum); }
    bool TutorialNewRegion() const;
    void ToMuseum();
    void UnlockMuseum();
    void OnPageChange(int page);
    void SetCurrentMuseum(int page);

    void Setup(DummyData data) override;
    void Cleanup() override;
    void Close() override;
    static void Describe(TypeBuilder<PopupMuseumList>& type);

private:
    void MakePages();
    void ShowNextMuseum();
    void OnCurrencyChange();
    const MuseumListItemData& ShownMuseum() const { return listMuseum.at(std::size_t(shownPage)); }
    int StateOf(Region region) const;
    bool IsAffordable() const;
    string MissingFossils() const;

    Ref<Tovan::UI::ScrollSnapRect> snapRect;
    vector<Ref<Sprite>> fakeImage;
    Ref<SceneObject> current;
    Ref<ScrollViewIndicator> indicatorPrefab;
    vector<MuseumListItemData> listMuseum;
    vector<Ref<ScrollViewIndicator>> currentMuseums;
    IRegionManager* regionManager = nullptr;
    ICurrencyService* currencyService = nullptr;
    IStoryManager* storyManager = nullptr;

    int shownPage = 0; // the pages may still glide to it
    int MuseumState = Here;
    string DisplayName, RemainSlot;
    bool CanUnlock = false;
    SecuredDouble UnlockCost = 0;
};

// The picture of a museum.
class MuseumListItem : public CanvasViewBase<MuseumListItemData> {
public:
    Ref<Sprite> DisplayImage() const;
    bool IsFakeMuseum() const { return bool(Data().Image); }
    bool IsOpen() const { return IsFakeMuseum() || RegionState() == 2; }
    int RegionState() const; // 2 opened, 1 for sale, 0 locked
    bool IsShowQuestionMark() const { return IsFakeMuseum() || RegionState() == 0; }
    static void Describe(TypeBuilder<MuseumListItem>& type);

protected:
    void DoSetup() override;

private:
    void Refresh() { TriggerChanged(-1); }
};
} // namespace Tovan::Kz::UI

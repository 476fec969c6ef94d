#include "game/popups/MuseumList.h"

#include <algorithm>

#include "engine/motion/Animator.h"
#include "engine/types/Format.h"
#include "engine/ui/Graphics.h"
#include "game/core/CurrencyActions.h"
#include "game/core/EventsAction.h"
#include "game/core/GetStats.h"
#include "game/core/ICurrencyService.h"
#include "game/digging/IRegionManager.h"
#include "game/museum/IDisplayItems.h"
#include "game/story/IStoryManager.h"
#include "ui/widgets/ScrollSnapRect.h"

namespace Tovan::Kz::UI {
void MuseumListItemData::Describe(TypeBuilder<MuseumListItemData>& type) {
    type.Field("Type", &MuseumListItemData::Type)
        .Field("Image", &MuseumListItemData::Image)
        .Field("DisplayName", &MuseumListItemData::DisplayName);
}
static bool IsAvailable(const IRegionManager& regions, Region region) {
    return std::ranges::count(regions.AvaiableRegions(), region) > 0;
}

// ---- the dots ----
void ScrollViewIndicator::SetCurrentMuseum(bool focus) {
    if (focus == std::exchange(lastFocus, focus)) return;
    seq.Kill();
    float scale = focus ? scaleSellect : scaleDeselect, seconds = focus ? 0.2f : 0.1f;
    seq = Engine::TweenSequence(*this)
              .Append(ScaleTo(*dot->transform, Vec3(scale), seconds)
                          .SetEase(focus ? Engine::Ease::OutBack : Engine::Ease::InOutSine))
              .Join(ColorTo(*dot, focus ? colorSellect : colorDeselect, seconds).SetEase(Engine::Ease::InCirc));
}
void ScrollViewIndicator::Describe(TypeBuilder<ScrollViewIndicator>& type) {
    type.Base<CanvasViewBase>()
        .Field("dot", &ScrollViewIndicator::dot)
        .Field("colorSellect", &ScrollViewIndicator::colorSellect)
        .Field("colorDeselect", &ScrollViewIndicator::colorDeselect)
        .Field("scaleSellect", &ScrollViewIndicator::scaleSellect)
        .Field("scaleDeselect", &ScrollViewIndicator::scaleDeselect);
}
REGISTER_TYPE(ScrollViewIndicator);

// ---- the pages ----
void PopupMuseumList::Setup(DummyData data) {
    regionManager = Get<IRegionManager>();
    currencyService = Get<ICurrencyService>();
    storyManager = Get<IStoryManager>();
    if (listMuseum.empty()) MakePages();
    PopupBase::Setup(data);
    snapRect->Setup();
    snapRect->onPageChange.Add(this, &PopupMuseumList::OnPageChange);
    ShowNextMuseum();
    Hear<CurrencyChangeAction>(&PopupMuseumList::OnCurrencyChange);
    ReportEvent(*actionService, Events::VisitMuseumListPopup);
    storyManager->SetNotiNewMuseumList(false);
}
void PopupMuseumList::Cleanup() {
    PopupBase::Cleanup();
    snapRect->onPageChange.Remove(this, &PopupMuseumList::OnPageChange);
}
void PopupMuseumList::MakePages() {
    for (auto [name, region] : Names(Region{})) {
        if (region == Region::None || region == Region::MiniGame) continue;
        auto* config = regionManager->GetRegionConfig(region);
        if (config && config->enable) listMuseum.push_back({region, {}, config->displayName});
    }
    for (auto& image : fakeImage) listMuseum.push_back({Region::None, image, "???"});
    for (std::size_t i = 0; i < listMuseum.size(); ++i)
        currentMuseums.emplace_back(Copy(*indicatorPrefab->object, current->transform)->Get<ScrollViewIndicator>());
}
void PopupMuseumList::ShowNextMuseum() { // the one after the player's own
    auto own = std::ranges::find(listMuseum, Stats()->CurRegion(), &MuseumListItemData::Type);
    int next = own == listMuseum.end() ? 0 : int(own - listMuseum.begin()) + 1;
    snapRect->ChangePage(std::min(next, int(listMuseum.size()) - 1), false);
}

int PopupMuseumList::StateOf(Region region) const {
    if (regionManager->IsRegionOpened(region)) return region == Stats()->CurRegion() ? Here : Opened;
    if (IsAvailable(*regionManager, region)) return Available;
    return region == Region::None ? Coming : Locked;
}
bool PopupMuseumList::IsAffordable() const {
    return double(currencyService->Get(Currency::GOLD)) >= double(UnlockCost);
}
string PopupMuseumList::MissingFossils() const {
    Region region = ShownMuseum().Type;
    if (shownPage == 0 || !regionManager->IsRegionOpened(Region(int(region) - 1))) return {};
    const MuseumListItemData& before = listMuseum[std::size_t(shownPage) - 1];
    int needed = regionManager->GetRegionConfig(region)->conditions.numberMainFossil;
    return Engine::Format("Complete {0} more main fossils<br>in {1} to unlock",
                          needed - Get<IDisplayItems>()->GetMainItemCompletedCount(before.Type), before.DisplayName);
}
void PopupMuseumList::OnPageChange(int page) {
    shownPage = page;
    const MuseumListItemData& museum = ShownMuseum();
    MuseumState = StateOf(museum.Type);
    if (MuseumState == Available) {
        UnlockCost = regionManager->GetRegionConfig(museum.Type)->openCost.Value;
        CanUnlock = IsAffordable();
    }
    if (MuseumState == Locked) RemainSlot = MissingFossils();
    DisplayName = MuseumState == Locked ? "???" : museum.DisplayName;
    SetCurrentMuseum(page);
    TriggerChanged(Progress);
}
void PopupMuseumList::SetCurrentMuseum(int page) {
    for (std::size_t i = 0; i < currentMuseums.size(); ++i) currentMuseums[i]->SetCurrentMuseum(int(i) == page);
}
void PopupMuseumList::OnCurrencyChange() {
    CanUnlock = IsAffordable();
    if (CanUnlock) OnPageChange(shownPage);
}

// ---- what the player does ----
bool PopupMuseumList::TutorialNewRegion() const {
    return storyManager->TutorialMuseumList() == tutorialIsShowing && CanUnlock;
}
void PopupMuseumList::UnlockMuseum() {
    regionManager->OpenNewRegion(ShownMuseum().Type);
    storyManager->SetTutorialNewRegionUnlock(false); // also if it was still to come
    OnPageChange(shownPage);
}
void PopupMuseumList::ToMuseum() {
    regionManager->GoToRegion(ShownMuseum().Type);
    if (regionManager->NewRegionUnlock()) {
        regionManager->SetNewRegionUnlock(false);
        TriggerChanged(-1);
    }
    if (storyManager->NextPlot() == int(MainStory::OPEN_GALLERY))
        actionService->Dispatch<StoryCompleteAction>(MainStory::OPEN_GALLERY);
    Dismiss(false);
}
void PopupMuseumList::Close() {
    PopupBase::Close();
    if (storyManager->TutorialMuseumList() != tutorialIsShowing) return;
    actionService->Dispatch<TutorialPopupRegionUnlockCloseAction>();
    if (Get<IDisplayItems>()->IsCompleted(DisplayItem::TREX)) storyManager->SetTutorialNewRegionUnlock(false);
}
void PopupMuseumList::Describe(TypeBuilder<PopupMuseumList>& type) {
    type.Base<PopupBase>()
        .Field("snapRect", &PopupMuseumList::snapRect)
        .Field("fakeImage", &PopupMuseumList::fakeImage)
        .Field("current", &PopupMuseumList::current)
        .Field("indicatorPrefab", &PopupMuseumList::indicatorPrefab)
        .Field("MuseumState", &PopupMuseumList::MuseumState)
        .Field("DisplayName", &PopupMuseumList::DisplayName)
        .Field("RemainSlot", &PopupMuseumList::RemainSlot)
        .Field("CanUnlock", &PopupMuseumList::CanUnlock)
        .Field("UnlockCost", &PopupMuseumList::UnlockCost)
        .Property("Items", &PopupMuseumList::Items)
        .Property("TutorialNewRegion", &PopupMuseumList::TutorialNewRegion)
        .Method("ToMuseum", &PopupMuseumList::ToMuseum)
        .Method("UnlockMuseum", &PopupMuseumList::UnlockMuseum);
}
REGISTER_TYPE(PopupMuseumList);

// ---- one page ----
void MuseumListItem::DoSetup() {
    CanvasViewBase::DoSetup();
    Hear<OpenNewRegionAction>(&MuseumListItem::Refresh);
    object->Get<Engine::Animator>()->SetFloat("offset", float(Data().Type) / 3); // neighbours float out of step
}
Ref<Sprite> MuseumListItem::DisplayImage() const {
    return IsFakeMuseum() ? Data().Image : Get<IRegionManager>()->GetRegionConfig(Data().Type)->displayImage;
}
int MuseumListItem::RegionState() const {
    auto* regions = Get<IRegionManager>();
    return regions->IsRegionOpened(Data().Type) ? 2 : int(IsAvailable(*regions, Data().Type));
}
void MuseumListItem::Describe(TypeBuilder<MuseumListItem>& type) {
    type.Base<CanvasViewBase>()
        .Property("DisplayImage", &MuseumListItem::DisplayImage)
        .Property("IsFakeMuseum", &MuseumListItem::IsFakeMuseum)
        .Property("IsOpen", &MuseumListItem::IsOpen)
        .Property("RegionState", &MuseumListItem::RegionState)
        .Property("IsShowQuestionMark", &MuseumListItem::IsShowQuestionMark);
}
REGISTER_TYPE(MuseumListItem);
} // namespace Tovan::Kz::UI

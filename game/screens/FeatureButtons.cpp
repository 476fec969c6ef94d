#include "game/screens/FeatureButtons.h"

#include <algorithm>

#include "engine/drawing/Pictures.h"
#include "engine/ui/Graphics.h"
#include "foundation/TimeUtils.h"
#include "game/core/CurrencyActions.h"
#include "game/core/ICurrencyService.h"
#include "game/core/ISceneService.h"
#include "game/core/TimeManager.h"
#include "game/digging/IInviteManager.h"
#include "game/digging/IRegionManager.h"
#include "game/museum/IDisplayItems.h"
#include "game/progression/IClothesManager.h"
#include "game/progression/IStoryManager.h"
#include "game/progression/RenderAvatar.h"
#include "ui/game/CanvasUI.h"
#include "ui/game/PopupCanvas.h"

namespace Tovan::Kz::UI {
bool FeatureButton::IsStoryFree() const {
    return Get<IStoryManager>()->IsStop();
}
void FeatureButton::AnimNew() {
    wobble.Kill();
    Engine::Transform& badge = *newItem->transform;
    auto scale = [&badge](float size) { return ScaleTo(badge, Vec3(size), 0.15f); };
    auto turn = [&badge](float degrees, float seconds) { return RotateLocalTo(badge, {0, 0, degrees}, seconds); };
    wobble = Engine::TweenSequence(*newItem)
                 .Append(scale(1.2f))
                 .Append(turn(-15, 0.15f))
                 .Append(turn(20, 0.3f))
                 .Append(turn(-15, 0.15f))
                 .Append(turn(20, 0.3f))
                 .Append(turn(0, 0.15f))
                 .Join(scale(1))
                 .Interval(3)
                 .SetLoops(-1);
}
void FeatureButton::Describe(TypeBuilder<FeatureButton>& type) {
    type.Base<CanvasViewBase>().Field("newItem", &FeatureButton::newItem);
}

// ---- the collection ----
void CollectionButton::DoSetup() {
    FeatureButton::DoSetup();
    _actionService->Subscribe<PlacePieceAnimDoneAction>(this, &CollectionButton::OnPiecePlaced);
    _actionService->Subscribe<StoryChangeAction>(this, &CollectionButton::Refresh);
    _actionService->Subscribe<WatchCollectionItemAction>(this, &CollectionButton::Refresh);
    _actionService->Subscribe<TutorialBookStart>(this, &CollectionButton::Refresh);
    _actionService->Subscribe<TutorialBookComplete>(this, &CollectionButton::Refresh);
    AnimNew();
}
void CollectionButton::DoCleanup() {
    FeatureButton::DoCleanup();
    _actionService->Unsubscribe<PlacePieceAnimDoneAction>(this, &CollectionButton::OnPiecePlaced);
    _actionService->Unsubscribe<StoryChangeAction>(this, &CollectionButton::Refresh);
    _actionService->Unsubscribe<WatchCollectionItemAction>(this, &CollectionButton::Refresh);
    _actionService->Unsubscribe<TutorialBookStart>(this, &CollectionButton::Refresh);
    _actionService->Unsubscribe<TutorialBookComplete>(this, &CollectionButton::Refresh);
}
void CollectionButton::OnPiecePlaced(const PlacePieceAnimDoneAction& placed) {
    if (Get<IDisplayItems>()->IsCompleted(placed.Type)) Refresh();
}
bool CollectionButton::HasNew() const {
    return Get<IDisplayItems>()->HasNewSlot();
}
void CollectionButton::ShowCollection() {
    CanvasUI::Instance->_PopupCanvas()->ShowCollectionPopup();
}
void CollectionButton::Describe(TypeBuilder<CollectionButton>& type) {
    type.Base<FeatureButton>()
        .Property("IsVisible", &CollectionButton::IsVisible)
        .Property("HasNew", &CollectionButton::HasNew)
        .Method("ShowCollection", &CollectionButton::ShowCollection);
}
REGISTER_TYPE(CollectionButton);

// ---- the museums ----
void MuseumListButton::DoSetup() {
    FeatureButton::DoSetup();
    if (Get<ISceneService>()->GetActiveScene() == "SceneDiggingSite") object->SetActive(false);
    UnlockCost = Get<IRegionManager>()->GetRegionConfig(Region::IceAge)->openCost.Value;
    _actionService->Subscribe<NewRegionUnlockAction>(this, &MuseumListButton::Refresh);
    _actionService->Subscribe<CurrencyChangeAction>(this, &MuseumListButton::Refresh);
    _actionService->Subscribe<StoryChangeAction>(this, &MuseumListButton::Refresh);
    _actionService->Subscribe<MuseumListAction>(this, &MuseumListButton::Refresh);
    _actionService->Subscribe<TutorialMuseumListStart>(this, &MuseumListButton::Refresh);
}
void MuseumListButton::DoCleanup() {
    FeatureButton::DoCleanup();
    _actionService->Unsubscribe<NewRegionUnlockAction>(this, &MuseumListButton::Refresh);
    _actionService->Unsubscribe<CurrencyChangeAction>(this, &MuseumListButton::Refresh);
    _actionService->Unsubscribe<StoryChangeAction>(this, &MuseumListButton::Refresh);
    _actionService->Unsubscribe<MuseumListAction>(this, &MuseumListButton::Refresh);
    _actionService->Unsubscribe<TutorialMuseumListStart>(this, &MuseumListButton::Refresh);
}
void MuseumListButton::OnEnable() {
    if (Ready()) Refresh();
}
bool MuseumListButton::IsAffordable() const {
    return double(Get<ICurrencyService>()->Get(Currency::GOLD)) >= double(UnlockCost);
}
static bool IsStillClosed(const IRegionManager& regions) { // the second museum is not even for sale
    return std::ranges::count(regions.AvaiableRegions(), Region::IceAge) == 0;
}
bool MuseumListButton::NewRegion() const {
    auto* regions = Get<IRegionManager>();
    if (Get<IStoryManager>()->NotiNewMuseumList() == 1) return true;
    return regions->NewRegionUnlock() &&
           (IsAffordable() || IsStillClosed(*regions) || regions->IsRegionOpened(Region::IceAge));
}
bool MuseumListButton::TutorialNewRegion() const {
    constexpr int isShowing = 2;
    return Get<IStoryManager>()->TutorialMuseumList() == isShowing &&
           (IsAffordable() || IsStillClosed(*Get<IRegionManager>()));
}
void MuseumListButton::ShowMuseumList() {
    CanvasUI::Instance->_PopupCanvas()->ShowMuseumListPopup();
}
void MuseumListButton::Describe(TypeBuilder<MuseumListButton>& type) {
    type.Base<FeatureButton>()
        .Property("IsVisible", &MuseumListButton::IsVisible)
        .Property("NewRegion", &MuseumListButton::NewRegion)
        .Property("TutorialNewRegion", &MuseumListButton::TutorialNewRegion)
        .Method("ShowMuseumList", &MuseumListButton::ShowMuseumList);
}
REGISTER_TYPE(MuseumListButton);

// ---- the helpers ----
void InviteButton::DoSetup() {
    FeatureButton::DoSetup();
    ShowButton();
    _actionService->Subscribe<ReadyForInviteAction>(this, &InviteButton::ShowButton);
    _actionService->Subscribe<StartInviteAction>(this, &InviteButton::ShowButton);
    _actionService->Subscribe<EndInviteAction>(this, &InviteButton::ShowButton);
    _actionService->Subscribe<NewSecondAction>(this, &InviteButton::OnNewSecond);
    _actionService->Subscribe<OpenNewClothAction>(this, &InviteButton::Refresh);
    _actionService->Subscribe<ServerTimeSyncAction>(this, &InviteButton::Refresh);
    AnimNew();
}
void InviteButton::DoCleanup() {
    FeatureButton::DoCleanup();
    _actionService->Unsubscribe<ReadyForInviteAction>(this, &InviteButton::ShowButton);
    _actionService->Unsubscribe<StartInviteAction>(this, &InviteButton::ShowButton);
    _actionService->Unsubscribe<EndInviteAction>(this, &InviteButton::ShowButton);
    _actionService->Unsubscribe<NewSecondAction>(this, &InviteButton::OnNewSecond);
    _actionService->Unsubscribe<OpenNewClothAction>(this, &InviteButton::Refresh);
    _actionService->Unsubscribe<ServerTimeSyncAction>(this, &InviteButton::Refresh);
}
void InviteButton::ShowButton() {
    auto* invites = Get<IInviteManager>();
    auto* helper = invites->InvitingCharacter();
    ButtonState = !invites->Invitable() ? Waiting : helper ? AtWork : Inviting;
    if (ButtonState == AtWork) {
        renderAvatar->SetAvatarSmall();
        renderAvatar->SetCloth(helper->head, helper->body, helper->tool);
        avatar->texture = renderAvatar->GetRenderTexture();
    }
    OnNewSecond();
    Refresh();
}
void InviteButton::OnNewSecond() {
    if (ButtonState == Inviting) return;
    auto* invites = Get<IInviteManager>();
    textTime = TimeUtils::FormatTimeSpan(
        double(ButtonState == Waiting ? invites->NextTimeInvitable() : invites->RemainWorkingTime()));
    TriggerChanged(Progress);
}
bool InviteButton::IsVisible() const {
    return !Get<IClothesManager>()->PlayerCloths().empty() &&
           (Get<IInviteManager>()->RemainWorkingTime() > 0 || TimeManager::IsServerTimeSync());
}
void InviteButton::ShowInvitePopup() {
    PopupCanvas& popups = *CanvasUI::Instance->_PopupCanvas();
    if (ButtonState == AtWork)
        popups.ShowInvitePopupView(Get<IInviteManager>()->InviteIndex());
    else
        popups.ShowInvitePopup();
}
void InviteButton::Describe(TypeBuilder<InviteButton>& type) {
    type.Base<FeatureButton>()
        .Field("renderAvatar", &InviteButton::renderAvatar)
        .Field("avatar", &InviteButton::avatar)
        .Field("ButtonState", &InviteButton::ButtonState)
        .Field("TextTime", &InviteButton::textTime)
        .Property("IsVisible", &InviteButton::IsVisible)
        .Property("IsShowTime", &InviteButton::IsShowTime)
        .Method("ShowInvitePopup", &InviteButton::ShowInvitePopup);
}
REGISTER_TYPE(InviteButton);
} // namespace Tovan::Kz::UI

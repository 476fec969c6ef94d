#include "game/hud/FeatureButtons.h"

#include <algorithm>

#include "app/Listen.h"
#include "engine/drawing/Pictures.h"
#include "engine/ui/Graphics.h"
#include "foundation/TimeUtils.h"
#include "game/core/CurrencyActions.h"
#include "game/core/ICurrencyService.h"
#include "game/core/ISceneService.h"
#include "game/core/TimeManager.h"
#include "game/digging/IInviteManager.h"
#include "game/digging/IRegionManager.h"
#include "game/equipment/IClothesManager.h"
#include "game/equipment/RenderAvatar.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupCanvas.h"
#include "game/museum/IDisplayItems.h"
#include "game/story/IStoryManager.h"

namespace Tovan::Kz::UI {
bool FeatureButton::IsStoryFree() const {
    return Get<IStoryManager>()->IsStop();
}
void FeatureButton::DoSetup() {
    CanvasViewBase::DoSetup();
    Follow(true);
}
void FeatureButton::DoCleanup() {
    Follow(false);
    wobble.Kill();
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
    AnimNew();
}
void CollectionButton::Follow(bool on) {
    ListenTo<StoryChangeAction, WatchCollectionItemAction, TutorialBookStart, TutorialBookComplete>(
        this, on, &CollectionButton::Refresh);
    Listen(this, on, &CollectionButton::OnPiecePlaced);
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

// ---- the wardrobe ----
void EquipmentButton::Follow(bool on) {
    ListenTo<OpenNewClothAction>(this, on, &EquipmentButton::OnNewCloth);
    ListenTo<WatchNewClothAction, TutorialEquipmentStart, TutorialEquipmentComplete, UpgradeClothAction,
             StoryChangeAction>(this, on, &EquipmentButton::Refresh);
}
bool EquipmentButton::IsVisible() const {
    return !Get<IClothesManager>()->PlayerCloths().empty();
}
bool EquipmentButton::HasNewEquipment() const {
    return std::ranges::any_of(Get<IClothesManager>()->ClothStatus(),
                               [](auto& status) { return status.second == IClothesManager::NotSeen; });
}
bool EquipmentButton::ShowTutorial() const {
    return Get<IStoryManager>()->TutorialEquipment() == tutorialIsShowing && IsStoryFree();
}
void EquipmentButton::ShowEquipmentPopup() {
    CanvasUI::Instance->_PopupCanvas()->ShowEquipmentPopup();
}
void EquipmentButton::Describe(TypeBuilder<EquipmentButton>& type) {
    type.Base<FeatureButton>()
        .Property("IsVisible", &EquipmentButton::IsVisible)
        .Property("HasNewEquipment", &EquipmentButton::HasNewEquipment)
        .Property("ShowTutorial", &EquipmentButton::ShowTutorial)
        .Method("ShowEquipmentPopup", &EquipmentButton::ShowEquipmentPopup);
}
REGISTER_TYPE(EquipmentButton);

// ---- the museums ----
void MuseumListButton::DoSetup() {
    FeatureButton::DoSetup();
    if (Get<ISceneService>()->GetActiveScene() == "SceneDiggingSite") object->SetActive(false);
    if (auto* second = Get<IRegionManager>()->GetRegionConfig(Region::IceAge)) UnlockCost = second->openCost.Value;
}
void MuseumListButton::Follow(bool on) {
    ListenTo<NewRegionUnlockAction, CurrencyChangeAction, StoryChangeAction, MuseumListAction, TutorialMuseumListStart>(
        this, on, &MuseumListButton::Refresh);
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
    return Get<IStoryManager>()->TutorialMuseumList() == tutorialIsShowing &&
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
    AnimNew();
}
void InviteButton::Follow(bool on) {
    ListenTo<ReadyForInviteAction, StartInviteAction, EndInviteAction>(this, on, &InviteButton::ShowButton);
    ListenTo<OpenNewClothAction, ServerTimeSyncAction>(this, on, &InviteButton::Refresh);
    ListenTo<NewSecondAction>(this, on, &InviteButton::OnNewSecond);
}
InviteButton::State InviteButton::StateNow() const {
    auto* invites = Get<IInviteManager>();
    return invites->InvitingCharacter() ? AtWork : invites->Invitable() ? Inviting : Waiting;
}
void InviteButton::ShowButton() {
    ButtonState = StateNow();
    if (ButtonState == AtWork) {
        auto* helper = Get<IInviteManager>()->InvitingCharacter();
        renderAvatar->SetAvatarSmall();
        renderAvatar->SetCloth(helper->head, helper->body, helper->tool);
        avatar->texture = renderAvatar->GetRenderTexture();
    }
    OnNewSecond();
    Refresh();
}
void InviteButton::OnNewSecond() {
    if (ButtonState != StateNow()) return ShowButton(); // the time may have become known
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

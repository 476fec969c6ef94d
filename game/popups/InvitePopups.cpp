#include "game/popups/InvitePopups.h"

#include <algorithm>
#include <numeric>

#include "engine/drawing/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Graphics.h"
#include "foundation/TimeUtils.h"
#include "game/core/CurrencyActions.h"
#include "game/core/EventsAction.h"
#include "game/core/IEffectService.h"
#include "game/core/ISoundManager.h"
#include "game/core/TimeManager.h"
#include "game/equipment/RenderAvatar.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupCanvas.h"

namespace Tovan::Kz::UI {
static Tovan::UI::ListData Outfit(const InviteCharacter& character) {
    return Tovan::UI::MakeListData(vector<Cloth>{character.head, character.body, character.tool});
}
static void Portray(const InviteCharacter& character, RenderAvatar& studio, RawImage& picture) {
    studio.SetCloth(character.head, character.body, character.tool);
    picture.texture = studio.GetRenderTexture();
}

// ---- the list ----
Tovan::UI::ListData InvitePopup::Items() const {
    vector<int> items(IsReadyInvite() ? Get<IInviteManager>()->InviteCharacters().size() : 0);
    std::iota(items.begin(), items.end(), 0);
    return Tovan::UI::MakeListData(items);
}
bool InvitePopup::IsReadyInvite() const {
    return Get<IInviteManager>()->Invitable();
}
void InvitePopup::DoSetup() {
    PopupBase::DoSetup();
    ShowHelpers();
    Hear<NewSecondAction>(&InvitePopup::OnNewSecond);
    Hear<ReadyForInviteAction>(&InvitePopup::ShowHelpers);
    Hear<StartInviteAction, EndInviteAction>(&InvitePopup::Refresh);
    OnNewSecond();
    ReportEvent(*actionService, Events::VisitInvitePopup);
}
void InvitePopup::Cleanup() {
    PopupBase::Cleanup();
    canvasListView->Cleanup();
}
void InvitePopup::OnNewSecond() {
    if (IsReadyInvite()) return;
    TextTime = "Invite a helper is on cooldown.<br>Come back in <color=#FF451F>" +
               TimeUtils::FormatTimeSpan(double(Get<IInviteManager>()->NextTimeInvitable())) + "<#FF451F>";
    TriggerChanged(Progress);
}
void InvitePopup::OnResumed() { // others may have come while another popup lay above
    PopupBase::OnResumed();
    ShowHelpers();
}
void InvitePopup::ShowHelpers() { // rows are numbers of a list, and wake up where they can be seen
    if (!object->ActiveInHierarchy()) return;
    Refresh();
    canvasListView->Cleanup();
    canvasListView->Setup(Items());
}
void InvitePopup::Describe(TypeBuilder<InvitePopup>& type) {
    type.Base<PopupBase>()
        .Field("canvasListView", &InvitePopup::canvasListView)
        .Field("TextTime", &InvitePopup::TextTime)
        .Property("Items", &InvitePopup::Items)
        .Property("IsReadyInvite", &InvitePopup::IsReadyInvite);
}
REGISTER_TYPE(InvitePopup);

void InviteItem::DoSetup() {
    CanvasViewBase::DoSetup();
    const InviteCharacter& character = Get<IInviteManager>()->InviteCharacters().at(std::size_t(Data()));
    renderAvatar->SetAvatarIndex(Data());
    Portray(character, *renderAvatar, *avatar);
    displayName->text = character.displayName;
}
Tovan::UI::ListData InviteItem::Items() const {
    return Outfit(Get<IInviteManager>()->InviteCharacters().at(std::size_t(Data())));
}
void InviteItem::OnClickView() {
    CanvasUI::Instance->_PopupCanvas()->ShowInvitePopupView(Data());
}
void InviteItem::Describe(TypeBuilder<InviteItem>& type) {
    type.Base<CanvasViewBase>()
        .Field("avatar", &InviteItem::avatar)
        .Field("renderAvatar", &InviteItem::renderAvatar)
        .Field("displayName", &InviteItem::displayName)
        .Property("Items", &InviteItem::Items)
        .Method("OnClickView", &InviteItem::OnClickView);
}
REGISTER_TYPE(InviteItem);

// ---- one helper ----
void InvitePopupView::DoSetup() {
    PopupBase::DoSetup();
    character = Get<IInviteManager>()->InviteCharacters().at(std::size_t(Data()));
    renderAvatar->SetAvatarBig();
    Portray(character, *renderAvatar, *avatar);
    Hear<NewSecondAction>(&InvitePopupView::OnNewSecond);
    Hear<EndInviteAction>(&InvitePopupView::Close); // they have all left
    OnNewSecond();
}
Tovan::UI::ListData InvitePopupView::Items() const {
    return Outfit(character);
}
bool InvitePopupView::IsInviteCharacter() const {
    return Data() == Get<IInviteManager>()->InviteIndex();
}
void InvitePopupView::OnNewSecond() {
    TextTimeLeft = TimeUtils::FormatTimeSpan(double(Get<IInviteManager>()->RemainWorkingTime())) + " left";
    if (IsInviteCharacter()) TriggerChanged(-1);
}
void InvitePopupView::ClickInvite() {
    auto* invites = Get<IInviteManager>();
    bool isThere = std::size_t(Data()) < invites->InviteCharacters().size(); // the list may have ended meanwhile
    if (isThere) invites->InviteCharacter(Data());
    CanvasUI::Instance->_PopupCanvas()->DismissAll();
    TriggerChanged(-1);
    if (isThere) ReportEvent(*actionService, Events::InviteHelper);
}
void InvitePopupView::Describe(TypeBuilder<InvitePopupView>& type) {
    type.Base<PopupBase>()
        .Field("avatar", &InvitePopupView::avatar)
        .Field("renderAvatar", &InvitePopupView::renderAvatar)
        .Field("TextTimeLeft", &InvitePopupView::TextTimeLeft)
        .Property("Items", &InvitePopupView::Items)
        .Property("DisplayName", &InvitePopupView::DisplayName)
        .Property("IsInviteCharacter", &InvitePopupView::IsInviteCharacter)
        .Method("ClickInvite", &InvitePopupView::ClickInvite);
}
REGISTER_TYPE(InvitePopupView);

// ---- visitors of the time away ----
Tovan::UI::ListData InviteOfflinePopup::Items() {
    vector<InviteOfflineItemData> items;
    for (const InviteCharacter& guest : Data()) items.push_back({int(items.size()), guest, this});
    return Tovan::UI::MakeListData(items);
}
void InviteOfflinePopup::DoSetup() {
    PopupBase::DoSetup();
    hasClickClose = false;
    Claimeds.assign(Data().size(), false);
    Diamonds.assign(Data().size(), 1);
    canvasListView->Setup(Items());
}
void InviteOfflinePopup::Cleanup() {
    PopupBase::Cleanup();
    canvasListView->Cleanup();
}
int InviteOfflinePopup::UnclaimedDiamonds() const {
    int sum = 0;
    for (std::size_t i = 0; i < Claimeds.size(); ++i) sum += Claimeds[i] ? 0 : Diamonds[i];
    return sum;
}
void InviteOfflinePopup::TakeMore(const Value& data) {
    auto found = data.As<vector<InviteCharacter>>().size();
    for (std::size_t i = 0; found > 0; i = (i + 1) % Diamonds.size())
        if (!Claimeds[i]) ++Diamonds[i], --found;
    for (auto& guest : canvasListView->DynamicViews()) guest->TriggerChanged(-1);
}
void InviteOfflinePopup::ClickClose() {
    if (std::exchange(hasClickClose, true)) return;
    int unclaimed = UnclaimedDiamonds();
    if (unclaimed == 0) return Close();
    TriggerChanged(-1);
    Get<IEffectService>()->SpawnFlying(Currency::DIAMOND, Vec3(0), unclaimed, 250, true, true);
    Get<ISoundManager>()->PlaySfxClickCollect();
    Engine::TweenSequence(*this).Interval(0.2f).Call([this] { Close(); });
}
void InviteOfflinePopup::Describe(TypeBuilder<InviteOfflinePopup>& type) {
    type.Base<PopupBase>()
        .Field("canvasListView", &InviteOfflinePopup::canvasListView)
        .Property("Items", &InviteOfflinePopup::Items)
        .Method("ClickClose", &InviteOfflinePopup::ClickClose);
}
REGISTER_TYPE(InviteOfflinePopup);

void InviteOfflineItemData::Describe(TypeBuilder<InviteOfflineItemData>& type) {
    type.Field("Index", &InviteOfflineItemData::Index)
        .Field("InviteCharacter", &InviteOfflineItemData::InviteCharacter)
        .Field("Popup", &InviteOfflineItemData::Popup);
}
void InviteOfflineItem::DoSetup() {
    CanvasViewBase::DoSetup();
    renderAvatar->SetAvatarIndex(Data().Index);
    Portray(Data().InviteCharacter, *renderAvatar, *avatar);
    displayName->text = Data().InviteCharacter.displayName;
}
bool InviteOfflineItem::IsClaim() const {
    auto index = std::size_t(Data().Index);
    return index < Data().Popup->Claimeds.size() && Data().Popup->Claimeds[index];
}
int InviteOfflineItem::Diamonds() const {
    return Data().Popup->Diamonds.at(std::size_t(Data().Index));
}
void InviteOfflineItem::MarkClaimed() {
    Data().Popup->Claimeds.at(std::size_t(Data().Index)) = true;
    for (int i = 0; i < Diamonds(); ++i) actionService->Dispatch<OfflineClaimAction>(Data().Index);
}
void InviteOfflineItem::ClaimReward() {
    MarkClaimed();
    Get<IEffectService>()->SpawnFlying(Currency::DIAMOND, Diamond->transform->Position(), Diamonds(), 150, true, true);
    TriggerChanged(-1);
}
void InviteOfflineItem::ClickClaimReward() {
    if (IsClaim()) return;
    ClaimReward();
    Get<ISoundManager>()->PlaySfxClickCollect();
    if (!std::ranges::count(Data().Popup->Claimeds, false)) Data().Popup->Close();
}
void InviteOfflineItem::Cleanup() {
    CanvasViewBase::Cleanup();
    if (Data().Popup && !IsClaim()) MarkClaimed(); // the diamond is the player's all the same
}
void InviteOfflineItem::Describe(TypeBuilder<InviteOfflineItem>& type) {
    type.Base<CanvasViewBase>()
        .Field("avatar", &InviteOfflineItem::avatar)
        .Field("renderAvatar", &InviteOfflineItem::renderAvatar)
        .Field("displayName", &InviteOfflineItem::displayName)
        .Field("Diamond", &InviteOfflineItem::Diamond)
        .Property("IsClaim", &InviteOfflineItem::IsClaim)
        .Property("Diamonds", &InviteOfflineItem::Diamonds)
        .Method("ClickClaimReward", &InviteOfflineItem::ClickClaimReward);
}
REGISTER_TYPE(InviteOfflineItem);
} // namespace Tovan::Kz::UI

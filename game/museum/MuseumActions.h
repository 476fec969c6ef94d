#pragma once
#include "app/ActionService.h"
#include "foundation/Secured.h"
#include "game/core/Region.h"
#include "game/museum/DisplayItem.h"
#include "game/museum/ZoneIdentifier.h"

namespace Tovan::Kz {
using Engine::Vec3;
class DisplayItemSlot;
class DroppedMoney;
enum class DecorEnum;

// ---- exhibits ----
struct OpenSlotAction : IAction { // a paid slot
    DisplayItem Type = DisplayItem::NONE;
};
struct PaidSlotAction : IAction {
    DisplayItem Type = DisplayItem::NONE;
    SecuredDouble OldPaid, NewPaid;
};
struct PlacePieceAction : IAction {
    DisplayItem Type = DisplayItem::NONE;
    vector<int> Indexes; // placed now
    DisplayItemSlot* Slot = nullptr;
};
struct PlacePieceAnimDoneAction : IAction {
    DisplayItem Type = DisplayItem::NONE;
    vector<int> Indexes;
};
struct ClosePopupFossilCompleteAction : IAction {
    DisplayItem Type = DisplayItem::NONE;
};
struct WatchCollectionItemAction : IAction { // the player opens a new one in the collection book
    DisplayItem Type = DisplayItem::NONE;
};
struct SellRedundantItemsAction : IAction {
    Engine::OrderedMap<DisplayItem, vector<int>> Items; // sold, by piece
};

// ---- poses ----
struct ReviewSkinAction : IAction { // the player looks at a pose
    DisplayItem Type = DisplayItem::NONE;
    int SkinIndex = 0;
};
struct ChangeSkinAction : IAction {
    DisplayItem Type = DisplayItem::NONE;
    int SkinIndex = 0;
};
struct StartChangeSkinAction : IAction {
    DisplayItem Type = DisplayItem::NONE;
    DisplayItemSlot* Slot = nullptr;
};
struct EndChangeSkinAction : IAction {};
struct UnlockPoseAction : IAction {
    DisplayItem Type = DisplayItem::NONE;
    int SkinIndex = 0;
};

// ---- visitors ----
struct SpawnVisitorAction : IAction {
    int Number = 0;
    bool Instantly = false;
};
struct SellTicketAction : IAction {
    Ref<Engine::Transform> Visitor;
    SecuredDouble Price;
};
struct SellAllTicketAction : IAction {};
struct DropMoneyAction : IAction {
    Vec3 Position{0};
    SecuredLong Value;
    float Delay = 0; // seconds until it is seen; it is the player's from now on
};
struct TourVisitorAction : IAction {
    int Number = 0;
    Kz::Region Region = Region::None;
};
struct LeadTourCompleteAction : IAction {};
struct PickTipAction : IAction {
    SecuredDouble Gold; // what the wallet got
    DroppedMoney* PickedMoney = nullptr;
};

// ---- dirt ----
struct StartCleanFossilAction : IAction {
    DisplayItem Type = DisplayItem::NONE;
    DisplayItemSlot* Slot = nullptr;
};
struct CleanFossilCompleteAction : IAction {
    DisplayItem Type = DisplayItem::NONE;
    DisplayItemSlot* Slot = nullptr;
    int Reward = 0;
};
struct FossilDirtAction : IAction {
    DisplayItem Type = DisplayItem::NONE;
};
struct CleanAction : IAction { // the player rubs here
    Vec3 Point{0};
};

// ---- the gallery ----
struct PayZoneAction : IAction {
    ZoneIdentifier Zone;
    SecuredDouble OldPaid, NewPaid;
};
struct OpenZoneAction : IAction {
    ZoneIdentifier Zone;
};
struct UnlockDecorateAction : IAction {
    DecorEnum Decor{};
};
struct ToogleCleanButton : IAction { // the player is at a dirty exhibit, or no longer
    bool On = false;
    function<void()> CleanAction;
};
struct ToogleLeadingTourButton : IAction {
    bool On = false;
    function<void()> LeadAction;
};
struct ToogleBottomButton : IAction {
    bool On = false;
    DisplayItem Type = DisplayItem::NONE;
    bool CanChangeSkin = false;
    function<void()> ChangePoseAction;
};
struct ChangeViewAction : IAction {};                     // into the first-person view, or out of it
struct MuseumListAction : IAction {};                     // the list of museums has something new to show, or no longer
struct TutorialPopupRegionUnlockCloseAction : IAction {}; // the list was closed while the player was led to it
} // namespace Tovan::Kz

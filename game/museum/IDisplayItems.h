#pragma once
#include "game/museum/DisplayItemConfig.h"
#include "game/museum/MuseumActions.h"
#include "game/museum/SkinConfig.h"

namespace Tovan::Kz {
namespace UI {
struct PopupCollectionItemData;
}

// The museum's inventory: pieces held and shown, slots, poses.
struct IDisplayItems : virtual IManager {
    template <class T> using PerItem = Engine::OrderedMap<DisplayItem, T>;
    virtual int64_t GetDisplayValue(Region region) const = 0; // the ticket price rests on it
    virtual const PerItem<vector<SecuredInt>>& PiecesHold() const = 0;
    virtual const PerItem<vector<SecuredInt>>& Skins() const = 0;
    virtual const PerItem<SecuredInt>& SkinSelecting() const = 0;
    virtual int PiecesHoldNumber() const = 0;
    virtual void WatchNewItem(DisplayItem type) = 0;
    virtual bool IsItemNew(DisplayItem type) const = 0;
    virtual int PieceNumberInRegion(Region region) const = 0;
    virtual bool HasSlotOpenned(DisplayItem type) const = 0;
    virtual bool HasNewSlot() const = 0;
    virtual DisplayItem GetFirstNewSlot() const = 0;
    virtual const DisplayItemConfig* GetConfig(DisplayItem type) const = 0; // none without an asset
    virtual int GetMainSlotOpenCount() const = 0;
    virtual int GetMainItemCompletedCount(Region region) const = 0;
    virtual int GetMainItemCompletedCount() const = 0;
    virtual bool IsAllGalleryFossilsCompleted(Region region) const = 0;
    virtual bool IsAllGalleryFossilsCompleted() const = 0; // nothing is left to find
    virtual int GetSlotOpenCount() const = 0;
    virtual int GetSlotOpenCount(Region region) const = 0;
    virtual SecuredDouble GetSlotPaid(DisplayItem type) const = 0;
    virtual void OpenFreeSlot(DisplayItem type) = 0;
    virtual bool PaySlot(DisplayItem type, SecuredDouble quantity) = 0;
    virtual const vector<bool>& GetDisplayData(DisplayItem type) const = 0;
    virtual void CollectPiece(DisplayItem type, int pieceIndex) = 0;
    virtual bool HasPiece(DisplayItem type, int pieceIndex) const = 0; // in the bag or on show
    virtual int GetPieceHoldNumber(DisplayItem type) const = 0;
    virtual int GetPiecePlacedNumber(DisplayItem type) const = 0;
    virtual void PlacePiece(DisplayItem type, DisplayItemSlot* slot) = 0;
    virtual bool IsCompleted(DisplayItem type) const = 0;
    virtual float PercentComplete(DisplayItem type) const = 0;
    virtual SecuredDouble SellRedundantPieceValue() const = 0;
    virtual void SellRedundantItem(float multi) = 0;
    virtual int GetIndex(DisplayItem type) const = 0;
    virtual vector<DisplayItem> GetAllRegionsItems(Region region) const = 0;
    virtual UI::PopupCollectionItemData GetInfo(DisplayItem type) const = 0;

    virtual int GetSelectingSkin(DisplayItem type) const = 0;
    virtual Engine::SceneObject* GetModelSkin(DisplayItem type) const = 0; // a template
    virtual Engine::SceneObject* GetModelSkin(DisplayItem type, int skinIndex) const = 0;
    virtual bool GetSkinCost(DisplayItem type, int index, Cost& cost) const = 0; // false: not for sale
    virtual void UsePose(DisplayItem type, int index) = 0;
    virtual bool HasPose(DisplayItem type, int index) const = 0;
    virtual bool UnlockPose(DisplayItem type, int index) = 0;
    virtual bool CanChangePose(DisplayItem type) const = 0;
    virtual DisplayItem ItemChangingPose() const = 0;
    virtual int PoseHas() const = 0;
    virtual void StartChangePose(DisplayItem type, DisplayItemSlot* slot) = 0;
    virtual void EndChangePose() = 0;
};
} // namespace Tovan::Kz

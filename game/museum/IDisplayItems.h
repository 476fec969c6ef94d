#pragma once
#include "engine/types/OrderedMap.h"
#include "game/core/Currency.h"
#include "game/digging/SiteTypes.h"
#include "game/museum/MuseumActions.h"

namespace Engine {
struct Sprite;
} // namespace Engine
namespace Tovan::Kz {
namespace UI {
struct PopupCollectionItemData;
}

// A size in tiles, written as [x, y, z].
using PieceSize = Tile;

// What designers say of one exhibit. Its first model defines the pieces.
class DisplayItemConfig : public Engine::Asset {
public:
    DisplayItem Type() const { return _type; }
    const string& DisplayName() const { return displayName; }
    const string& CollectionName() const { return collectionName; }
    Region GalleryBelong() const { return _galleryBelong; }
    bool IsMainFossil() const { return _isMainFossil; }
    Ref<Engine::Sprite> Image() const { return image; }
    Ref<Engine::Sprite> CollectionImage() const { return collectionImage; }
    Ref<Engine::Sprite> ProgressImage() const { return progressImage; }
    int64_t OpenSlotCost() const { return _openSlotCost; } // 0: free
    int64_t CompleteReward() const { return completeReward; }
    int PieceDisplayValue() const { return _pieceDisplayValue; }
    int CompleteDisplayValue() const { return _completeDisplayValue; }
    int64_t PiecePrice() const { return _piecePrice; }
    const vector<Ref<Engine::SceneObject>>& Models() const { return _models; } // one for each pose
    const vector<string>& Pieces() const { return pieces; }                    // parts of the first model
    DisplayItemCategory Category() const { return _category; }
    const string& Info() const { return info; }
    const string& Time() const { return time; }
    const string& Height() const { return height; }
    const string& Age() const { return age; }
    const string& Clade() const { return clade; }

    int PieceCount() const { return int(pieces.size()); }
    PieceSize GetPieceSize(int index) const;
    vector<string> GetListTourDesc() const; // what a guide says
    static void Describe(Engine::TypeBuilder<DisplayItemConfig>& type);

private:
    DisplayItem _type = DisplayItem::NONE;
    string displayName, collectionName, otherName;
    Region _galleryBelong = Region::None;
    bool _isMainFossil = false;
    Ref<Engine::Sprite> image, collectionImage, progressImage;
    int64_t _openSlotCost = 0, completeReward = 0;
    int _pieceDisplayValue = 0, _completeDisplayValue = 0;
    vector<Ref<Engine::SceneObject>> _models;
    vector<string> pieces;
    vector<PieceSize> _piecesSize;
    int64_t _piecePrice = 0;
    DisplayItemCategory _category = DisplayItemCategory::OTHER;
    string info, time, height;
    bool height2length = false; // the height is a length
    string weight, age, clade;
    vector<string> tourDescs;
};

// One pose of an exhibit.
struct SkinId {
    DisplayItem Type = DisplayItem::NONE;
    SecuredInt Index;
    bool operator==(const SkinId& other) const { return Type == other.Type && Index == other.Index; }
};
// The poses that exhibits can be shown in, and their prices. Pose 0 belongs to everybody.
class SkinConfig : public Engine::Asset {
public:
    struct ItemCostPair {
        SecuredInt index;
        Kz::Cost cost;
        static void Describe(Engine::TypeBuilder<ItemCostPair>& type);
    };
    struct SkinCostItem {
        DisplayItem _type = DisplayItem::NONE;
        vector<ItemCostPair> _costs;
        static void Describe(Engine::TypeBuilder<SkinCostItem>& type);
    };
    bool CanChangeSkin(DisplayItem type) const;
    using Costs = Engine::OrderedMap<SkinId, Kz::Cost>;
    Costs GetSkinCosts() const; // a pose that isn't there is not for sale
    static void Describe(Engine::TypeBuilder<SkinConfig>& type);

private:
    vector<SkinCostItem> _skins;
};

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
    virtual int GetSlotOpenCount() const = 0;
    virtual int GetSlotOpenCount(Region region) const = 0;
    virtual SecuredDouble GetSlotPaid(DisplayItem type) const = 0;
    virtual void OpenFreeSlot(DisplayItem type) = 0;
    virtual bool PaySlot(DisplayItem type, SecuredDouble quantity) = 0;
    virtual const vector<bool>& GetDisplayData(DisplayItem type) const = 0;
    virtual void CollectPiece(DisplayItem type, int pieceIndex) = 0;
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

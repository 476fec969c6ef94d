#pragma once
#include "game/core/SavableManager.h"
#include "game/museum/IDisplayItems.h"

namespace Tovan::Kz {
// The museum before its first find: all exhibits are known, none is there.
class DisplayItems : public SavableManager, public IDisplayItems {
public:
    string Key() const override { return "DisplayItems"; }
    void Init(IApp& app) override;
    void LoadPersistentData(PersistentData&) override {}
    void SavePersistentData(PersistentData&) override {}

    int64_t GetDisplayValue(Region) const override { return 0; }
    const PerItem<vector<SecuredInt>>& PiecesHold() const override { return _piecesHold; }
    const PerItem<vector<SecuredInt>>& Skins() const override { return _skins; }
    const PerItem<SecuredInt>& SkinSelecting() const override { return _skinSelecting; }
    int PiecesHoldNumber() const override { return 0; }
    void WatchNewItem(DisplayItem) override {}
    bool IsItemNew(DisplayItem) const override { return false; }
    int PieceNumberInRegion(Region) const override { return 0; }
    bool HasSlotOpenned(DisplayItem) const override { return false; }
    bool HasNewSlot() const override { return false; }
    DisplayItem GetFirstNewSlot() const override { return DisplayItem::TRICERATOPS; }
    const DisplayItemConfig* GetConfig(DisplayItem type) const override;
    int GetMainSlotOpenCount() const override { return 0; }
    int GetMainItemCompletedCount(Region) const override { return 0; }
    int GetMainItemCompletedCount() const override { return 0; }
    bool IsAllGalleryFossilsCompleted(Region) const override { return false; }
    int GetSlotOpenCount() const override { return 0; }
    int GetSlotOpenCount(Region) const override { return 0; }
    SecuredDouble GetSlotPaid(DisplayItem) const override { return 0; }
    void OpenFreeSlot(DisplayItem) override {}
    bool PaySlot(DisplayItem, SecuredDouble) override { return false; }
    const vector<bool>& GetDisplayData(DisplayItem) const override { return nothingDisplayed; }
    void CollectPiece(DisplayItem, int) override {}
    int GetPieceHoldNumber(DisplayItem) const override { return 0; }
    int GetPiecePlacedNumber(DisplayItem) const override { return 0; }
    void PlacePiece(DisplayItem, DisplayItemSlot*) override {}
    bool IsCompleted(DisplayItem) const override { return false; }
    float PercentComplete(DisplayItem) const override { return 0; }
    SecuredDouble SellRedundantPieceValue() const override { return 0; }
    void SellRedundantItem(float) override {}
    int GetIndex(DisplayItem) const override { return 0; }
    vector<DisplayItem> GetAllRegionsItems(Region region) const override;
    UI::PopupCollectionItemData GetInfo(DisplayItem type) const override;

    int GetSelectingSkin(DisplayItem) const override { return 0; }
    Engine::SceneObject* GetModelSkin(DisplayItem type) const override { return GetModelSkin(type, 0); }
    Engine::SceneObject* GetModelSkin(DisplayItem type, int skinIndex) const override;
    bool GetSkinCost(DisplayItem type, int index, Cost& cost) const override;
    void UsePose(DisplayItem, int) override {}
    bool HasPose(DisplayItem, int index) const override { return index == 0; }
    bool UnlockPose(DisplayItem, int) override { return false; }
    bool CanChangePose(DisplayItem) const override { return false; }
    DisplayItem ItemChangingPose() const override { return DisplayItem::NONE; }
    int PoseHas() const override { return 0; }
    void StartChangePose(DisplayItem, DisplayItemSlot*) override {}
    void EndChangePose() override {}
    static void Describe(Engine::TypeBuilder<DisplayItems>& type);

private:
    Ref<SkinConfig> _skinConfig;
    Ref<Engine::SceneObject> exhibit; // the template that shows any of them
    vector<Ref<DisplayItemConfig>> _configs;
    PerItem<vector<SecuredInt>> _piecesHold, _skins;
    PerItem<SecuredInt> _skinSelecting;
    vector<bool> nothingDisplayed;
};
} // namespace Tovan::Kz

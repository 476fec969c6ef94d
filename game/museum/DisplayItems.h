#pragma once
#include "game/core/SavableManager.h"
#include "game/museum/IDisplayItems.h"

namespace Tovan::Kz {
class DisplayItemModel;
struct ICurrencyService;
struct IStoryManager;

class DisplayItems : public SavableManager, public IDisplayItems {
public:
    string Key() const override { return "DisplayItems"; }
    void Init(IApp& app) override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    int64_t GetDisplayValue(Region region) const override;
    const PerItem<vector<SecuredInt>>& PiecesHold() const override { return _piecesHold; }
    const PerItem<vector<SecuredInt>>& Skins() const override { return _skins; }
    const PerItem<SecuredInt>& SkinSelecting() const override { return _skinSelecting; }
    int PiecesHoldNumber() const override;
    void WatchNewItem(DisplayItem type) override { _newSlots.at(type) = Seen; }
    bool IsItemNew(DisplayItem type) const override { return _newSlots.at(type) == Unseen; }
    int PieceNumberInRegion(Region region) const override;
    bool HasSlotOpenned(DisplayItem type) const override { return _opennedSlots.value(type, false); }
    bool HasNewSlot() const override;
    DisplayItem GetFirstNewSlot() const override;
    const DisplayItemConfig* GetConfig(DisplayItem type) const override;
    int GetMainSlotOpenCount() const override;
    int GetMainItemCompletedCount(Region region) const override;
    int GetMainItemCompletedCount() const override;
    bool IsAllGalleryFossilsCompleted(Region region) const override;
    int GetSlotOpenCount() const override;
    int GetSlotOpenCount(Region region) const override;
    SecuredDouble GetSlotPaid(DisplayItem type) const override { return _paidSlots.at(type); }
    void OpenFreeSlot(DisplayItem type) override { _opennedSlots[type] = true; }
    bool PaySlot(DisplayItem type, SecuredDouble quantity) override;
    const vector<bool>& GetDisplayData(DisplayItem type) const override { return _piecesDisplayed.at(type); }
    void CollectPiece(DisplayItem type, int pieceIndex) override;
    int GetPieceHoldNumber(DisplayItem type) const override;
    int GetPiecePlacedNumber(DisplayItem type) const override;
    void PlacePiece(DisplayItem type, DisplayItemSlot* slot) override;
    bool IsCompleted(DisplayItem type) const override;
    float PercentComplete(DisplayItem type) const override;
    SecuredDouble SellRedundantPieceValue() const override;
    void SellRedundantItem(float multi) override;
    int GetIndex(DisplayItem type) const override { return _indexNumber.at(type); }
    vector<DisplayItem> GetAllRegionsItems(Region region) const override;
    UI::PopupCollectionItemData GetInfo(DisplayItem type) const override;

    int GetSelectingSkin(DisplayItem type) const override { return _skinSelecting.at(type); }
    Engine::SceneObject* GetModelSkin(DisplayItem type) const override;
    Engine::SceneObject* GetModelSkin(DisplayItem type, int skinIndex) const override;
    bool GetSkinCost(DisplayItem type, int index, Cost& cost) const override;
    void UsePose(DisplayItem type, int index) override;
    bool HasPose(DisplayItem type, int index) const override;
    bool UnlockPose(DisplayItem type, int index) override;
    bool CanChangePose(DisplayItem type) const override { return _skinConfig->CanChangeSkin(type); }
    DisplayItem ItemChangingPose() const override { return itemChangingPose; }
    int PoseHas() const override;
    void StartChangePose(DisplayItem type, DisplayItemSlot* slot) override;
    void EndChangePose() override;
    static void Describe(Engine::TypeBuilder<DisplayItems>& type);

private:
    enum NewState { Nothing, Unseen, Seen }; // of a completion
    void LoadConfigs();
    void FillDefaults();
    template <class Test> int CountItems(Test test) const;
    void OpenSlot(DisplayItem type);
    vector<int> TakeNewPieces(DisplayItem type); // from those that are held to those on display
    void Complete(DisplayItem type);
    int64_t GetDisplayValue(const DisplayItemConfig& config) const;
    vector<int> SurplusOf(DisplayItem type, const vector<SecuredInt>& held) const; // copies nobody needs, by piece
    double PriceOf(DisplayItem type, const vector<int>& surplus) const;

    Ref<SkinConfig> _skinConfig;
    Ref<DisplayItemModel> exhibit;                                   // the template that shows any of them
    mutable PerItem<std::map<int, Ref<Engine::SceneObject>>> models; // made from it, by pose
    PerItem<Ref<DisplayItemConfig>> _configs;
    SkinConfig::Costs _skinCosts;

    PerItem<vector<bool>> _piecesDisplayed;
    PerItem<vector<SecuredInt>> _piecesHold, _skins; // copies of each piece; poses that were bought
    PerItem<SecuredInt> _skinSelecting;
    PerItem<bool> _opennedSlots;
    PerItem<int> _newSlots;
    PerItem<SecuredDouble> _paidSlots;
    PerItem<int> _indexNumber;
    DisplayItem itemChangingPose = DisplayItem::NONE;

    ICurrencyService* _currencyService = nullptr;
    IActionService* _actionService = nullptr;
    IStoryManager* _storyManager = nullptr;
};
} // namespace Tovan::Kz

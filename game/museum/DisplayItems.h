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
    const PerItem<vector<SecuredInt>>& PiecesHold() const override { return piecesHold; }
    const PerItem<vector<SecuredInt>>& Skins() const override { return skins; }
    const PerItem<SecuredInt>& SkinSelecting() const override { return skinSelecting; }
    int PiecesHoldNumber() const override;
    void WatchNewItem(DisplayItem type) override;
    bool IsItemNew(DisplayItem type) const override { return newSlots.at(type) == Unseen; }
    int PieceNumberInRegion(Region region) const override;
    bool HasSlotOpenned(DisplayItem type) const override { return opennedSlots.value(type, false); }
    bool HasNewSlot() const override;
    DisplayItem GetFirstNewSlot() const override;
    const DisplayItemConfig* GetConfig(DisplayItem type) const override;
    int GetMainSlotOpenCount() const override;
    int GetMainItemCompletedCount(Region region) const override;
    int GetMainItemCompletedCount() const override;
    bool IsAllGalleryFossilsCompleted(Region region) const override;
    bool IsAllGalleryFossilsCompleted() const override;
    int GetSlotOpenCount() const override;
    int GetSlotOpenCount(Region region) const override;
    SecuredDouble GetSlotPaid(DisplayItem type) const override { return paidSlots.at(type); }
    void OpenFreeSlot(DisplayItem type) override { opennedSlots[type] = true; }
    bool PaySlot(DisplayItem type, SecuredDouble quantity) override;
    const vector<bool>& GetDisplayData(DisplayItem type) const override { return piecesDisplayed.at(type); }
    void CollectPiece(DisplayItem type, int pieceIndex) override;
    bool HasPiece(DisplayItem type, int pieceIndex) const override;
    int GetPieceHoldNumber(DisplayItem type) const override;
    int GetPiecePlacedNumber(DisplayItem type) const override;
    void PlacePiece(DisplayItem type, DisplayItemSlot* slot) override;
    bool IsCompleted(DisplayItem type) const override;
    float PercentComplete(DisplayItem type) const override;
    SecuredDouble SellRedundantPieceValue() const override;
    void SellRedundantItem(float multi) override;
    int GetIndex(DisplayItem type) const override { return indexNumber.at(type); }
    vector<DisplayItem> GetAllRegionsItems(Region region) const override;
    UI::PopupCollectionItemData GetInfo(DisplayItem type) const override;

    int GetSelectingSkin(DisplayItem type) const override { return skinSelecting.at(type); }
    Engine::SceneObject* GetModelSkin(DisplayItem type) const override;
    Engine::SceneObject* GetModelSkin(DisplayItem type, int skinIndex) const override;
    bool GetSkinCost(DisplayItem type, int index, Cost& cost) const override;
    void UsePose(DisplayItem type, int index) override;
    bool HasPose(DisplayItem type, int index) const override;
    bool UnlockPose(DisplayItem type, int index) override;
    bool CanChangePose(DisplayItem type) const override { return skinConfig->CanChangeSkin(type); }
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

    Ref<SkinConfig> skinConfig;
    Ref<DisplayItemModel> exhibit;                                   // the template that shows any of them
    mutable PerItem<std::map<int, Ref<Engine::SceneObject>>> models; // made from it, by pose
    PerItem<Ref<DisplayItemConfig>> configs;
    SkinConfig::Costs skinCosts;

    PerItem<vector<bool>> piecesDisplayed;
    PerItem<vector<SecuredInt>> piecesHold, skins; // copies of each piece; poses that were bought
    PerItem<SecuredInt> skinSelecting;
    PerItem<bool> opennedSlots;
    PerItem<int> newSlots;
    PerItem<SecuredDouble> paidSlots;
    PerItem<int> indexNumber;
    DisplayItem itemChangingPose = DisplayItem::NONE;

    ICurrencyService* currencyService = nullptr;
    IActionService* actionService = nullptr;
    IStoryManager* storyManager = nullptr;
};
} // namespace Tovan::Kz

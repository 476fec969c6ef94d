#pragma once
#include "engine/types/OrderedMap.h"
#include "game/core/SavableManager.h"
#include "game/museum/IGalleryManager.h"

namespace Tovan::Kz {
struct CycleAdsCompleteAction;
struct ICurrencyService;
struct IRegionManager;
struct ISceneService;
struct IStoryManager;
struct IUpgradableAttributes;

// The gold on tables and floors is saved. Of visitors each launch begins with a wave in front of every museum.
class GalleryManager : public SavableManager, public IGalleryManager {
public:
    string Key() const override { return "GalleryManager"; }
    void Init(IApp& app) override;
    void Cleanup() override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;
    void Save() override { SavableManager::Save(); }
    SecuredDouble GoldOnTable() const override;
    const GalleryConfig* Config() const override { return config.Get(); }
    void Sell1Ticket(Engine::Transform* visitor) override;
    SecuredDouble CollectSellTicketGold() override;
    int GetSyncVisitorThenClear() override;
    void AddSyncVisitor(Region region, int number) override;
    bool TakeInvitedVisitor() override;
    void KeepMoney(Region region, vector<FloorMoney> money) override;
    vector<FloorMoney> TakeKeptMoney(Region region) override { return std::exchange(keptMoney[region], {}); }
    void BackToGallery() override;
    static void Describe(Engine::TypeBuilder<GalleryManager>& type);

private:
    void OnNewSecond();
    void OnPlacePiece() { isLoopVisitor = true; }
    void OnAdsComplete(const CycleAdsCompleteAction& action);
    bool IsWaveDue(Region region);
    void ReceiveWave(Region region);
    void EarnTicket(Region region, SecuredDouble price);
    void AskForRating();

    Ref<GalleryConfig> config;
    Engine::OrderedMap<Region, SecuredDouble> GoldOnTables;
    Engine::OrderedMap<Region, int> invitedVisitors;          // by a video; they are on the bus, or wait for room
    Engine::OrderedMap<Region, vector<FloorMoney>> keptMoney; // on the floors of museums that nobody looks at
    Engine::OrderedMap<Region, int> syncVisitor;              // they come in when the player looks at their museum
    Engine::OrderedMap<Region, int> timeCountCallVisitor;
    bool isLoopVisitor = false; // waves come, from the first exhibit on

    IActionService* actionService = nullptr;
    ICurrencyService* currencyService = nullptr;
    ISceneService* sceneService = nullptr;
    IUpgradableAttributes* upgrades = nullptr;
    IStoryManager* storyManager = nullptr;
    IRegionManager* regionManager = nullptr;
};
} // namespace Tovan::Kz

#pragma once
#include "foundation/SharedSwitch.h"
#include "game/core/SavableManager.h"
#include "game/digging/IRegionManager.h"

namespace Tovan::Kz {
struct ICurrencyService;
struct IDisplayItems;
struct PlacePieceAnimDoneAction;

class RegionManager : public SavableManager, public IRegionManager {
public:
    string Key() const override { return "RegionManager"; }
    void Init(IApp& app) override;
    void StartUp() override;
    void Cleanup() override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    const vector<Region>& OpenedRegions() const override { return openedRegions; }
    const vector<Region>& AvaiableRegions() const override { return avaiableRegions; }
    Region CurrentRegion() const override { return currentRegion; }
    Currency GoldType() const override { return goldType; }
    int SiteIndexToLoad() const override { return siteIndexToLoad; }
    DSIdentifier CurrentDS() override;
    int DSOpenned() const override { return int(unlockedDiggingSites.size()); }
    int DSOpennedAnalytics() const override;
    const Engine::OrderedMap<DSIdentifier, SecuredDouble>& DSPaids() const override { return paids; }
    bool NewRegionUnlock() const override { return newRegionUnlock; }
    RegionConfig* GetRegionConfig(Region type) const override;
    void GoToRegion(Region type) override;
    bool IsRegionOpened(Region region) const override;
    void GoToDiggingSite(int siteIndex) override;
    const RegionSite* GetDiggingSitePrefab(Region type, int index) const override;
    bool IsDiggingSiteUnlocked(DSIdentifier site) const override;
    void UnlockDiggingSite(DSIdentifier site) override;
    SitePieces& GetSiteListItem(DSIdentifier site) override;
    void CompletedSite() override;
    SecuredDouble GetDSPaid(Region region, int index) const override;
    bool IsDiggingSitePaid(DSIdentifier site) const override;
    const DiggingSiteConfig* GetSiteConfig(Region type, int index) const override;
    SecuredDouble GetSitePrice(Region type, int index) const override;
    void PaySite(Region type, int index) override;
    void ShowNewDiggingSite(Region region, int index) override;
    IDiggingSite* GetDS() override;
    void ResetRegionData(Region region) override;
    bool OpenNewRegion(Region region) override;
    vector<Region> GetRegions(Currency goldTypeUse) const override;
    void Add1Key() override;
    bool Use1Key() override;
    bool HasKey() const override { return keys.value(currentRegion, 0) > 0; }
    void CheckOpenRegion(bool whenInit) override;
    void SetNewRegionUnlock(bool value) override;
    bool IsUnlockedAllDS(Region region) const override;

    static void Describe(Engine::TypeBuilder<RegionManager>& type);

private:
    IDiggingSite* GetDS(Region region);
    void KeepWayOpen(Region region);
    void GiveMissingFinds();
    int UnlockedNumber(Region region) const; // of its sites
    void SetCurrentRegion(Region region);
    void RegionAvailable(const RegionConfig& config);
    void OnPiecePlaced() { CheckOpenRegion(false); }
    void OnPieceDone(const PlacePieceAnimDoneAction& action);
    void ShowMuseumList();
    void Celebrate(Region region);
    void AskForRating();
    void ShowKeys();
    void KeysChanged();

    vector<Ref<RegionConfig>> configs;
    vector<Region> openedRegions, avaiableRegions;
    vector<Region> celebrated; // those that were complete
    vector<DSIdentifier> unlockedDiggingSites;
    Engine::OrderedMap<DSIdentifier, SecuredDouble> paids; // of sites that are shown and not unlocked yet
    Engine::OrderedMap<Region, int> currentDSs, keys;
    Engine::OrderedMap<Region, Engine::OrderedMap<DSIdentifier, SitePieces>> piecesInDiggingSites;
    Region currentRegion = Region::None;
    Region completeMuseum = Region::None; // whose last exhibit has just landed
    Currency goldType = Currency::GOLD;
    int siteIndexToLoad = 0;
    Hold standsStill; // the player, until the list of museums opens
    bool newRegionUnlock = false, waitToShowPopup = false;
    std::map<Region, std::unique_ptr<IDiggingSite>> dsDics; // made at the first question, for the whole run

    IDisplayItems* displayItems = nullptr;
    IActionService* actions = nullptr;
    ICurrencyService* currencies = nullptr;
};
} // namespace Tovan::Kz

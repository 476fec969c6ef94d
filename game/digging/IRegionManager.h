#pragma once
#include "app/ActionService.h"
#include "engine/types/OrderedMap.h"
#include "game/digging/RegionConfig.h"

namespace Tovan::Kz {
struct NewRegionUnlockAction : IAction {
    Kz::Region Region = Region::None;
};
struct OpenNewRegionAction : IAction {
    Kz::Region Region = Region::None;
};
struct RegionCompleteAction : IAction {
    Kz::Region Region = Region::None;
};
struct PayDiggingSiteAction : IAction {
    Kz::Region Region = Region::None;
    int Index = 0;
    SecuredDouble Paid; // in all
    bool Completed = false;
};
struct UnlockDSAction : IAction {};
struct UnlockDSAnimateAction : IAction {}; // the gate has swung open

// The player's road through the regions and their digging sites.
struct IRegionManager : virtual IManager {
    using SitePieces = vector<Piece>;
    virtual const vector<Region>& OpenedRegions() const = 0;
    virtual const vector<Region>& AvaiableRegions() const = 0;
    virtual Region CurrentRegion() const = 0;
    virtual Currency GoldType() const = 0;
    virtual int SiteIndexToLoad() const = 0;
    virtual DSIdentifier CurrentDS() = 0; // index -1: none in progress
    virtual int DSOpenned() const = 0;
    virtual int DSOpennedAnalytics() const = 0;
    virtual const Engine::OrderedMap<DSIdentifier, SecuredDouble>& DSPaids() const = 0;
    virtual bool NewRegionUnlock() const = 0;
    virtual RegionConfig* GetRegionConfig(Region type) const = 0; // none without an asset
    virtual void GoToRegion(Region type) = 0;
    virtual bool IsRegionOpened(Region region) const = 0;
    virtual void GoToDiggingSite(int siteIndex) = 0;
    virtual const RegionSite* GetDiggingSitePrefab(Region type, int index) const = 0;
    virtual bool IsDiggingSiteUnlocked(DSIdentifier site) const = 0;
    virtual void UnlockDiggingSite(DSIdentifier site) = 0;
    virtual SitePieces& GetSiteListItem(DSIdentifier site) = 0;
    virtual void CompletedSite() = 0;
    virtual SecuredDouble GetDSPaid(Region region, int index) const = 0;
    virtual bool IsDiggingSitePaid(DSIdentifier site) const = 0;
    virtual const DiggingSiteConfig* GetSiteConfig(Region type, int index) const = 0;
    virtual SecuredDouble GetSitePrice(Region type, int index) const = 0;
    virtual void PaySite(Region type, int index) = 0; // one step of a twentieth
    virtual void ShowNewDiggingSite(Region region, int index) = 0;
    virtual IDiggingSite* GetDS() = 0; // of the current region
    virtual void ResetRegionData(Region region) = 0;
    virtual bool OpenNewRegion(Region region) = 0;
    virtual vector<Region> GetRegions(Currency goldTypeUse) const = 0;
    virtual void Add1Key() = 0;
    virtual bool Use1Key() = 0;
    virtual bool HasKey() const = 0;
    virtual void CheckOpenRegion(bool whenInit) = 0;
    virtual void SetNewRegionUnlock(bool value) = 0;
    virtual bool IsUnlockedAllDS(Region region) const = 0;
};
} // namespace Tovan::Kz

#pragma once
#include "game/core/Region.h"
#include "game/core/SavableManager.h"
#include "game/dormant/IMinigameManager.h"
#include "game/museum/DisplayItem.h"

namespace Tovan::Kz {
struct PlacePieceAction;

// Runs the seasons of the mini-game on the device's own clock. The app doesn't start it yet: its region has no content.
class MinigameManager : public SavableManager, public IMinigameManager {
public:
    string Key() const override { return "MinigameManager"; }
    void Init(IApp& app) override;
    void Cleanup() override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    const MinigameConfig* Config() const override { return config.Get(); }
    int Season() const override { return season; }
    bool IsInPlayTime() const override { return isInPlayTime; }
    int64_t TimeEndSeason() const override;
    int64_t TimeNextSeason() const override;
    const vector<DisplayItem>& ItemInMilestone() const override { return itemInMilestone; }
    int MilestoneDone() const override { return milestoneDone; }
    int MilestoneNumber() const override { return int(itemInMilestone.size()); }
    DisplayItem ItemInProgress() const { return itemInProgress; } // the last one placed there
    void ToMiniGame() override;
    void LeaveMiniGame() override;
    bool IsInMinigameTime(int64_t time, int& season) const;
    static void Describe(Engine::TypeBuilder<MinigameManager>& type);

private:
    void Listen(bool on);
    void OnPiecePlaced(const PlacePieceAction& placed);
    void FollowSeasons();
    void CloseSeason();
    void StartSeason();
    void CalculateLastSeasonReward();
    SeasonClock Clock() const { return {config->StartTime(), config->PlayTime(), config->RestTime()}; }

    Ref<MinigameConfig> config;
    int season = -1, milestoneDone = 0;
    bool isInPlayTime = true;
    vector<DisplayItem> itemInMilestone;
    DisplayItem itemInProgress = DisplayItem::NONE;
    Region lastRegion = Region::FirstDino; // the way back
};
} // namespace Tovan::Kz

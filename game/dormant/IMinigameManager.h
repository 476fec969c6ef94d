#pragma once
#include "game/dormant/MinigameConfig.h"
#include "game/museum/DisplayItem.h"

namespace Tovan::Kz {
// Seasons in which a region of their own is open. Each fossil that is completed there is a milestone.
struct IMinigameManager : virtual IManager {
    virtual const MinigameConfig* Config() const = 0;
    virtual int Season() const = 0;
    virtual bool IsInPlayTime() const = 0;
    virtual int64_t TimeEndSeason() const = 0;
    virtual int64_t TimeNextSeason() const = 0;
    virtual const vector<DisplayItem>& ItemInMilestone() const = 0;
    virtual int MilestoneDone() const = 0;
    virtual int MilestoneNumber() const = 0;
    virtual void ToMiniGame() = 0;
    virtual void LeaveMiniGame() = 0;
};
} // namespace Tovan::Kz

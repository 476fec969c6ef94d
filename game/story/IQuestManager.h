#pragma once
#include "app/ActionService.h"
#include "engine/types/OrderedMap.h"
#include "game/story/AchievementConfig.h"
#include "game/story/TutorialQuestsConfig.h"

namespace Tovan::Kz {
struct DoProgressTutorialQuestAction : IAction {
    const TutorialQuest* Quest = nullptr;
};
struct DoneTutorialQuestAction : IAction {
    const TutorialQuest* Quest = nullptr;
};
struct AchivementProgressAction : IAction {
    AchievementEnum Type = AchievementEnum::OPENED_SLOTS;
};

struct IQuestManager : virtual IManager {
    using Counts = Engine::OrderedMap<AchievementEnum, SecuredLong>;
    virtual const Kz::AchievementConfig* AchievementConfig() const = 0;
    virtual const TutorialQuestsConfig* TutorialConfig() const = 0;
    virtual const TutorialQuest* CurrentTutorialQuest() const = 0; // only this one counts; none: all are done
    virtual int64_t Progress() const = 0;                          // of that quest
    virtual const Counts& AchievementCounts() const = 0;
    virtual const Counts& AchievementReceives() const = 0;
    virtual void SaveProgress(bool instant) = 0;
    virtual void DoneAllTutorialQuest() = 0;
    virtual bool IsReachTutQuest(TutorialQuestEnum quest) const = 0;
    virtual void ReceiveAchievement(AchievementEnum type, const Milestone& milestone) = 0;
    virtual bool IsDoneTutQuest() const = 0;
};
} // namespace Tovan::Kz

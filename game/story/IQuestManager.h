#pragma once
#include "app/ActionService.h"
#include "engine/types/EnumNames.h"
#include "engine/types/OrderedMap.h"
#include "foundation/Secured.h"

namespace Tovan::Kz {
enum class TutorialQuestEnum {
    OPEN_SLOT = 0,
    DIG_TILE = 1,
    EMPLOY_WORKER_AT_LEVEL = 2,
    SELL_TICKET = 3,
    MINE_PIECE = 5,
    PLACE_PIECE = 6,
    OPEN_DIGGING_SITE = 7,
    COMPLETE_SITE = 8
};
constexpr auto& Names(TutorialQuestEnum) {
    return Engine::namesBetween<TutorialQuestEnum::OPEN_SLOT, TutorialQuestEnum::COMPLETE_SITE>;
}
// One of the small goals that follow each other. Only the active one counts.
struct TutorialQuest {
    string displayName;
    TutorialQuestEnum type = TutorialQuestEnum::OPEN_SLOT;
    int64_t goldReward = 0, diamondReward = 0, milestone = 0;
    SecuredLong Progress;
    static void Describe(Engine::TypeBuilder<TutorialQuest>& type);
};
class TutorialQuestsConfig : public Engine::Asset {
public:
    int GetIndex(TutorialQuestEnum type) const;     // of the first of its kind; -1: there is none
    int GetIndex(const TutorialQuest* quest) const; // an unknown one, or none: the number of quests
    const TutorialQuest* At(int index) const;       // none outside the list
    const TutorialQuest* GetNextQuest(const TutorialQuest* quest) const { return At(GetIndex(quest) + 1); }
    const TutorialQuest* GetLastTutorialQuest() const { return At(int(quests.size()) - 1); }
    static void Describe(Engine::TypeBuilder<TutorialQuestsConfig>& type);

private:
    vector<TutorialQuest> quests;
};

enum class AchievementEnum {
    OPENED_SLOTS = 0,
    SELL_TICKETS = 1,
    DIG_TILES = 2,
    OPEN_DS = 3,
    COMPLETED_DS = 4,
    COMPLETED_ITEMS = 5,
    SPENT_MONEY = 6,
    UPGRADE_WORKER_NUMBER = 7,
    UPGRADE_TICKET_PRICE = 8,
    UPGRADE_VISITOR = 9,
    UPGRADE_POWER = 10,
    COLLECT_TIPS_GOLD = 11
};
constexpr auto& Names(AchievementEnum) {
    return Engine::namesBetween<AchievementEnum::OPENED_SLOTS, AchievementEnum::COLLECT_TIPS_GOLD>;
}
struct Milestone {
    int64_t milestone = 0, gold = 0, diamond = 0;
    static void Describe(Engine::TypeBuilder<Milestone>& type);
};
struct Achievement {
    string displayedName; // "{}" stands for the milestone
    AchievementEnum type = AchievementEnum::OPENED_SLOTS;
    vector<Milestone> milestones; // rising
    static void Describe(Engine::TypeBuilder<Achievement>& type);
};
class AchievementConfig : public Engine::Asset {
public:
    const Achievement* GetConfig(AchievementEnum type) const;
    const Milestone* GetNextMilestone(AchievementEnum type, int64_t count) const;
    const Milestone* GetReceivableMilestone(AchievementEnum type, int64_t received, int64_t count) const;
    static void Describe(Engine::TypeBuilder<AchievementConfig>& type);

private:
    vector<Achievement> achievements;
};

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
    virtual const TutorialQuest* CurrentTutorialQuest() const = 0; // none: all are done
    virtual const Counts& AchievementCounts() const = 0;
    virtual const Counts& AchievementReceives() const = 0;
    virtual void SaveProgress(bool instant) = 0;
    virtual void DoneAllTutorialQuest() = 0;
    virtual bool IsReachTutQuest(TutorialQuestEnum quest) const = 0;
    virtual void ReceiveAchievement(AchievementEnum type, const Milestone& milestone) = 0;
    virtual bool IsDoneTutQuest() const = 0;
};
} // namespace Tovan::Kz

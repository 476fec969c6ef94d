#pragma once
#include "app/KzMono.h"
#include "engine/types/EnumNames.h"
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
// One of the small goals that follow each other.
struct TutorialQuest {
    string displayName;
    TutorialQuestEnum type = TutorialQuestEnum::OPEN_SLOT;
    int64_t goldReward = 0, diamondReward = 0, milestone = 0;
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
} // namespace Tovan::Kz

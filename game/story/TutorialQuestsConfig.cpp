#include "game/story/TutorialQuestsConfig.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
int TutorialQuestsConfig::GetIndex(TutorialQuestEnum type) const {
    for (std::size_t i = 0; i < quests.size(); ++i)
        if (quests[i].type == type) return int(i);
    return -1;
}
int TutorialQuestsConfig::GetIndex(const TutorialQuest* quest) const {
    int i = 0;
    while (i < int(quests.size()) && &quests[std::size_t(i)] != quest) ++i;
    return i;
}
const TutorialQuest* TutorialQuestsConfig::At(int index) const {
    return index >= 0 && index < int(quests.size()) ? &quests[std::size_t(index)] : nullptr;
}
void TutorialQuest::Describe(TypeBuilder<TutorialQuest>& type) {
    type.Field("displayName", &TutorialQuest::displayName)
        .Field("type", &TutorialQuest::type)
        .Field("goldReward", &TutorialQuest::goldReward)
        .Field("diamondReward", &TutorialQuest::diamondReward)
        .Field("milestone", &TutorialQuest::milestone);
}
void TutorialQuestsConfig::Describe(TypeBuilder<TutorialQuestsConfig>& type) {
    type.Base<Asset>().Field("quests", &TutorialQuestsConfig::quests);
}
REGISTER_TYPE(TutorialQuestsConfig);
} // namespace Tovan::Kz

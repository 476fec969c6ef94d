#include "game/story/AchievementConfig.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
const Achievement* AchievementConfig::GetConfig(AchievementEnum type) const {
    for (const Achievement& achievement : achievements)
        if (achievement.type == type) return &achievement;
    return nullptr;
}
const Milestone* AchievementConfig::GetNextMilestone(AchievementEnum type, int64_t count) const {
    if (const Achievement* achievement = GetConfig(type))
        for (const Milestone& milestone : achievement->milestones)
            if (milestone.milestone > count) return &milestone;
    return nullptr;
}
const Milestone* AchievementConfig::GetReceivableMilestone(AchievementEnum type, int64_t received,
                                                           int64_t count) const {
    const Milestone* next = GetNextMilestone(type, received);
    return next && count >= next->milestone ? next : nullptr;
}
void Milestone::Describe(TypeBuilder<Milestone>& type) {
    type.Field("milestone", &Milestone::milestone)
        .Field("gold", &Milestone::gold)
        .Field("diamond", &Milestone::diamond);
}
void Achievement::Describe(TypeBuilder<Achievement>& type) {
    type.Field("displayedName", &Achievement::displayedName)
        .Field("type", &Achievement::type)
        .Field("milestones", &Achievement::milestones);
}
void AchievementConfig::Describe(TypeBuilder<AchievementConfig>& type) {
    type.Base<Asset>().Field("achievements", &AchievementConfig::achievements);
}
REGISTER_TYPE(AchievementConfig);
} // namespace Tovan::Kz

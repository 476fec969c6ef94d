#include "economy/Prestige.h"

#include "app/T.h"
#include "economy/World.h"
#include "engine/drawing/Pictures.h"

namespace Tovan::Core {
string PrestigeBoost::Prestige::title() const {
    return T::_(_title);
}
string PrestigeBoost::Prestige::desc() const {
    return T::_(_desc);
}
const PrestigeBoost::Prestige* PrestigeBoost::Get(int index) const {
    return index < 0 || index > MaxIndex() ? nullptr : &prestiges[std::size_t(index)];
}
SecuredDouble PrestigeBoost::GetSelfMultiplier(const Prestige& rung) const {
    bool hasOneBefore = &rung > prestiges.data() && &rung <= prestiges.data() + MaxIndex();
    return rung.multiplier / (hasOneBefore ? double((&rung - 1)->multiplier) : 1);
}
void PrestigeBoost::Prestige::Describe(TypeBuilder<Prestige>& type) {
    type.Field("cost", &Prestige::cost)
        .Field("reputationCost", &Prestige::reputationCost)
        .Field("multiplier", &Prestige::multiplier)
        .Field("icon", &Prestige::icon)
        .Field("title", &Prestige::_title)
        .Field("desc", &Prestige::_desc);
}

void PrestigeRewarded::Wakeup(Core::World& world) {
    World = &world;
    ResetRewardeds();
}
void PrestigeRewarded::ResetRewardeds() {
    Rewardeds.clear();
    for (int i = 0; i <= World->PrestigeBoost().MaxIndex(); ++i) Rewardeds.emplace_back(i);
}
PrestigeRewarded::Rewarded* PrestigeRewarded::GetRewarded(int prestigeIndex) {
    for (Rewarded& rewarded : Rewardeds)
        if (rewarded.prestigeIndex == prestigeIndex) return &rewarded;
    return nullptr;
}
vector<PrestigeRewarded::Rewarded*> PrestigeRewarded::All() {
    vector<Rewarded*> all;
    for (Rewarded& rewarded : Rewardeds) all.push_back(&rewarded);
    return all;
}
void PrestigeRewarded::SavePersistentData(PersistentData& data) {
    PersistentDataHelper::SaveList(data, "Rewardeds", All());
}
void PrestigeRewarded::LoadPersistentData(PersistentData& data) {
    PersistentDataHelper::LoadList(data, "Rewardeds", All());
}
} // namespace Tovan::Core

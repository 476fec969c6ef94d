#include "economy/MicroBoosts.h"

#include "engine/types/Format.h"

namespace Tovan::Core {
void MicroBoost::Setup() {
    Activated = false;
    Parameter->name = Engine::Format("{0} x{1}", type, multiplier);
    Parameter->SetValue(multiplier);
}
void MicroBoost::Describe(TypeBuilder<MicroBoost>& type) {
    type.Field("level", &MicroBoost::level)
        .Field("type", &MicroBoost::type)
        .Field("multiplier", &MicroBoost::multiplier)
        .Field("evolved", &MicroBoost::evolved);
}

void MicroBoosts::Setup() {
    Total->RemoveAll();
    EvolvedIndex = 0;
    CurrentLevel = -1;
    sorted.clear();
    for (MicroBoost& boost : boosts) sorted.push_back(&boost);
    std::stable_sort(sorted.begin(), sorted.end(), [](auto* a, auto* b) { return a->level < b->level; });
    for (int generations = 0; MicroBoost * boost : sorted) {
        boost->Setup();
        boost->EvolvedIndex = generations += boost->evolved;
    }
}
void MicroBoosts::UpdateLevel(int level, bool silent) {
    int before = std::exchange(CurrentLevel, level);
    for (MicroBoost* boost : sorted)
        if (boost->level >= before && boost->level <= level && !boost->Activated && boost == GetBoost(boost->level))
            Activate(*boost, silent);
}
void MicroBoosts::Activate(MicroBoost& boost, bool silent) {
    boost.Activated = true;
    EvolvedIndex = boost.EvolvedIndex;
    Total->Add(boost.Parameter);
    if (!silent) BoostActivated(boost);
}
void MicroBoosts::Prestige(int startLevel) {
    for (MicroBoost& boost : boosts)
        if (std::exchange(boost.Activated, false)) Total->Remove(boost.Parameter);
    EvolvedIndex = 0;
    CurrentLevel = -1;
    UpdateLevel(startLevel, true);
}

const MicroBoost* MicroBoosts::GetBoost(int level) const {
    for (const MicroBoost* boost : sorted)
        if (boost->level == level) return boost;
    return nullptr;
}
const MicroBoost* MicroBoosts::NextBoost() const {
    for (const MicroBoost* boost : sorted)
        if (boost->level > CurrentLevel) return boost;
    return nullptr;
}
const MicroBoost* MicroBoosts::LastBoost() const {
    const MicroBoost* last = nullptr;
    for (const MicroBoost* boost : sorted)
        if (boost->level <= CurrentLevel) last = boost;
    return last;
}
vector<const MicroBoost*> MicroBoosts::ActiveBoosts() const {
    vector<const MicroBoost*> active;
    for (const MicroBoost* boost : sorted)
        if (boost->Activated) active.push_back(boost);
    return active;
}
int MicroBoosts::MaxEvolvedIndex() const {
    return int(std::count_if(boosts.begin(), boosts.end(), [](const MicroBoost& boost) { return boost.evolved; }));
}
void MicroBoosts::Describe(TypeBuilder<MicroBoosts>& type) {
    type.Field("boosts", &MicroBoosts::boosts);
}
} // namespace Tovan::Core

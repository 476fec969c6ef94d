#pragma once
#include "engine/types/OrderedMap.h"
#include "game/core/ISkillManager.h"
#include "game/core/SavableManager.h"

namespace Tovan::Kz {
class SkillManager : public SavableManager, public ISkillManager {
public:
    string Key() const override { return "SkillManager"; }
    void Init(IApp& app) override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    const SkillConfig* Config() const override { return config.Get(); }
    int GetSkillLevel(Skill skill) const override { return Skills.at(skill); }
    int64_t GetSkillTicket(Skill skill) const override { return SkillTickets.at(skill); }
    int64_t SetSkillTicket(Skill skill, int64_t value) override;
    int64_t AddSkillTicket(Skill skill, int64_t value) override;
    void GainTicket(Skill skill, int64_t value) { SkillTickets[skill] += value; } // saves nothing
    int SetSkillLevel(Skill skill, int level) override;
    bool LevelUp(Skill skill) override;
    float GetSkillValue(Skill skill) const override;
    static void Describe(Engine::TypeBuilder<SkillManager>& type);

private:
    Ref<SkillConfig> config;
    Engine::OrderedMap<Skill, int> Skills;
    Engine::OrderedMap<Skill, int64_t> SkillTickets;
    IActionService* actions = nullptr;
};
} // namespace Tovan::Kz

#include "game/core/SkillManager.h"

#include "engine/types/Format.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void SkillManager::Init(IApp& app) {
    SavableManager::Init(app);
    actions = app.Get<IActionService>();
    Load();
    for (auto& [name, skill] : Names(Skill{})) {
        Skills[skill]; // 0 for those that the save doesn't know
        SkillTickets[skill];
    }
}
void SkillManager::LoadPersistentData(PersistentData& data) {
    Skills = data.Get<decltype(Skills)>("Skills");
    SkillTickets = data.Get<decltype(SkillTickets)>("SkillTickets");
}
void SkillManager::SavePersistentData(PersistentData& data) {
    data.Set("Skills", Skills);
    data.Set("SkillTickets", SkillTickets);
}
int64_t SkillManager::SetSkillTicket(Skill skill, int64_t value) {
    SkillTickets[skill] = value;
    Save();
    return value;
}
int64_t SkillManager::AddSkillTicket(Skill skill, int64_t value) {
    SetSkillTicket(skill, SkillTickets[skill] + value);
    return value;
}
int SkillManager::SetSkillLevel(Skill skill, int level) {
    Skills[skill] = level;
    Save();
    actions->Dispatch<SkillUpAction>(skill);
    return level;
}
bool SkillManager::LevelUp(Skill skill) {
    int64_t price = SkillConfig::GetTicketRequired(Skills[skill]);
    if (SkillTickets[skill] < price) return false;
    SkillTickets[skill] -= price;
    SetSkillLevel(skill, Skills[skill] + 1);
    return true;
}
float SkillManager::GetSkillValue(Skill skill) const {
    const SkillConfig::SkillData* data = config->GetSkill(skill);
    std::size_t needed = skill == Skill::WORKER_EXPANSION ? 2 : 1;
    if (!data || data->params.size() < needed)
        throw std::out_of_range(Engine::Format("{0}: skillDatas: {1} needs {2} params", config->name, skill, needed));
    return data->GetValue(GetSkillLevel(skill));
}
void SkillManager::Describe(TypeBuilder<SkillManager>& type) {
    type.Base<SavableManager>().Base<ISkillManager>().Field("config", &SkillManager::config);
}
REGISTER_TYPE(SkillManager);
} // namespace Tovan::Kz

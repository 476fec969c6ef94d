#pragma once
#include "app/ActionService.h"
#include "engine/types/EnumNames.h"
#include "foundation/Secured.h"

namespace Tovan::Kz {
// Lasting boosts, bought with skill tickets.
enum class Skill {
    TICKET_BOOST = 1,
    UPGRADE_DISCOUNT = 2,
    CHARACTER_DIGGING_SPEED_BOOST = 3,
    WORKER_DIGGING_SPEED_BOOST = 4,
    WORKER_EXPANSION = 5
};
constexpr auto& Names(Skill) {
    return Engine::namesBetween<Skill::TICKET_BOOST, Skill::WORKER_EXPANSION>;
}
struct SkillUpAction : IAction {
    Kz::Skill Skill = Kz::Skill::TICKET_BOOST;
};

class SkillConfig : public Engine::Asset {
public:
    struct SkillData {
        Skill type = Skill::TICKET_BOOST;
        vector<SecuredDouble> params;
        float GetValue(int level) const;
        static void Describe(Engine::TypeBuilder<SkillData>& type);
    };
    const SkillData* GetSkill(Skill skill) const; // none without an entry
    static int64_t GetTicketRequired(int level) { return int64_t(1) << std::min(level, 62); }
    static void Describe(Engine::TypeBuilder<SkillConfig>& type);

private:
    vector<SkillData> skillDatas;
};
} // namespace Tovan::Kz

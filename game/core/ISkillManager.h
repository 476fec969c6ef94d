#pragma once
#include "game/core/SkillConfig.h"

namespace Tovan::Kz {
struct ISkillManager : virtual IManager {
    virtual const SkillConfig* Config() const = 0;
    virtual int GetSkillLevel(Skill skill) const = 0;
    virtual int64_t GetSkillTicket(Skill skill) const = 0;
    virtual int64_t SetSkillTicket(Skill skill, int64_t value) = 0;
    virtual int64_t AddSkillTicket(Skill skill, int64_t value) = 0; // answers what was added
    virtual int SetSkillLevel(Skill skill, int level) = 0;
    virtual bool LevelUp(Skill skill) = 0; // false: too few tickets
    virtual float GetSkillValue(Skill skill) const = 0;
};
} // namespace Tovan::Kz

#include "game/core/SkillConfig.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
float SkillConfig::SkillData::GetValue(int level) const {
    if (type != Skill::WORKER_EXPANSION) return float(level) * params.at(0).AsFloat();
    return float(params.at(0).AsInt() + level * params.at(1).AsInt());
}
const SkillConfig::SkillData* SkillConfig::GetSkill(Skill skill) const {
    for (const SkillData& data : skillDatas)
        if (data.type == skill) return &data;
    return nullptr;
}
void SkillConfig::SkillData::Describe(TypeBuilder<SkillData>& type) {
    type.Field("type", &SkillData::type).Field("params", &SkillData::params);
}
void SkillConfig::Describe(TypeBuilder<SkillConfig>& type) {
    type.Base<Asset>().Field("skillDatas", &SkillConfig::skillDatas);
}
REGISTER_TYPE(SkillConfig);
} // namespace Tovan::Kz

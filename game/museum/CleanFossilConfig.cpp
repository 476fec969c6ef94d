#include "game/museum/CleanFossilConfig.h"

#include "game/core/GlobalVar.h"

using Engine::Random, Engine::TypeBuilder;

namespace Tovan::Kz {
bool CleanFossilConfig::Dirtable(DisplayItem type) const {
    return std::find(dirtables.begin(), dirtables.end(), type) != dirtables.end();
}
int64_t CleanFossilConfig::DirtyTime() const {
    return GlobalVar::minigame_clean_dirty_cycle + Random::Range(-120, 120);
}
int64_t CleanFossilConfig::ChargeSecond() const {
    return GlobalVar::minigame_clean_battery_charge_time;
}
void CleanFossilConfig::Describe(TypeBuilder<CleanFossilConfig>& type) {
    type.Base<Asset>()
        .Field("reward", &CleanFossilConfig::reward)
        .Field("dirtables", &CleanFossilConfig::dirtables)
        .Field("batteryMaxCharge", &CleanFossilConfig::batteryMaxCharge)
        .Field("maxDirtyFossil", &CleanFossilConfig::maxDirtyFossil);
}
REGISTER_TYPE(CleanFossilConfig);
} // namespace Tovan::Kz

#include "game/museum/ZoneConfig.h"

#include "foundation/Logger.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void ZoneIdentifier::Describe(TypeBuilder<ZoneIdentifier>& type) {
    type.Field("region", &ZoneIdentifier::region).Field("id", &ZoneIdentifier::id);
}
const ZoneConfig::EachZone& ZoneConfig::Find(ZoneIdentifier id) const {
    static const EachZone unknown;
    for (const EachZone& zone : zones)
        if (zone.identify == id) return zone;
    return unknown;
}
const vector<DisplayItem>& ZoneConfig::GetSlotRequire(ZoneIdentifier id) const {
    return Find(id).requireOpennedSlots;
}
float ZoneConfig::GetLastSlotRequire(ZoneIdentifier id) const {
    return Find(id).lastSlotRequire;
}
int64_t ZoneConfig::GetCost(ZoneIdentifier id) const {
    return Find(id).cost;
}
void ZoneConfig::ReportWrongPrices() const {
    for (const EachZone& zone : zones)
        if (zone.cost != 0 && zone.cost < 20)
            Logger::Error<ZoneConfig>(this, "zone {0} of region {1} costs {2}: it can't be paid in twentieths",
                                      zone.identify.id, int(zone.identify.region), zone.cost);
}
void ZoneConfig::EachZone::Describe(TypeBuilder<EachZone>& type) {
    type.Field("identify", &EachZone::identify)
        .Field("requireOpennedSlots", &EachZone::requireOpennedSlots)
        .Field("lastSlotRequire", &EachZone::lastSlotRequire)
        .Field("cost", &EachZone::cost);
}
void ZoneConfig::Describe(TypeBuilder<ZoneConfig>& type) {
    type.Base<Asset>().Field("zones", &ZoneConfig::zones);
}
REGISTER_TYPE(ZoneConfig);
} // namespace Tovan::Kz

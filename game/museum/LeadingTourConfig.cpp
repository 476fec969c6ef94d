#include "game/museum/LeadingTourConfig.h"

using Engine::Random, Engine::TypeBuilder;

namespace Tovan::Kz {
int64_t LeadingTourConfig::VisitorTime() const {
    return int64_t(Random::Range(float(visitorTimeMin), float(visitorTimeMax)));
}
int LeadingTourConfig::Visitor1Way() const {
    return Random::Range(minTourVisitor1Wave, maxTourVisitor1Wave + 1);
}
void LeadingTourConfig::Describe(TypeBuilder<LeadingTourConfig>& type) {
    using Config = LeadingTourConfig;
    type.Base<Asset>()
        .Field("visitorTimeMin", &Config::visitorTimeMin)
        .Field("visitorTimeMax", &Config::visitorTimeMax)
        .Field("batteryMaxCharge", &Config::batteryMaxCharge)
        .Field("chargeSecond", &Config::chargeSecond)
        .Field("minTourVisitor1Wave", &Config::minTourVisitor1Wave)
        .Field("maxTourVisitor1Wave", &Config::maxTourVisitor1Wave);
}
REGISTER_TYPE(LeadingTourConfig);
} // namespace Tovan::Kz

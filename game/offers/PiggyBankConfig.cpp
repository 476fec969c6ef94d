#include "game/offers/PiggyBankConfig.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void PiggyBankConfig::Describe(TypeBuilder<PiggyBankConfig>& type) {
    using Config = PiggyBankConfig;
    type.Base<Asset>()
        .Field("minAccumulation", &Config::minAccumulation)
        .Field("maxAccumulation", &Config::maxAccumulation)
        .Field("maxAccumulationVip", &Config::maxAccumulationVip)
        .Field("diamondPaidFor1Accumulation", &Config::diamondPaidFor1Accumulation)
        .Field("completeMainFossilAccumulation", &Config::completeMainFossilAccumulation)
        .Field("completeOtherFossilAccumulation", &Config::completeOtherFossilAccumulation)
        .Field("clothUpgradeAccumulate", &Config::clothUpgradeAccumulate)
        .Field("completeDSAccumulate", &Config::completeDSAccumulate)
        .Field("resetAfterFullTime", &Config::resetAfterFullTime)
        .Field("productID", &Config::productID);
}
REGISTER_TYPE(PiggyBankConfig);
} // namespace Tovan::Kz

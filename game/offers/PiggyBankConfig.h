#pragma once
#include "app/KzMono.h"

namespace Tovan::Kz {
struct PiggyBankConfig : Engine::Asset {
    int64_t minAccumulation = 40, maxAccumulation = 120, maxAccumulationVip = 150; // diamonds
    int64_t diamondPaidFor1Accumulation = 3;
    int64_t completeMainFossilAccumulation = 10, completeOtherFossilAccumulation = 2;
    int64_t clothUpgradeAccumulate = 2, completeDSAccumulate = 3;
    int64_t resetAfterFullTime = 86'400; // seconds
    string productID;
    static void Describe(Engine::TypeBuilder<PiggyBankConfig>& type);
};
} // namespace Tovan::Kz

#pragma once
#include "engine/Engine.h"

namespace Tovan::Kz {
struct OfflineConfig : Engine::Asset {
    double minTime = 0, maxTime = 0; // seconds: shorter absences earn nothing, longer ones no more
    float rewardRate = 0;            // gold a second for each unit of display value
    float watchAdsRate = 0;
    static void Describe(Engine::TypeBuilder<OfflineConfig>& type);
};
} // namespace Tovan::Kz

#pragma once
#include "engine/assets/Assets.h"

namespace Tovan::Kz {
struct WorkerConfig : Engine::Asset {
    int workerNumber = 0;                  // read by nobody
    float workerSpeed = 2;                 // units a second
    float workerDamage = 10;               // of each dig while the player is elsewhere
    float digTime = 1, digRestTime = 0.5f; // from the start of a swing to its hit, and on to its end
    static void Describe(Engine::TypeBuilder<WorkerConfig>& type);
};
} // namespace Tovan::Kz

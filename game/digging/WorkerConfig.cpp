#include "game/digging/WorkerConfig.h"

namespace Tovan::Kz {
void WorkerConfig::Describe(Engine::TypeBuilder<WorkerConfig>& type) {
    type.Base<Asset>()
        .Field("workerNumber", &WorkerConfig::workerNumber)
        .Field("workerSpeed", &WorkerConfig::workerSpeed)
        .Field("workerDamage", &WorkerConfig::workerDamage)
        .Field("digTime", &WorkerConfig::digTime)
        .Field("digRestTime", &WorkerConfig::digRestTime);
}
REGISTER_TYPE(WorkerConfig);
} // namespace Tovan::Kz

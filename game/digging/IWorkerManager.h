#pragma once
#include "app/BaseApp.h"
#include "game/digging/WorkerConfig.h"

namespace Tovan::Kz {
struct IWorkerManager : virtual IManager {
    virtual const WorkerConfig* Config() const = 0;
    virtual void CallWorker() = 0;
};
} // namespace Tovan::Kz

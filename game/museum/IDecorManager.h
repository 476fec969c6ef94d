#pragma once
#include "game/museum/DecorConfig.h"
#include "game/museum/MuseumActions.h"

namespace Tovan::Kz {
struct IDecorManager : virtual IManager {
    virtual const DecorConfig* Config() const = 0;
    virtual Currency GetCurrencyType(DecorEnum type) const = 0;
    virtual bool DoOpen(DecorEnum type) = 0;
    virtual int64_t GetCost(DecorEnum type) const = 0;
    virtual bool HasOpened(DecorEnum type) const = 0;
};
} // namespace Tovan::Kz

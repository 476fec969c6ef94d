#pragma once
#include "game/museum/MuseumActions.h"
#include "game/museum/ZoneConfig.h"

namespace Tovan::Kz {
struct IZoneManager : virtual IManager {
    virtual const ZoneConfig* Config() const = 0;
    virtual bool HasOpened(ZoneIdentifier id) const = 0;
    virtual bool IsAvaiabled(ZoneIdentifier id) const = 0;
    virtual void PayUnlock(ZoneIdentifier id, SecuredDouble value) = 0;
    virtual SecuredDouble GetSlotPaid(ZoneIdentifier id) const = 0;
};
} // namespace Tovan::Kz

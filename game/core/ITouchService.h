#pragma once
#include "game/core/TouchActions.h"

namespace Tovan::Kz {
struct ITouchService : virtual IManager {
    virtual bool FirstTap() const = 0; // the player has touched the world
    virtual void SetFirstTap(bool value) = 0;
};
struct ITapable { // things in the world that a tap reaches
    virtual ~ITapable() = default;
    virtual void OnTap() {}
};
} // namespace Tovan::Kz

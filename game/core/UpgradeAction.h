#pragma once
#include "app/ActionService.h"
#include "foundation/Secured.h"
#include "game/core/UpgradableAttribute.h"

namespace Tovan::Kz {
struct UpgradeAction : IAction { // whenever a level is set
    UpgradableAttribute Type = UpgradableAttribute::CHARACTER_SPEED;
    SecuredInt NewLevel;
};
} // namespace Tovan::Kz

#pragma once
#include "engine/objects/Transform.h"

namespace Tovan::Kz {
class PlayerMovement;

// The player's figure, for all that waits for it: stands, gates, circles, doors.
struct Player {
    static PlayerMovement* Figure();                 // none between scenes
    static float Distance(Engine::Vec3 place);       // endless while there is no figure
    static float GroundDistance(Engine::Vec3 place); // the same seen from above: stairs and pits don't count
};
} // namespace Tovan::Kz

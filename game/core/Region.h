#pragma once
#include "engine/types/EnumNames.h"

namespace Tovan::Kz {
// The regions of the world. Saves hold the numbers.
enum class Region { None = -1, FirstDino = 0, IceAge = 1, Ocean = 2, Mountain = 3, IceAgeII = 4, MiniGame = 10 };
constexpr auto& Names(Region) {
    return Engine::namesBetween<Region::None, Region::MiniGame>;
}
} // namespace Tovan::Kz

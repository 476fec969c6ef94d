#pragma once
#include "game/core/Region.h"

namespace Tovan::Kz {
// A part of a gallery that is bought as a whole.
struct ZoneIdentifier {
    Region region = Region::FirstDino;
    int id = 0;
    auto operator<=>(const ZoneIdentifier&) const = default;
    static void Describe(Engine::TypeBuilder<ZoneIdentifier>& type);
};
} // namespace Tovan::Kz

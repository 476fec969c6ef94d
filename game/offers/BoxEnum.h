#pragma once
#include "engine/types/EnumNames.h"

namespace Tovan::Kz {
// Boxes with equipment. Saves hold the numbers.
enum class BoxEnum { Small = 0, Big = 1, Pass = 2, PremiumPass = 3, XMas = 4, PremiumXMas = 5 };
constexpr auto& Names(BoxEnum) {
    return Engine::namesBetween<BoxEnum::Small, BoxEnum::PremiumXMas>;
}
} // namespace Tovan::Kz

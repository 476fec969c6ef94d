#pragma once
#include "engine/types/Math.h"

namespace Tovan {
struct Constances {
    static constexpr Engine::Color diamondColor = {242 / 255.f, 242 / 255.f, 252 / 255.f}; // flying numbers
    static constexpr Engine::Color moneyColor = {153 / 255.f, 1, 95 / 255.f};
    static constexpr Engine::Color _blue = {39 / 255.f, 99 / 255.f, 204 / 255.f};
    static constexpr Engine::Color notiTextColor = {41 / 255.f, 97 / 255.f, 136 / 255.f}; // "Not enough money"
};
} // namespace Tovan

#pragma once
#include <cstdint>

#include "engine/types/EnumNames.h"
#include "engine/types/TypeRecord.h"

namespace Tovan::Kz {
// Saves hold the numbers. Gold is the money of the normal regions, GOLD_MINI_GAME that of the mini-game.
enum class Currency { GOLD = 0, DIAMOND = 1, KEY = 2, TICKET = 3, KEY_MINI_GAME = 4, GOLD_MINI_GAME = 5 };
constexpr auto& Names(Currency) {
    return Engine::namesBetween<Currency::GOLD, Currency::GOLD_MINI_GAME>;
}
// Collect: picked up in the world. Counters wait until the icons have arrived.
enum class CollectType { Add = 0, Collect = 1 };

struct Cost {
    Kz::Currency Currency = Kz::Currency::GOLD;
    std::int64_t Value = 0;
    bool operator==(const Cost&) const = default;
    static void Describe(Engine::TypeBuilder<Cost>& type);
};
} // namespace Tovan::Kz

#pragma once
#include "engine/ui/Graphics.h"
#include "game/equipment/Cloth.h"

namespace Tovan::Kz::UI {
// What a boost does, written alike on every screen: "+3.5% Profit". At most two decimals.
string BoostText(ClothBoost boost, float percent);
string PercentText(float percent);

// Money and power are written larger than the rest.
constexpr bool IsMainBoost(ClothBoost boost) {
    return boost == ClothBoost::AllProfit || boost == ClothBoost::PlayerPower;
}
constexpr Engine::Color mainBoostColor{0.20392157f, 0.1764706f, 0.12156863f, 1},
    otherBoostColor{0.3764706f, 0.33333334f, 0.25490198f, 0.8627451f};
void WriteBoost(Engine::Text& line, ClothBoost boost, float percent, Engine::Color main, Engine::Color other);
} // namespace Tovan::Kz::UI

#include "game/popups/BoostTexts.h"

#include "engine/types/Format.h"

namespace Tovan::Kz::UI {
static string_view EffectOf(ClothBoost boost) {
    switch (boost) {
    case ClothBoost::AllProfit: return "+{0}% Profit";
    case ClothBoost::PlayerPower: return "+{0}% Power";
    case ClothBoost::DigFaster: return "+{0}% dig speed";
    case ClothBoost::LuckyStrike: return "+{0}% critical dig chance";
    case ClothBoost::MultiDig: return "+{0}% digging affects to surrounding tiles";
    case ClothBoost::GoldenStrike: return "+{0}% chance x10 digging-money";
    case ClothBoost::DigFasterAll: return "+{0}% everyone's dig speed";
    case ClothBoost::GoldenStrikeAll: return "+{0}% everyone's chance x10 digging-money";
    case ClothBoost::LuckyStrikeAll: return "+{0}% everyone's critical dig chance";
    case ClothBoost::MultiDigAll: return "+{0}% everyone's digging affects to surrounding tiles";
    }
    return {};
}
string PercentText(float percent) {
    return Engine::ToText(percent, "0.##");
}
string BoostText(ClothBoost boost, float percent) {
    return Engine::Format(EffectOf(boost), PercentText(percent));
}
void WriteBoost(Engine::Text& line, ClothBoost boost, float percent, Engine::Color main, Engine::Color other) {
    bool isMain = IsMainBoost(boost);
    line.text = BoostText(boost, percent);
    line.size = isMain ? 35 : 29;
    line.color = isMain ? main : other;
}
} // namespace Tovan::Kz::UI

#include "game/core/Player.h"

#include <limits>

#include "game/digging/PlayerMovement.h"

namespace Tovan::Kz {
constexpr float endless = std::numeric_limits<float>::infinity();

PlayerMovement* Player::Figure() {
    return Engine::FindFirst<PlayerMovement>();
}
float Player::Distance(Engine::Vec3 place) {
    auto* figure = Figure();
    return figure ? Engine::Distance(figure->transform->Position(), place) : endless;
}
float Player::GroundDistance(Engine::Vec3 place) {
    auto* figure = Figure();
    return figure ? Engine::GroundDistance(figure->transform->Position(), place) : endless;
}
} // namespace Tovan::Kz

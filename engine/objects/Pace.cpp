#include "engine/objects/Pace.h"

#include <algorithm>
#include <cmath>

namespace Engine {
void Pace::Advance(float seconds) {
    constexpr float usual = 1 / 60.f;
    constexpr int most = 60; // a computer that takes longer for a frame than it lasts would never catch up
    World& world = *World::now;
    Pace& pace = world.Part<Pace>();
    if (std::exchange(pace.isSceneNew, false)) seconds = std::min(seconds, usual);
    pace.framesBehind = std::clamp(int(std::lround(seconds / usual)), 1, most);
    float length = seconds / float(pace.framesBehind);
    while (pace.framesBehind > 0) {
        --pace.framesBehind;
        world.Frame(length);
    }
}
void Pace::SceneBegins() {
    framesBehind = std::min(framesBehind, 1);
    isSceneNew = true;
}
} // namespace Engine

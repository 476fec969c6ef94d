#include "engine/drawing/Screen.h"

namespace Engine {
constexpr Vec2 referenceSize{1080, 1920};
static Vec2 screenSize = referenceSize;
static float screenNotches[2]{}; // at the top and at the bottom

Vec2 Screen::Size() {
    return screenSize;
}
float Screen::PixelsPerUnit() {
    Vec2 shares = screenSize / referenceSize;
    return std::max(std::min(shares.x, shares.y), 0.001f);
}
Rect Screen::SafeArea() {
    float low = screenNotches[1] + banner;
    return {0, low, screenSize.x, screenSize.y - screenNotches[0] - low};
}
void Screen::Set(Vec2 size, float notchTop, float notchBottom) {
    screenSize = size;
    screenNotches[0] = notchTop;
    screenNotches[1] = notchBottom;
}
void Screen::Reset() {
    Set(referenceSize);
}
} // namespace Engine

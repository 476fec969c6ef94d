#include "engine/drawing/Screen.h"

namespace Engine {
constexpr Vec2 referenceSize{1080, 1920};
static Vec2 screenSize = referenceSize;
static float screenNotches[2]{}; // at the top and at the bottom

Vec2 Screen::Size() {
    return screenSize;
}
Rect Screen::SafeArea() {
    return {0, screenNotches[1], screenSize.x, screenSize.y - screenNotches[0] - screenNotches[1]};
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

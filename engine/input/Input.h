#pragma once
#include "engine/objects/Event.h"

namespace Engine {
struct Finger {
    int id = 0;
    bool startedOverUi = false, isOverUi = false;
    Vec2 position{0}, delta{0}; // pixels from the lower left; since the last frame
};
// What the window or a test puts in. Finger events come before OnStart and updates.
struct Input {
    static Event<const Finger&> onDown, onMove, onUp, onTap; // onMove every frame while down
    static bool Key(int code), KeyDown(int code), KeyUp(int code);
    static bool MouseDown(), TouchBegan();
    static int FingerCount();
    static Vec2 PointerPosition();
    static void SetMultiTouch(bool on);

    static void PutTouch(int finger, bool down, Vec2 pixel); // also for every move
    static void PutKey(int code, bool down);
    static void ReleaseAll(); // the window lost its focus, or the app goes to the background
};
constexpr int keyBack = 27; // Escape
} // namespace Engine

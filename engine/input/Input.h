#pragma once
#include "engine/objects/Event.h"

namespace Engine {
struct Finger {
    int id = 0;
    bool startedOverUi = false, isOverUi = false;
    bool cancelled = false;     // up because the window lost its focus: no click
    Vec2 position{0}, delta{0}; // pixels from the lower left; since the last frame, in units of the reference screen
};
// What the window or a test puts in. Finger events come before OnStart and updates, each finger's down and up in frames
// of their own. Each down gets exactly one up.
struct Input {
    static inline Event<const Finger&> onDown, onMove, onUp, onTap; // onMove every frame while down; onTap after onUp
    static inline Event<const string&> onText;                      // what was typed, while somebody wants text
    static inline bool wantsText = false;                           // the keyboard is open
    static bool Key(int code), KeyDown(int code), KeyUp(int code);
    static bool MouseDown(), TouchBegan(); // the first frame of the mouse button, of a touch
    static int FingerCount();              // touches on the screen; the mouse is none
    static void SetMultiTouch(bool on);

    static void PutTouch(int finger, bool down, Vec2 pixel); // also for every move
    static void PutKey(int code, bool down);
    static void PutText(const string& typed);
    static void ReleaseAll(); // the window lost its focus, or the app goes to the background
};
constexpr int mouseFinger = -1;
constexpr int keyBack = 27; // Escape
constexpr int keyEnter = 13, keyErase = 8;
} // namespace Engine

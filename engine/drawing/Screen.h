#pragma once
#include "engine/types/Math.h"

namespace Engine {
// What the game draws on. Without a window it has the size of the reference canvas.
struct Screen {
    static Vec2 Size();     // pixels
    static Rect SafeArea(); // pixels, y from below: without notches and banner
    // Of the reference canvas: a longer or wider screen has more units, never smaller ones.
    static float PixelsPerUnit();
    static inline float banner = 0; // pixels that the phone itself covers, above the lower notch
    static void Set(Vec2 size, float notchTop = 0, float notchBottom = 0);
    static void Reset();
};
} // namespace Engine

#pragma once
#include "engine/drawing/Particles.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphics.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Widgets.h"

namespace Engine {
// What canvases ask of each object in every frame: looked up only when its components have changed.
struct RectParts {
    Graphic* graphic = nullptr;
    LayoutGroup* group = nullptr;
    LayoutElement* element = nullptr;
    CanvasGroup* canvasGroup = nullptr;
    Canvas* canvas = nullptr;
    Particles* burst = nullptr;
    IPressable* pressable = nullptr;
    bool answersTouches = false; // one of its components handles pointers
    bool scrolls = false;        // takes touches on its whole area
    unsigned makeup = 0;         // of the object, when this was looked up
};
} // namespace Engine

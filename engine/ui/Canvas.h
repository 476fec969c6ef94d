#pragma once
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Screen.h"
#include "engine/ui/RectTransform.h"

namespace Engine {
// The reference canvas is 1080 x 1920; a longer or wider screen gives more units, never smaller things.
struct Canvas : Component {
    enum Mode { Overlay, OnCamera, World } mode = OnCamera;
    Ref<Camera> camera;
    int order = 0;
    float ScaleFactor() const; // pixels in a unit
    static void Describe(TypeBuilder<Canvas>& type);
};
constexpr std::pair<string_view, Canvas::Mode> canvasModes[] = {
    {"Overlay", Canvas::Overlay}, {"OnCamera", Canvas::OnCamera}, {"World", Canvas::World}};
constexpr auto& Names(Canvas::Mode) {
    return canvasModes;
}

struct CanvasGroup : Component { // alphas multiply; the flags hold for all below
    float alpha = 1;
    bool interactable = true, blocksTouches = true;
    static void Describe(TypeBuilder<CanvasGroup>& type);
};
} // namespace Engine

#pragma once
#include "engine/types/Math.h"

namespace Engine {
class Graphic;
class RectTransform;

Graphic* GraphicAt(Vec2 pixel);                 // the topmost one that takes touches there; none: the world
Rect PixelArea(const RectTransform& rectangle); // where a canvas of any kind shows it, from the lower left
// An event goes to the topmost hit graphic, or its nearest ancestor that handles that kind; nothing below hears it.
struct Pointer {
    int finger = 0;
    Vec2 position{0}, delta{0}; // pixels from the lower left
};
struct IPointerDown {
    virtual ~IPointerDown() = default;
    virtual void OnPointerDown(const Pointer& p) = 0;
};
struct IPointerUp { // goes to the taker of Down, wherever it happens
    virtual ~IPointerUp() = default;
    virtual void OnPointerUp(const Pointer& p) = 0;
};
struct IPointerClick { // the release was over the same handler
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(const Pointer& p) = 0;
};
struct IPointerEnter {
    virtual ~IPointerEnter() = default;
    virtual void OnPointerEnter(const Pointer& p) = 0;
};
struct IPointerLeave {
    virtual ~IPointerLeave() = default;
    virtual void OnPointerLeave(const Pointer& p) = 0;
};
struct IBeginDrag {
    virtual ~IBeginDrag() = default;
    virtual void OnBeginDrag(const Pointer& p) = 0;
};
struct IDrag {
    virtual ~IDrag() = default;
    virtual void OnDrag(const Pointer& p) = 0;
};
struct IEndDrag {
    virtual ~IEndDrag() = default;
    virtual void OnEndDrag(const Pointer& p) = 0;
};
} // namespace Engine

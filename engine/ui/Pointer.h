#pragma once
#include "engine/types/Math.h"

namespace Engine {
class RectTransform;
class SceneObject;

// The topmost object that takes touches there; none: the world. A picture or text takes them where it, or an object
// above it, answers them; a scroll view on its whole area.
SceneObject* TouchedAt(Vec2 pixel);
Rect PixelArea(const RectTransform& rectangle); // where a canvas of any kind shows it, from the lower left

// An event goes to the topmost hit object, or its nearest ancestor that handles that kind; nothing below hears it. A
// drag that starts on a button in a scroll view goes to the view: the button gets its up and no click.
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
// What can be switched off: then it is dimmed with all below it, and still covers what lies behind.
struct IPressable {
    virtual ~IPressable() = default;
    virtual bool IsInteractable() const = 0;
};
} // namespace Engine

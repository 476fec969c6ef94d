#include "engine/ui/Canvas.h"

#include "engine/objects/World.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/RectParts.h"

namespace Engine {
Canvas* Canvas::Outermost() const {
    auto* outermost = const_cast<Canvas*>(this);
    for (SceneObject* above = object->parent; above; above = above->parent)
        if (auto* rectangle = RectTransform::Of(above->transform))
            if (Canvas* canvas = rectangle->Parts().canvas) outermost = canvas;
    return outermost;
}
static float PixelsPerMetre(Vec3 place) {
    Camera* camera = Camera::Main();
    if (!camera) return 0;
    float depth = camera->orthographic ? 1 : std::max(camera->WorldToViewport(place).z, camera->near);
    return camera->Projection()[1][1] * Screen::Size().y / 2 / depth;
}
float Canvas::ScaleFactor() const {
    Canvas* outermost = Outermost();
    if (outermost->mode == World) return PixelsPerMetre(outermost->transform->Position()) / unitsPerMetre;
    return Screen::PixelsPerUnit();
}
void Canvas::Fit() {
    World::now->Part<Canvases>();
    auto* rectangle = RectTransform::Of(transform);
    if (!rectangle || Outermost() != this) return;
    if (mode == World) return rectangle->SetUnit(1 / unitsPerMetre);
    float factor = ScaleFactor();
    Vec2 size = Screen::Size() / factor;
    rectangle->SetAnchors(Vec2(0.5f), Vec2(0.5f));
    rectangle->SetPivot(Vec2(0.5f));
    rectangle->SetSize(size);
    rectangle->SetUnit(mode == Overlay ? factor : 1);
    rectangle->SetAnchored(mode == Overlay ? Screen::Size() / 2.f
                           : camera        ? Vec2(camera->transform->Position())
                                           : Vec2(0));
    if (mode == Overlay || !camera) return;
    camera->orthographic = true;
    camera->halfHeight = size.y / 2;
}
void Canvas::Describe(TypeBuilder<Canvas>& type) {
    type.Base<Component>()
        .Needs<RectTransform>()
        .Field("mode", &Canvas::mode)
        .Field("camera", &Canvas::camera)
        .Field("order", &Canvas::order)
        .Field("hidesSigns", &Canvas::hidesSigns);
}
REGISTER_TYPE(Canvas);

void CanvasGroup::Describe(TypeBuilder<CanvasGroup>& type) {
    type.Base<Component>()
        .Needs<RectTransform>()
        .Field("alpha", &CanvasGroup::alpha)
        .Field("interactable", &CanvasGroup::interactable)
        .Field("blocksTouches", &CanvasGroup::blocksTouches);
}
REGISTER_TYPE(CanvasGroup);

void SafeArea::Fit() {
    auto* rectangle = RectTransform::Of(transform);
    auto* canvas = object->GetAbove<Canvas>();
    Rect area = Screen::SafeArea();
    if (!rectangle || !canvas || (area == fitted && Screen::Size() == screen)) return;
    fitted = area;
    screen = Screen::Size();
    float factor = canvas->ScaleFactor();
    rectangle->SetOffsetMin(low + area.Min() / factor);
    rectangle->SetOffsetMax(-high - (Screen::Size() - area.Min() - area.Size()) / factor);
}
void SafeArea::Describe(TypeBuilder<SafeArea>& type) {
    type.Base<Component>().Field("low", &SafeArea::low).Field("high", &SafeArea::high);
}
REGISTER_TYPE(SafeArea);
} // namespace Engine

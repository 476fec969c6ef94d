#include "engine/ui/RectTransform.h"

#include "engine/objects/SceneObject.h"

namespace Engine {
RectTransform* RectTransform::ParentRect() const {
    return dynamic_cast<RectTransform*>(Parent());
}
Vec2 RectTransform::Size() const {
    RectTransform* above = ParentRect();
    return extent + (above ? (anchorMax - anchorMin) * above->Size() : Vec2(0));
}
Rect RectTransform::OwnRect() const {
    Vec2 size = Size(), corner = -pivot * size;
    return {corner.x, corner.y, size.x, size.y};
}
Vec2 RectTransform::AnchorPoint() const {
    RectTransform* above = ParentRect();
    if (!above) return Vec2(0);
    Rect area = above->OwnRect();
    return area.Min() + glm::mix(anchorMin, anchorMax, pivot) * area.Size();
}
void RectTransform::Arrange() const {
    localPosition = Vec3(AnchorPoint() + anchored, depth);
}
void RectTransform::SetLocalPosition(Vec3 place) {
    anchored = Vec2(place) - AnchorPoint();
    depth = place.z;
    Moved();
}
void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
    anchorMin = min;
    anchorMax = max;
    Moved();
}
void RectTransform::SetPivot(Vec2 v) {
    pivot = v;
    Moved();
}
void RectTransform::SetAnchored(Vec2 v) {
    if (v == anchored) return;
    anchored = v;
    Moved();
}
void RectTransform::SetSize(Vec2 v) {
    Vec2 change = v - Size();
    if (change == Vec2(0)) return;
    extent += change;
    Moved();
}
void RectTransform::SetOffsetMin(Vec2 v) {
    Vec2 max = OffsetMax();
    extent = max - v;
    anchored = v + pivot * extent;
    Moved();
}
void RectTransform::SetOffsetMax(Vec2 v) {
    Vec2 min = OffsetMin();
    extent = v - min;
    anchored = min + pivot * extent;
    Moved();
}
std::array<Vec3, 4> RectTransform::WorldCorners() const {
    Rect area = OwnRect();
    float right = area.x + area.width, top = area.y + area.height;
    return {ToWorld({area.x, area.y, 0}), ToWorld({area.x, top, 0}), ToWorld({right, top, 0}),
            ToWorld({right, area.y, 0})};
}
void RectTransform::Describe(TypeBuilder<RectTransform>& type) {
    type.Base<Transform>()
        .Field("anchorMin", &RectTransform::anchorMin)
        .Field("anchorMax", &RectTransform::anchorMax)
        .Field("pivot", &RectTransform::pivot)
        .Field("anchored", &RectTransform::anchored)
        .Field("extent", &RectTransform::extent)
        .Field("depth", &RectTransform::depth);
}
REGISTER_TYPE(RectTransform);
} // namespace Engine

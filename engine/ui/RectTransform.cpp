/*
 * Works out where a rectangle lies and how large it is from its anchors, pivot, anchored place and
 * extent, measured against the rectangle above. Those stored values are the truth: Size() and
 * AnchorPoint() climb to the parents when asked, and Arrange() writes the local position from
 * them. The setters work the other way, turning a wanted size, corner or position back into stored
 * values before they call Moved(). Parts() keeps a looked-up list of what lies on the same object.
 */
#include "engine/ui/RectTransform.h"

#include "engine/objects/SceneObject.h"
#include "engine/ui/RectParts.h"

namespace Engine {
// Constructor and destructor stand here because the unique_ptr to RectParts needs the complete
// type, which the header only declares.
RectTransform::RectTransform() = default;
RectTransform::~RectTransform() = default;

RectTransform* RectTransform::Of(Transform* transform) {
    // Compares type records instead of casting, so a derived type with its own record would give
    // null here.
    return transform && &transform->Type() == &RecordOf<RectTransform>() ? static_cast<RectTransform*>(transform)
                                                                         : nullptr;
}
RectTransform* RectTransform::ParentRect() const {
    return object->parent ? Of(object->parent->transform) : nullptr;
}
Vec2 RectTransform::Size() const {
    if (anchorMin == anchorMax) return extent;
    RectTransform* above = ParentRect();
    // Between spread anchors the extent is added to the parent's share: anchors 0 and 1 in a
    // parent 200 wide with extent -20 give 180. Without a rectangle above, the extent alone
    // counts.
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
    // With spread anchors the pivot picks the point between them: a parent 200 wide with its pivot
    // in the middle starts at -100, so anchors 0 and 1 and pivot 0.25 give -50.
    return area.Min() + glm::mix(anchorMin, anchorMax, pivot) * area.Size();
}
void RectTransform::Arrange() const {
    localPosition = Vec3(AnchorPoint() + anchored, depth);
}

// ---- changes ----
void RectTransform::SetLocalPosition(Vec3 place) {
    // The inverse of Arrange(): the next arranging arrives at the same place again.
    anchored = Vec2(place) - AnchorPoint();
    depth = place.z;
    Moved();
}
void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
    if (min == anchorMin && max == anchorMax) return;
    anchorMin = min;
    anchorMax = max;
    Moved();
}
void RectTransform::SetPivot(Vec2 v) {
    if (v == pivot) return;
    pivot = v;
    Moved();
}
void RectTransform::MovePivot(Vec2 v) {
    // Must run before SetPivot(), as it needs the old pivot. The extent suffices even for spread
    // anchors, because AnchorPoint() shifts by the pivot's share of the area between them. Extent
    // 100 with the pivot going from 0.5 to 0 moves the place by -50.
    anchored += (v - pivot) * extent;
    SetPivot(v);
}
void RectTransform::SetAnchored(Vec2 v) {
    if (v == anchored) return;
    anchored = v;
    Moved();
}
void RectTransform::SetSize(Vec2 v) {
    // Noted even if the size stays the same, since from now on the axis no longer fits its
    // content. Held at zero because below zero means that nobody asked.
    asked = glm::max(v, Vec2(0));
    // For spread anchors this is the extent at which Size() returns v.
    Vec2 whole = anchorMin == anchorMax ? v : extent + v - Size();
    if (whole == extent) return;
    extent = whole;
    Moved();
}
void RectTransform::SetOffsetMin(Vec2 v) {
    if (v == OffsetMin()) return;
    // Read before the extent changes, since it depends on it. With the upper offset at 50, v = -30
    // and pivot 0.5, the extent becomes 80 and the place 10, and 10 + 40 is 50 again.
    Vec2 max = OffsetMax();
    extent = max - v;
    anchored = v + pivot * extent;
    asked = glm::max(extent, Vec2(0));
    Moved();
}
void RectTransform::SetOffsetMax(Vec2 v) {
    if (v == OffsetMax()) return;
    Vec2 min = OffsetMin();
    extent = v - min;
    anchored = min + pivot * extent;
    asked = glm::max(extent, Vec2(0));
    Moved();
}
void RectTransform::Resize(int axis, float size) {
    float change = size - Size()[axis];
    if (change == 0) return;
    extent[axis] += change;
    // Keeps the anchored side still: with anchor 0, pivot 0.5 and 20 more units, the place moves
    // by 10 and the left edge stays. The asked size is left alone.
    if (ParentRect()) anchored[axis] += (pivot[axis] - anchorMin[axis]) * change;
    Moved();
}
void RectTransform::PlaceAt(int axis, float position, float size, float scale) {
    SetAnchors({0, 1}, {0, 1});
    float used = size * scale;
    // Counts down from the top for y, hence the minus. Position 10, size 100, scale 0.5 and pivot
    // 0.5 take 50 units: x becomes 35 and y -35, while the extent stays 100.
    float place = axis ? -position - (1 - pivot.y) * used : position + pivot.x * used;
    if (extent[axis] == size && anchored[axis] == place) return;
    extent[axis] = size;
    anchored[axis] = place;
    Moved();
}
void RectTransform::SetUnit(float length) {
    if (unit == length) return;
    unit = length;
    Moved();
}

std::array<Vec3, 4> RectTransform::WorldCorners() const {
    Rect area = OwnRect();
    float right = area.x + area.width, top = area.y + area.height;
    return {ToWorld({area.x, area.y, 0}), ToWorld({area.x, top, 0}), ToWorld({right, top, 0}),
            ToWorld({right, area.y, 0})};
}

// ---- what lies on the object ----
template <class T> static void Note(T*& first, const Component* part) {
    // The first match in component order wins; later ones of the same type are passed over.
    if (!first) first = Cast<T>(part);
}
static bool AnswersTouches(const Component* part) {
    return Cast<IPointerDown>(part) || Cast<IPointerUp>(part) || Cast<IPointerClick>(part) ||
           Cast<IPointerEnter>(part) || Cast<IPointerLeave>(part) || Cast<IDrag>(part);
}
const RectParts& RectTransform::Parts() const {
    // Valid while the object's makeup number is unchanged. Otherwise the same RectParts is filled
    // anew, so references handed out earlier show the new content. Its pointers own nothing.
    if (parts && parts->makeup == object->makeup) return *parts;
    if (!parts) parts = std::make_unique<RectParts>();
    *parts = {};
    parts->makeup = object->makeup;
    for (auto& part : object->components) {
        Note(parts->graphic, part.get());
        Note(parts->group, part.get());
        Note(parts->element, part.get());
        Note(parts->canvasGroup, part.get());
        Note(parts->canvas, part.get());
        Note(parts->burst, part.get());
        Note(parts->pressable, part.get());
        parts->answersTouches |= AnswersTouches(part.get());
        parts->scrolls |= Cast<ScrollView>(part.get()) != nullptr;
    }
    return *parts;
}

// The two properties go through the setters and so call Moved(); the fields name the members
// themselves.
void RectTransform::Describe(TypeBuilder<RectTransform>& type) {
    type.Base<Transform>()
        .Property("AnchorMin", &RectTransform::AnchorMin, &RectTransform::SetAnchorMin)
        .Property("AnchorMax", &RectTransform::AnchorMax, &RectTransform::SetAnchorMax)
        .Field("anchorMin", &RectTransform::anchorMin)
        .Field("anchorMax", &RectTransform::anchorMax)
        .Field("pivot", &RectTransform::pivot)
        .Field("anchored", &RectTransform::anchored)
        .Field("extent", &RectTransform::extent)
        .Field("asked", &RectTransform::asked)
        .Field("clips", &RectTransform::clips)
        .Field("depth", &RectTransform::depth);
}
REGISTER_TYPE(RectTransform);
} // namespace Engine

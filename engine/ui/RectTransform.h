#pragma once
#include <array>

#include "engine/objects/Transform.h"

namespace Engine {
struct RectParts;

// A rectangle of a screen: it hangs on anchors in the rectangle above it. Its position is its pivot's.
class RectTransform : public Transform {
public:
    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    Vec2 Anchored() const { return anchored; } // from the anchors to the pivot
    Vec2 Size() const;
    Vec2 OffsetMin() const { return anchored - pivot * extent; } // from the lower left anchor to the corner
    Vec2 OffsetMax() const { return anchored + (Vec2(1) - pivot) * extent; }
    void SetAnchors(Vec2 min, Vec2 max);
    void SetAnchorMin(Vec2 min) { SetAnchors(min, anchorMax); }
    void SetAnchorMax(Vec2 max) { SetAnchors(anchorMin, max); }
    void SetPivot(Vec2 v);
    void MovePivot(Vec2 v); // the area stays where it is
    void SetAnchored(Vec2 v);
    void SetSize(Vec2 v);
    void SetOffsetMin(Vec2 v);
    void SetOffsetMax(Vec2 v);
    void SetLocalPosition(Vec3 place) override;

    // An axis for which nobody has said a size is as large as its content: see Layout.
    bool FitsContent(int axis) const { return asked[axis] < 0 && !Stretches(axis); }
    void FitContent(int axis) { asked[axis] = -1; }
    bool Stretches(int axis) const { return anchorMin[axis] != anchorMax[axis]; }
    void Resize(int axis, float size); // for layouts: away from its anchor, and remembered by nobody
    // Places it in the rectangle above, from its left or top edge; only as much of the size as `scale` is taken.
    void PlaceAt(int axis, float position, float size, float scale = 1);
    void SetUnit(float length); // of its units in those around it: for canvases
    bool clips = false;         // children end at its edge

    Rect OwnRect() const;                     // the origin is the pivot
    std::array<Vec3, 4> WorldCorners() const; // bottom left, top left, top right, bottom right
    RectTransform* ParentRect() const;
    static RectTransform* Of(Transform* transform); // none if it is no rectangle
    const RectParts& Parts() const;                 // what lies on the same object

    static void Describe(TypeBuilder<RectTransform>& type);
    RectTransform();
    ~RectTransform() override;

protected:
    void Arrange() const override;

private:
    friend struct Layout;
    Vec2 AnchorPoint() const; // where the anchored place counts from, in the parent's own coordinates
    Vec2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f}, anchored{0};
    Vec2 extent{0}; // how much larger than the area between the anchors
    Vec2 asked{-1}; // the size that data or code gave it; below zero: none
    float depth = 0;
    std::uint64_t laidOut = 0; // what the layout was reckoned from
    mutable std::unique_ptr<RectParts> parts;
};
} // namespace Engine

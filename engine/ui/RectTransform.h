#pragma once
#include <array>

#include "engine/objects/Transform.h"

namespace Engine {
// A rectangle of a screen: it hangs on anchors in the rectangle above it. Its position is its pivot's.
class RectTransform : public Transform {
public:
    Vec2 AnchorMin() const { return anchorMin; }
    Vec2 AnchorMax() const { return anchorMax; }
    Vec2 Pivot() const { return pivot; }
    Vec2 Anchored() const { return anchored; } // from the anchors to the pivot
    Vec2 Size() const;
    Vec2 OffsetMin() const { return anchored - pivot * extent; } // from the lower left anchor to the corner
    Vec2 OffsetMax() const { return anchored + (Vec2(1) - pivot) * extent; }
    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 v);
    void SetAnchored(Vec2 v);
    void SetSize(Vec2 v);
    void SetOffsetMin(Vec2 v);
    void SetOffsetMax(Vec2 v);
    void SetLocalPosition(Vec3 place) override;

    Rect OwnRect() const;                     // the origin is the pivot
    std::array<Vec3, 4> WorldCorners() const; // bottom left, top left, top right, bottom right
    RectTransform* ParentRect() const;

    static void Describe(TypeBuilder<RectTransform>& type);

protected:
    void Arrange() const override;

private:
    Vec2 AnchorPoint() const; // where the anchored place counts from, in the parent's own coordinates
    Vec2 anchorMin{0.5f}, anchorMax{0.5f}, pivot{0.5f}, anchored{0};
    Vec2 extent{0}; // how much larger than the area between the anchors
    float depth = 0;
};
} // namespace Engine

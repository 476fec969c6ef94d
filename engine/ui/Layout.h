#pragma once
#include "engine/ui/RectTransform.h"

namespace Engine {
struct Extent {
    float least = 0, preferred = 0, flexible = 0;
};
struct LayoutElement : Component {
    Extent width{-1, -1, -1}, height{-1, -1, -1}; // negative: not said
    bool ignored = false;
    static void Describe(TypeBuilder<LayoutElement>& type);
};
// Places its children. Passes run in this order: measure x, place x, measure y, place y (a text's height needs its
// width).
class LayoutGroup : public Component {
public:
    int left = 0, right = 0, top = 0, bottom = 0;
    int alignment = 0;                       // 0 upper left, row by row, 8 lower right
    vector<RectTransform*> Children() const; // those that count: active, not ignored, in order
    virtual void MeasureX() = 0;
    virtual void MeasureY() = 0;
    virtual void PlaceX() = 0;
    virtual void PlaceY() = 0;
    void MarkDirty();
    Extent Total(int axis) const { return totals[axis]; }
    static void Describe(TypeBuilder<LayoutGroup>& type);

protected:
    void Report(int axis, Extent total) { totals[axis] = total; }
    void Place(RectTransform& child, int axis, float position); // from the left, or from the top
    void Place(RectTransform& child, int axis, float position, float size, float scale = 1);

private:
    Extent totals[2];
};
struct Layout {
    static Extent Measure(const RectTransform& node, int axis);
    static void MarkDirty(RectTransform& node);  // laid out once before drawing
    static void RebuildNow(RectTransform& node); // or at once
};
} // namespace Engine

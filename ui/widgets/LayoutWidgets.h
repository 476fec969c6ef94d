#pragma once
#include "engine/objects/Event.h"
#include "engine/types/EnumNames.h"
#include "engine/ui/Layout.h"
#include "ui/Names.h"

namespace Tovan::UI {
// Lines of a fixed number of children; each line sizes them as a single row or column would.
class FlexibleGridLayoutGroup : public LayoutGroup {
public:
    enum Axis { Horizontal, Vertical } startAxis = Horizontal; // along which the children of a line follow each other
    int constraintCount = 0;                                   // children in a line; 0: all
    Gaps spacing;
    bool childForceExpandWidth = true, childForceExpandHeight = true;
    bool childControlWidth = true, childControlHeight = true;
    bool childScaleWidth = false, childScaleHeight = false;

    void MeasureX() override { Measure(0); }
    void MeasureY() override { Measure(1); }
    void PlaceX() override { Place(0); }
    void PlaceY() override { Place(1); }
    std::uint64_t Rules() const override;
    static void Describe(TypeBuilder<FlexibleGridLayoutGroup>& type);

private:
    using LayoutGroup::Place;
    using Line = span<RectTransform* const>;
    bool Crosses(int axis) const { return (startAxis == Vertical) != (axis == 1); } // lines are stacked along it
    vector<Line> Lines(const vector<RectTransform*>& children) const;
    float Scale(const RectTransform& child, int axis) const;
    Extent SizeOf(const RectTransform& child, int axis) const;
    Extent LineTotal(Line line, int axis) const;
    void Measure(int axis);
    void Place(int axis);
    void PlaceAlong(int axis);
    void PlaceStacked(int axis);
    void PlaceChild(RectTransform& child, int axis, float position, float size);
};
constexpr auto& Names(FlexibleGridLayoutGroup::Axis) {
    return Engine::namesOf<FlexibleGridLayoutGroup::Horizontal, FlexibleGridLayoutGroup::Vertical>;
}

// Lays out an ancestor of its target at once.
class LayoutRebuild : public Component {
public:
    Ref<RectTransform> target;
    int ancestorIndex = 0; // 0: the target itself
    virtual void Rebuild();
    void RebuildOnEndFrame();
    void RebuildNextFrame(); // two frames later
    static void Describe(TypeBuilder<LayoutRebuild>& type);

protected:
    RectTransform* Ancestor() const;
};
class LayoutRebuildHelper : public LayoutRebuild {
public:
    bool immediate = true; // else with the frame's layout
    void Rebuild() override;
    static void Describe(TypeBuilder<LayoutRebuildHelper>& type);
};
} // namespace Tovan::UI

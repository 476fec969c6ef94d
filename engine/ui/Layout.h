#pragma once
#include "engine/ui/Alignment.h"
#include "engine/ui/RectTransform.h"

namespace Engine {
struct Extent {
    float least = 0, preferred = 0, flexible = 0;
    static void Describe(TypeBuilder<Extent>& type);
};
// What a rectangle wants of the layout that places it, beyond its size or content.
struct LayoutElement : Component {
    Extent width{-1, -1, -1}, height{-1, -1, -1}; // negative: not said
    bool ignored = false;                         // not laid out
    static void Describe(TypeBuilder<LayoutElement>& type);
};
// Places its children. Passes run in this order: measure x, place x, measure y, place y (a text's height needs its
// width); all measuring from the innermost group outwards, all placing from the outermost inwards.
class LayoutGroup : public Component {
public:
    Sides pad;
    Alignment align;
    vector<RectTransform*> Children() const; // those that count: active, not ignored, in order
    virtual void MeasureX() = 0;
    virtual void MeasureY() = 0;
    virtual void PlaceX() = 0;
    virtual void PlaceY() = 0;
    void MarkDirty();
    virtual std::uint64_t Rules() const;                  // another number when it would place its children otherwise
    Extent Total(int axis) const { return totals[axis]; } // with the distances to the edges
    static void Describe(TypeBuilder<LayoutGroup>& type);

protected:
    void Report(int axis, Extent total) { totals[axis] = total; }
    void Place(RectTransform& child, int axis, float position); // from the left, or from the top
    void Place(RectTransform& child, int axis, float position, float size, float scale = 1);

private:
    Extent totals[2];
};
// One after the other; what is left goes to those that grow.
class LineGroup : public LayoutGroup {
public:
    float gap = 0;
    bool stretch = false; // children are as wide as the column, as high as the row
    void MeasureX() override { Measure(0); }
    void MeasureY() override { Measure(1); }
    void PlaceX() override { Place(0); }
    void PlaceY() override { Place(1); }
    std::uint64_t Rules() const override;
    static void Describe(TypeBuilder<LineGroup>& type);

protected:
    explicit LineGroup(int along) : along(along) {}

private:
    void Measure(int axis);
    void Place(int axis);
    void PlaceAlong();
    void PlaceAcross();
    int along;
};
struct Row : LineGroup {
    Row() : LineGroup(0) { align = {0, 1}; }
    static void Describe(TypeBuilder<Row>& type) { type.Base<LineGroup>(); }
};
struct Column : LineGroup {
    Column() : LineGroup(1) { align = {1, 0}; }
    static void Describe(TypeBuilder<Column>& type) { type.Base<LineGroup>(); }
};
// Cells of one size, filled row by row.
class Grid : public LayoutGroup {
public:
    int columns = 0; // 0: as many as there is room for
    Vec2 cell{100};
    Gaps gap;
    Grid() { align = {1, 0}; }
    void MeasureX() override;
    void MeasureY() override;
    void PlaceX() override { Place(0); }
    void PlaceY() override { Place(1); }
    std::uint64_t Rules() const override;
    static void Describe(TypeBuilder<Grid>& type);

private:
    int Columns(int children) const;
    void Place(int axis);
};

struct Layout {
    static Extent Measure(const RectTransform& node, int axis);
    static void MarkDirty(RectTransform& node);  // laid out once before drawing
    static void RebuildNow(RectTransform& node); // or at once, with all below it
    static void Update(RectTransform& canvas);   // what has changed since the last time; done before every drawing

private:
    static void Remember(RectTransform& node);
    static void FindChanges(RectTransform& node, vector<RectTransform*>& tops);
};
} // namespace Engine

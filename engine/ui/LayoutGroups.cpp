/*
 * Measures and places the children of rows, columns and grids. Measuring reports a total including
 * the padding, which the parent or the node itself uses for its size; placing then reads the size
 * the node really got and spreads the children over it. Placing on an axis therefore needs the
 * node's own size on that axis to be final, and a grid's height can only be measured once its
 * width is.
 */
#include <algorithm>
#include <cmath>

#include "engine/ui/Fingerprint.h"
#include "engine/ui/Layout.h"

namespace Engine {
static float RoomIn(const LayoutGroup& group, int axis) {
    return static_cast<RectTransform&>(*group.transform).Size()[axis] - group.pad.Both(axis);
}

// ---- rows and columns ----
void LineGroup::Measure(int axis) {
    Extent total;
    int count = 0;
    for (RectTransform* child : Children()) {
        Extent wanted = Layout::Measure(*child, axis);
        // Across the line the largest child decides; along it the sizes add up, with a gap before
        // every child but the first.
        if (axis != along) {
            total.least = std::max(total.least, wanted.least);
            total.preferred = std::max(total.preferred, wanted.preferred);
            continue;
        }
        float space = count++ ? gap : 0;
        total.least += wanted.least + space;
        total.preferred += wanted.preferred + space;
    }
    total.least += pad.Both(axis);
    total.preferred += pad.Both(axis);
    Report(axis, total);
}
void LineGroup::Place(int axis) {
    if (axis == along)
        PlaceAlong();
    else
        PlaceAcross();
}
// What is missing is taken from those that can shrink, each by the same share of what it can give.
void LineGroup::PlaceAlong() {
    auto children = Children();
    vector<Extent> wanted;
    Extent sum;
    for (RectTransform* child : children) {
        Extent each = wanted.emplace_back(Layout::Measure(*child, along));
        sum = {sum.least + each.least, sum.preferred + each.preferred, sum.flexible + each.flexible};
    }
    // The maximum keeps the unsigned count from wrapping round when there are no children.
    float room = RoomIn(*this, along) - gap * float(std::max<std::size_t>(children.size(), 1) - 1);
    float left = room - sum.preferred, canGive = sum.preferred - sum.least;
    // Preferred sizes 100 and 200, least 50 and 150, in a room of 250: 50 is missing of the 100
    // that can be given, so shrunk is 0.5 and the sizes are 75 and 175. The cap at 1 keeps
    // children at their least size, even if they then overflow.
    float shrunk = left < 0 && canGive > 0 ? std::min(-left / canGive, 1.f) : 0;
    // With a room of 400 and flexible 1 and 3, the 100 left over makes grown 25, so the same
    // children get 125 and 275.
    float grown = left > 0 && sum.flexible > 0 ? left / sum.flexible : 0;
    float used = sum.preferred - shrunk * canGive + grown * sum.flexible;
    // What nobody has taken up goes before the first child according to the alignment; once
    // children have grown, nothing is left to share.
    float place = pad.Start(along) + (room - used) * align.Share(along);
    for (std::size_t i = 0; i < children.size(); ++i) {
        const Extent& each = wanted[i];
        float size = each.preferred - shrunk * (each.preferred - each.least) + grown * each.flexible;
        LayoutGroup::Place(*children[i], along, place, size);
        place += size + gap;
    }
}
void LineGroup::PlaceAcross() {
    int across = 1 - along;
    float room = RoomIn(*this, across);
    for (RectTransform* child : Children()) {
        float size = Layout::Measure(*child, across).preferred;
        // A child that fits its content is held to the room, so a long text in a column wraps and
        // its height is measured at that width. A child of fixed size may stick out.
        if (stretch || (child->FitsContent(across) && size > room)) size = room;
        LayoutGroup::Place(*child, across, pad.Start(across) + (room - size) * align.Share(across), size);
    }
}
std::uint64_t LineGroup::Rules() const {
    return Fingerprint().Add(LayoutGroup::Rules()).Add(gap).Add(std::uint64_t(stretch)).value;
}
void LineGroup::Describe(TypeBuilder<LineGroup>& type) {
    type.Base<LayoutGroup>().Field("gap", &LineGroup::gap).Field("stretch", &LineGroup::stretch);
}
REGISTER_TYPE(Row);
REGISTER_TYPE(Column);

// ---- grids ----
int Grid::Columns(int children) const {
    float step = cell.x + gap.x;
    // The last cell needs no gap after it, hence the added one: a room of 320 with cells of 100
    // and gaps of 10 gives 330 / 110 = 3 columns.
    int fitting = step > 0 ? int(std::max((RoomIn(*this, 0) + gap.x) / step, 1.f)) : 1;
    // Never more columns than children, so that a short row is aligned by its real width, and at
    // least 1 because callers divide by it.
    return std::max(std::min(columns > 0 ? columns : fitting, children), 1);
}
static float Length(int cells, float cell, float gap) {
    return cells > 0 ? float(cells) * (cell + gap) - gap : 0;
}
void Grid::MeasureX() {
    int count = int(Children().size());
    // Without a fixed number of columns the grid asks for one long row, as Columns() would need
    // the width that is only being worked out here.
    float total = pad.Both(0) + Length(columns > 0 ? std::min(columns, count) : count, cell.x, gap.x);
    Report(0, {total, total, 0});
}
void Grid::MeasureY() {
    int count = int(Children().size()), across = Columns(count);
    float total = pad.Both(1) + Length((count + across - 1) / across, cell.y, gap.y);
    Report(1, {total, total, 0});
}
void Grid::Place(int axis) {
    auto children = Children();
    int count = int(children.size()), across = Columns(count);
    int cells = axis ? (count + across - 1) / across : across;
    float start =
        pad.Start(axis) + (RoomIn(*this, axis) - Length(cells, cell[axis], gap.Along(axis))) * align.Share(axis);
    for (int i = 0; i < count; ++i) {
        // With 3 across, child 4 lands in column 4 % 3 = 1 and row 4 / 3 = 1. The block is aligned
        // as a whole, so an unfinished last row begins at its left edge.
        int index = axis ? i / across : i % across;
        LayoutGroup::Place(*children[std::size_t(i)], axis, start + float(index) * (cell[axis] + gap.Along(axis)),
                           cell[axis]);
    }
}
std::uint64_t Grid::Rules() const {
    return Fingerprint().Add(LayoutGroup::Rules()).Add(cell).Add(Vec2(gap.x, gap.y)).Add(std::uint64_t(columns)).value;
}
void Grid::Describe(TypeBuilder<Grid>& type) {
    type.Base<LayoutGroup>().Field("columns", &Grid::columns).Field("cell", &Grid::cell).Field("gap", &Grid::gap);
}
REGISTER_TYPE(Grid);
} // namespace Engine

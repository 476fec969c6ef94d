#include "ui/widgets/LayoutWidgets.h"

#include <algorithm>

#include "engine/ui/Fingerprint.h"
#include "foundation/CoroutineUtils.h"
#include "foundation/Logger.h"

namespace Tovan::UI {
vector<FlexibleGridLayoutGroup::Line> FlexibleGridLayoutGroup::Lines(const vector<RectTransform*>& children) const {
    std::size_t count = constraintCount > 0 ? std::size_t(constraintCount) : std::max<std::size_t>(children.size(), 1);
    vector<Line> lines;
    for (std::size_t first = 0; first < children.size(); first += count)
        lines.push_back(Line(children).subspan(first, std::min(count, children.size() - first)));
    return lines;
}
float FlexibleGridLayoutGroup::Scale(const RectTransform& child, int axis) const {
    return (axis ? childScaleHeight : childScaleWidth) ? child.LocalScale()[axis] : 1;
}
Extent FlexibleGridLayoutGroup::SizeOf(const RectTransform& child, int axis) const {
    Extent size;
    if (axis ? childControlHeight : childControlWidth)
        size = Layout::Measure(child, axis);
    else
        size.least = size.preferred = child.Size()[axis];
    if (axis ? childForceExpandHeight : childForceExpandWidth) size.flexible = std::max(size.flexible, 1.f);
    return size;
}
Extent FlexibleGridLayoutGroup::LineTotal(Line line, int axis) const {
    Extent total;
    for (RectTransform* child : line) {
        Extent size = SizeOf(*child, axis);
        float scale = Scale(*child, axis);
        if (Crosses(axis)) {
            total.least = std::max(total.least, size.least * scale);
            total.preferred = std::max(total.preferred, size.preferred * scale);
            total.flexible = std::max(total.flexible, size.flexible * scale);
        } else {
            float gap = child == line.front() ? 0 : spacing.Along(axis);
            total.least += size.least * scale + gap;
            total.preferred += size.preferred * scale + gap;
            total.flexible += size.flexible * scale;
        }
    }
    total.preferred = std::max(total.least, total.preferred);
    return total;
}
void FlexibleGridLayoutGroup::Measure(int axis) {
    auto children = Children();
    auto lines = Lines(children);
    Extent total;
    for (Line line : lines) {
        Extent size = LineTotal(line, axis);
        if (Crosses(axis)) {
            float gap = line.data() == lines.front().data() ? 0 : spacing.Along(axis);
            total.least += size.least + gap;
            total.preferred += size.preferred + gap;
            total.flexible += size.flexible;
        } else {
            total.least = std::max(total.least, size.least);
            total.preferred = std::max(total.preferred, size.preferred);
            total.flexible = std::max(total.flexible, size.flexible);
        }
    }
    total.least += pad.Both(axis);
    total.preferred = std::max(total.least, total.preferred + pad.Both(axis));
    Report(axis, total);
}

void FlexibleGridLayoutGroup::Place(int axis) {
    if (Crosses(axis))
        PlaceStacked(axis);
    else
        PlaceAlong(axis);
}
void FlexibleGridLayoutGroup::PlaceChild(RectTransform& child, int axis, float position, float size) {
    if (axis ? childControlHeight : childControlWidth)
        Place(child, axis, position, size, Scale(child, axis));
    else
        Place(child, axis, position + (size - child.Size()[axis]) * align.Share(axis));
}
// How far between its least and preferred size everything is, and what is left for those that grow.
struct LineRoom {
    float between = 0, growth = 0, left = 0;
    LineRoom(Extent total, float room) {
        if (total.least != total.preferred)
            between = std::clamp((room - total.least) / (total.preferred - total.least), 0.f, 1.f);
        if (room <= total.preferred) return;
        if (total.flexible > 0)
            growth = (room - total.preferred) / total.flexible;
        else
            left = room - total.preferred;
    }
    float Of(Extent size) const {
        return size.least + between * (size.preferred - size.least) + growth * size.flexible;
    }
};
static float OwnSize(const LayoutGroup& group, int axis) {
    return static_cast<RectTransform&>(*group.transform).Size()[axis];
}
void FlexibleGridLayoutGroup::PlaceAlong(int axis) {
    float inner = OwnSize(*this, axis) - pad.Both(axis);
    auto children = Children();
    for (Line line : Lines(children)) {
        LineRoom room(LineTotal(line, axis), inner);
        float position = pad.Start(axis) + room.left * align.Share(axis);
        for (RectTransform* child : line) {
            float size = room.Of(SizeOf(*child, axis));
            PlaceChild(*child, axis, position, size);
            position += size * Scale(*child, axis) + spacing.Along(axis);
        }
    }
}
void FlexibleGridLayoutGroup::PlaceStacked(int axis) {
    Extent total = Total(axis);
    total.least -= pad.Both(axis);
    total.preferred -= pad.Both(axis);
    LineRoom room(total, OwnSize(*this, axis) - pad.Both(axis));
    float position = pad.Start(axis) + room.left * align.Share(axis);
    auto children = Children();
    for (Line line : Lines(children)) {
        float extent = room.Of(LineTotal(line, axis));
        for (RectTransform* child : line) {
            float size = room.Of(SizeOf(*child, axis));
            PlaceChild(*child, axis, position + (extent - size * Scale(*child, axis)) * align.Share(axis), size);
        }
        position += extent + spacing.Along(axis);
    }
}
std::uint64_t FlexibleGridLayoutGroup::Rules() const {
    Fingerprint rules;
    rules.Add(LayoutGroup::Rules()).Add(Vec2(spacing.x, spacing.y)).Add(std::uint64_t(constraintCount));
    for (bool flag : {startAxis == Vertical, childForceExpandWidth, childForceExpandHeight, childControlWidth,
                      childControlHeight, childScaleWidth, childScaleHeight})
        rules.Add(std::uint64_t(flag));
    return rules.value;
}
void FlexibleGridLayoutGroup::Describe(TypeBuilder<FlexibleGridLayoutGroup>& type) {
    type.Base<LayoutGroup>()
        .Field("startAxis", &FlexibleGridLayoutGroup::startAxis)
        .Field("constraintCount", &FlexibleGridLayoutGroup::constraintCount)
        .Field("spacing", &FlexibleGridLayoutGroup::spacing)
        .Field("childForceExpandWidth", &FlexibleGridLayoutGroup::childForceExpandWidth)
        .Field("childForceExpandHeight", &FlexibleGridLayoutGroup::childForceExpandHeight)
        .Field("childControlWidth", &FlexibleGridLayoutGroup::childControlWidth)
        .Field("childControlHeight", &FlexibleGridLayoutGroup::childControlHeight)
        .Field("childScaleWidth", &FlexibleGridLayoutGroup::childScaleWidth)
        .Field("childScaleHeight", &FlexibleGridLayoutGroup::childScaleHeight);
}
REGISTER_TYPE(FlexibleGridLayoutGroup);

// ---- rebuilding ----
RectTransform* LayoutRebuild::Ancestor() const {
    RectTransform* node = target.Get();
    for (int i = 0; i < ancestorIndex && node && node->ParentRect(); ++i) node = node->ParentRect();
    return node;
}
void LayoutRebuild::Rebuild() {
    if (RectTransform* node = Ancestor()) Layout::RebuildNow(*node);
}
void LayoutRebuild::RebuildOnEndFrame() {
    CoroutineUtils::WaitForEndOfFrame(*this, [this] { Rebuild(); });
}
void LayoutRebuild::RebuildNextFrame() {
    CoroutineUtils::WaitForFrames(*this, 2, [this] { Rebuild(); });
}
void LayoutRebuild::Describe(TypeBuilder<LayoutRebuild>& type) {
    type.Base<Component>()
        .Field("target", &LayoutRebuild::target)
        .Field("ancestorIndex", &LayoutRebuild::ancestorIndex)
        .Method("Rebuild", &LayoutRebuild::Rebuild)
        .Method("RebuildOnEndFrame", &LayoutRebuild::RebuildOnEndFrame)
        .Method("RebuildNextFrame", &LayoutRebuild::RebuildNextFrame);
}
REGISTER_TYPE(LayoutRebuild);

void LayoutRebuildHelper::Rebuild() {
    RectTransform* node = Ancestor();
    if (!node)
        Logger::Error<LayoutRebuildHelper>("Ancestor is NULL");
    else if (immediate)
        Layout::RebuildNow(*node);
    else
        Layout::MarkDirty(*node);
}
void LayoutRebuildHelper::Describe(TypeBuilder<LayoutRebuildHelper>& type) {
    type.Base<LayoutRebuild>().Field("immediate", &LayoutRebuildHelper::immediate);
}
REGISTER_TYPE(LayoutRebuildHelper);
} // namespace Tovan::UI

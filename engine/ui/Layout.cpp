/*
 * Keeps rectangles laid out by redoing only the subtrees whose inputs changed. Layout::Update()
 * compares a fingerprint of each active node's inputs with the one kept in laidOut, climbs from a
 * changed node to the highest ancestor its size can affect, and rebuilds from there. A rebuild
 * finishes x before it starts y: on each axis groups are measured from the innermost outwards,
 * then placed from the top down. The new fingerprints are stored last, when the sizes they include
 * are final.
 */
#include "engine/ui/Layout.h"

#include <algorithm>

#include "engine/objects/SceneObject.h"
#include "engine/ui/Fingerprint.h"
#include "engine/ui/RectParts.h"

namespace Engine {
namespace {
template <class Call> void ForChildren(const RectTransform& node, Call call) {
    for (auto& child : node.object->children)
        if (child->ActiveSelf() && !child->IsDying())
            if (auto* rectangle = RectTransform::Of(child->transform)) call(*rectangle);
}
bool IsLaidOut(const RectTransform& child) {
    LayoutElement* element = child.Parts().element;
    return !element || !element->ignored;
}
// A disabled or dying group counts as none, so its node is then sized by its graphic or its
// largest child.
LayoutGroup* GroupOf(const RectTransform& node) {
    LayoutGroup* group = node.Parts().group;
    return group && group->IsEnabled() && !group->IsDying() ? group : nullptr;
}
float LargestChild(const RectTransform& node, int axis) {
    float largest = 0;
    ForChildren(node, [&](RectTransform& child) {
        // A child that stretches takes its size from this node, so counting it would make each
        // size depend on the other.
        if (!child.Stretches(axis) && IsLaidOut(child))
            largest = std::max(largest, Layout::Measure(child, axis).preferred);
    });
    return largest;
}
// A group's total is only as fresh as its last measuring, so MeasureBelow() has to come first. A
// graphic's height is asked for at the node's present width, which is why x must be placed before
// y is measured.
float Content(const RectTransform& node, int axis) {
    if (LayoutGroup* group = GroupOf(node)) return group->Total(axis).preferred;
    Graphic* graphic = node.Parts().graphic;
    float own = graphic ? (axis ? graphic->ContentSize(node.Size().x).y : graphic->ContentSize().x) : 0;
    return own > 0 ? own : LargestChild(node, axis);
}
float LeastShare(const RectParts& parts, int axis) { // texts are written smaller, scroll views show less
    if (parts.scrolls) return 0;
    return axis == 0 && parts.graphic && Cast<Text>(parts.graphic) ? smallestText : 1;
}
bool FollowsContent(const RectTransform& node) {
    return node.FitsContent(0) || node.FitsContent(1);
}

void MeasureBelow(const RectTransform& node, int axis) {
    // Children go first because a group's measuring reads the totals of the groups inside it,
    // through Layout::Measure() and Content().
    ForChildren(node, [axis](RectTransform& child) { MeasureBelow(child, axis); });
    LayoutGroup* group = GroupOf(node);
    if (!group) return;
    if (axis)
        group->MeasureY();
    else
        group->MeasureX();
}
void PlaceBelow(RectTransform& node, int axis, bool isPlaced) {
    // A node that its parent's group has just placed keeps the size it was given there; resizing
    // it to its content would undo a shrink or a stretch.
    if (!isPlaced && node.FitsContent(axis)) node.Resize(axis, Layout::Measure(node, axis).preferred);
    LayoutGroup* group = GroupOf(node);
    if (group && axis)
        group->PlaceY();
    else if (group)
        group->PlaceX();
    ForChildren(node, [axis, group](RectTransform& child) { PlaceBelow(child, axis, group && IsLaidOut(child)); });
}
// Whether a change of a child's size reaches this one.
bool DependsOnChildren(const RectTransform& node) {
    return GroupOf(node) || FollowsContent(node);
}
RectTransform& TopOfChange(RectTransform& node) {
    RectTransform* top = &node;
    // A text that fits its content, in a column that also does, in a plain panel of fixed size:
    // the climb goes from the text to the column and stops there, since the panel doesn't depend
    // on its children.
    while (FollowsContent(*top)) {
        RectTransform* above = top->ParentRect();
        if (!above || !DependsOnChildren(*above)) break;
        top = above;
    }
    return *top;
}
// All that its layout is reckoned from.
std::uint64_t BasisOf(const RectTransform& node) {
    Fingerprint basis;
    LayoutGroup* group = GroupOf(node);
    // Nothing here depends on content or children, so the fingerprint stays the same whatever
    // happens below.
    if (!group && !FollowsContent(node)) return basis.value;
    // With a group the graphic is left out, as Content() doesn't ask it then either. A node that
    // fits its width is fingerprinted by its unwrapped content, since its present width is a
    // result and not an input.
    if (group)
        basis.Add(node.Size()).Add(group->Rules());
    else if (Graphic* graphic = node.Parts().graphic)
        basis.Add(graphic->ContentSize(node.FitsContent(0) ? INFINITY : node.Size().x));
    ForChildren(node, [&basis](RectTransform& child) {
        basis.Add(&child).Add(child.Size());
        if (LayoutElement* element = child.Parts().element)
            basis.Add(std::uint64_t(element->ignored))
                .Add(Vec2(element->width.least, element->width.preferred))
                .Add(Vec2(element->height.least, element->height.preferred))
                .Add(Vec2(element->width.flexible, element->height.flexible));
    });
    return basis.value;
}
} // namespace

// ---- the layout as a whole ----
Extent Layout::Measure(const RectTransform& node, int axis) {
    Extent wanted;
    // A size asked for replaces the content and can't shrink, unless the LayoutElement below says
    // otherwise.
    if (node.asked[axis] >= 0)
        wanted.least = wanted.preferred = node.asked[axis];
    else {
        wanted.preferred = Content(node, axis);
        wanted.least = wanted.preferred * LeastShare(node.Parts(), axis);
    }
    LayoutElement* element = node.Parts().element;
    if (!element) return wanted;
    const Extent& said = axis ? element->height : element->width;
    if (said.preferred >= 0) wanted.preferred = said.preferred;
    if (said.least >= 0) wanted.least = said.least;
    if (said.flexible >= 0) wanted.flexible = said.flexible;
    // Least wins over preferred: a said least of 150 with a preferred of 100 gives 150 for both.
    wanted.preferred = std::max(wanted.preferred, wanted.least);
    return wanted;
}
void Layout::MarkDirty(RectTransform& node) {
    node.laidOut = 0;
}
void Layout::Remember(RectTransform& node) {
    node.laidOut = BasisOf(node);
    ForChildren(node, &Remember);
}
void Layout::RebuildNow(RectTransform& node) {
    // The order of the axes matters: heights are measured at the widths that the first round has
    // set.
    for (int axis : {0, 1}) {
        MeasureBelow(node, axis);
        PlaceBelow(node, axis, false);
    }
    Remember(node);
}
void Layout::FindChanges(RectTransform& node, vector<RectTransform*>& tops) {
    if (BasisOf(node) != node.laidOut) tops.push_back(&TopOfChange(node));
    ForChildren(node, [&tops](RectTransform& child) { FindChanges(child, tops); });
}
void Layout::Update(RectTransform& canvas) {
    static vector<RectTransform*> tops;
    tops.clear();
    FindChanges(canvas, tops);
    // Sorting by address only brings duplicates together, as several changed nodes may climb to
    // the same top.
    std::sort(tops.begin(), tops.end());
    tops.erase(std::unique(tops.begin(), tops.end()), tops.end());
    for (RectTransform* top : tops) {
        // A top below another top is skipped, because rebuilding the upper one lays out its whole
        // subtree anyway.
        auto covers = [top](RectTransform* other) { return other != top && top->IsAtOrBelow(*other); };
        if (std::none_of(tops.begin(), tops.end(), covers)) RebuildNow(*top);
    }
}

// ---- groups ----
vector<RectTransform*> LayoutGroup::Children() const {
    vector<RectTransform*> children;
    ForChildren(static_cast<RectTransform&>(*transform), [&children](RectTransform& child) {
        if (IsLaidOut(child)) children.push_back(&child);
    });
    return children;
}
// Subclasses add their own fields to this. A field that affects placing but is missing here could
// change without Update() noticing.
std::uint64_t LayoutGroup::Rules() const {
    return Fingerprint()
        .Add(Vec2(pad.left, pad.top))
        .Add(Vec2(pad.right, pad.bottom))
        .Add(std::uint64_t(align.Code()))
        .value;
}
void LayoutGroup::MarkDirty() {
    Layout::MarkDirty(static_cast<RectTransform&>(*transform));
}
void LayoutGroup::Place(RectTransform& child, int axis, float position) {
    child.PlaceAt(axis, position, child.Size()[axis]);
}
void LayoutGroup::Place(RectTransform& child, int axis, float position, float size, float scale) {
    child.PlaceAt(axis, position, size, scale);
}
void LayoutGroup::Describe(TypeBuilder<LayoutGroup>& type) {
    type.Base<Component>().Needs<RectTransform>().Field("pad", &LayoutGroup::pad).Field("align", &LayoutGroup::align);
}
REGISTER_TYPE(LayoutGroup);

void Extent::Describe(TypeBuilder<Extent>& type) {
    type.Field("least", &Extent::least).Field("preferred", &Extent::preferred).Field("flexible", &Extent::flexible);
}
void LayoutElement::Describe(TypeBuilder<LayoutElement>& type) {
    type.Base<Component>()
        .Needs<RectTransform>()
        .Field("width", &LayoutElement::width)
        .Field("height", &LayoutElement::height)
        .Field("ignored", &LayoutElement::ignored);
}
REGISTER_TYPE(LayoutElement);
} // namespace Engine

// The keys of an object that say where it is: "dock", "at", "size" ... in screens, "at", "turn", "scale" in the world.
#include "engine/assets/TreeReader.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace Engine {
namespace {
// The place is a share of the parent on each axis. An axis that fills spans the whole parent and
// ignores its place.
struct Dock { // from the lower left
    Vec2 place{0.5f};
    bool fills[2]{};
};
bool ReadData(const Node& node, Dock& dock) {
    if (!node.Is(Node::Text)) return false;
    string_view text = node.text;
    if (text == "safe" || text == "fill") {
        dock.fills[0] = dock.fills[1] = true;
        return true;
    }
    bool fills = text.starts_with("fill ");
    // What follows "fill " is read as an ordinary alignment. If that fails, the dock is left as it
    // was.
    if (fills) text.remove_prefix(5);
    Alignment align{1, 1};
    if (!Engine::ReadData(Node{.kind = Node::Text, .number = 0, .key = {}, .text = string(text), .items = {}}, align))
        return false;
    // The share of an alignment runs from the top, the dock's from the bottom, so y is turned
    // over.
    dock.place = {align.Share(0), 1 - align.Share(1)};
    // An align.x of 1 fills the width, which makes a horizontal strip; any other fills the height,
    // a strip standing at a side.
    if (fills) dock.fills[align.x == 1 ? 0 : 1] = true;
    return true;
}
// Three numbers, never two: those would be a place on the floor.
Vec3 Each(TreeReader& reader, const Node& node, string_view key, Vec3 otherwise) {
    // The key has to be present, since the result of Find() is used unchecked; Turn() and Scale()
    // both return early without it.
    if (node.Find(key)->items.size() == 3) return reader.Read<Vec3>(node, key, otherwise);
    reader.Complain(string(key).append(": can't be ").append(node.Find(key)->ToText()));
    return otherwise;
}
void Turn(TreeReader& reader, Transform& transform, const Node& node) {
    const Node* turn = node.Find("turn");
    if (!turn) return;
    // Only the parent decides: a canvas with no rectangle above it is turned as an object in the
    // world, even though it has a RectTransform itself.
    bool isFlat = transform.Parent() && RectTransform::Of(transform.Parent());
    if (turn->Is(Node::Number)) // it rolls on a screen and is the yaw in the world
        transform.SetLocalEuler(isFlat ? Vec3(0, 0, turn->number) : Vec3(0, turn->number, 0));
    else
        transform.SetLocalEuler(Each(reader, node, "turn", Vec3(0)));
}
void Scale(TreeReader& reader, Transform& transform, const Node& node) {
    const Node* scale = node.Find("scale");
    if (!scale) return;
    transform.SetLocalScale(scale->Is(Node::Number) ? Vec3(float(scale->number))
                                                    : Each(reader, node, "scale", Vec3(1)));
}
void Place(TreeReader& reader, RectTransform& rectangle, const Node& node) {
    Dock dock = reader.Read<Dock>(node, "dock");
    Vec2 at = reader.Read<Vec2>(node, "at"), size = reader.Read<Vec2>(node, "size");
    Sides margin = reader.Read<Sides>(node, "margin");
    Vec2 near(margin.left, margin.bottom), far(margin.right, margin.top);
    Vec2 anchorMin(0), anchorMax(0), low(0), high(0);
    for (int axis : {0, 1}) {
        float place = dock.place[axis];
        anchorMin[axis] = dock.fills[axis] ? 0 : place;
        anchorMax[axis] = dock.fills[axis] ? 1 : place;
        // "at" counts inwards from the edge docked to: up from the bottom, down from the top,
        // right from the left side, left from the right one. From the middle it counts to the
        // right and down.
        bool isInwardsUp = place == 0 || (place == 0.5f && axis == 0);
        // Docked to the right (place 1) with at 10 and size 100, low is -10 - 100 = -110 and high
        // is -10, so the rectangle ends 10 short of the parent's right edge. On a filled axis only
        // the margins count, and the far one is negated because it points inwards.
        low[axis] = dock.fills[axis] ? near[axis] : (isInwardsUp ? at[axis] : -at[axis]) - place * size[axis];
        high[axis] = dock.fills[axis] ? -far[axis] : low[axis] + size[axis];
    }
    rectangle.SetAnchors(anchorMin, anchorMax);
    rectangle.SetOffsetMin(low);
    rectangle.SetOffsetMax(high);
    // A size of 0 on an axis stands for the size of the content.
    for (int axis : {0, 1})
        if (size[axis] == 0) rectangle.FitContent(axis);
}
void PlaceInWorld(TreeReader& reader, Transform& transform, const Node& node) {
    if (auto* rectangle = RectTransform::Of(&transform)) {
        Vec2 size = reader.Read<Vec2>(node, "size");
        rectangle->SetSize(size);
        for (int axis : {0, 1})
            if (size[axis] == 0) rectangle->FitContent(axis);
    }
    // Without the key the position stays as it is, instead of being reset to zero.
    if (node.Find("at")) transform.SetLocalPosition(reader.Read<Vec3>(node, "at"));
}
void Ask(TreeReader& reader, SceneObject& object, const Node& node) {
    const Node *grow = node.Find("grow"), *loose = node.Find("loose");
    if (!grow && !loose) return;
    auto* element = object.Get<LayoutElement>();
    // An element the object already has is reused, so its other fields survive.
    if (!element) element = object.Add<LayoutElement>();
    // Both axes get the value, but a row or column uses only the one along its line.
    if (grow) element->width.flexible = element->height.flexible = reader.Read<float>(node, "grow");
    if (loose) element->ignored = reader.Read<bool>(node, "loose");
}
void ReadPlace(TreeReader& reader, SceneObject& object, const Node& node) {
    Transform& transform = *object.transform;
    auto* rectangle = RectTransform::Of(&transform);
    if (rectangle) rectangle->SetPivot(reader.Read<Vec2>(node, "pivot", Vec2(0.5f)));
    // A canvas without a dock is placed in the world, unless it lies inside another rectangle;
    // then it is laid out flat like any other child.
    bool isInWorld = node.Find("Canvas") && !node.Find("dock");
    bool isFlat = rectangle && (rectangle->ParentRect() || !isInWorld);
    if (isFlat)
        Place(reader, *rectangle, node);
    else
        PlaceInWorld(reader, transform, node);
    Turn(reader, transform, node);
    Scale(reader, transform, node);
    // The keys from here on need a rectangle; on other objects they have no effect.
    if (!rectangle) return;
    Ask(reader, object, node);
    if (node.Find("clip")) rectangle->clips = reader.Read<bool>(node, "clip");
    const Node* dock = node.Find("dock");
    if (!dock || dock->text != "safe") return;
    auto* safe = object.Add<SafeArea>();
    // This has to follow Place(): "safe" fills both axes, so the offsets set there are just the
    // margins. The upper ones are negated back into inward distances.
    safe->low = rectangle->OffsetMin();
    safe->high = -rectangle->OffsetMax();
}
const ObjectKeys placeKeys({"dock", "at", "size", "margin", "pivot", "scale", "turn", "clip", "grow", "loose"},
                           &ReadPlace);
} // namespace
} // namespace Engine

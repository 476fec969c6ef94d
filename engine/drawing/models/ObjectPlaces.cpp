// Keys of objects that stand in the world: "at", "turn", "scale", "bone". Those of screens are read by the layout.
#include "engine/assets/TreeReader.h"
#include "engine/ui/RectTransform.h"

namespace Engine {
static void ReadScale(TreeReader& reader, Transform& place, const Node& scale) {
    Vec3 each(scale.Float(1));
    if (scale.Is(Node::Number) || (scale.items.size() == 3 && ReadData(scale, each)))
        place.SetLocalScale(each);
    else
        reader.Complain("scale: " + scale.ToText() + " is no size");
}
static void ReadTurn(TreeReader& reader, Transform& place, const Node& turn) {
    Vec3 angles(0, turn.Float(), 0); // one number is the yaw
    if (turn.Is(Node::Number) || (turn.items.size() == 3 && ReadData(turn, angles)))
        place.SetLocalEuler(angles);
    else
        reader.Complain("turn: " + turn.ToText() + " is no turn");
}
static void HangOnBone(TreeReader& reader, SceneObject& object, const string& bone) {
    SceneObject* piece = nullptr;
    for (std::size_t i = 0; object.parent && i < object.parent->components.size() && !piece; ++i)
        piece = object.parent->components[i]->Piece(bone);
    if (piece)
        object.transform->SetParent(piece->transform, false);
    else
        reader.Complain("bone: nothing above it has a bone \"" + bone + "\"");
}
static void ReadPlace(TreeReader& reader, SceneObject& object, const Node& node) {
    if (dynamic_cast<RectTransform*>(object.transform)) return;
    Vec3 at(0);
    if (const Node* place = node.Find("at")) {
        if (!ReadData(*place, at)) reader.Complain("at: " + place->ToText() + " is no place");
        object.transform->SetLocalPosition(at);
    }
    if (const Node* turn = node.Find("turn")) ReadTurn(reader, *object.transform, *turn);
    if (const Node* scale = node.Find("scale")) ReadScale(reader, *object.transform, *scale);
    if (const Node* bone = node.Find("bone"))
        reader.Afterwards([&reader, &object, name = bone->text] { HangOnBone(reader, object, name); });
}
static const ObjectKeys worldPlaceKeys{{"at", "turn", "scale", "bone"}, &ReadPlace};
} // namespace Engine

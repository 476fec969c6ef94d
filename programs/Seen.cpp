#include "programs/Seen.h"

#include "engine/motion/Navigation.h"
#include "engine/ui/Graphics.h"
#include "engine/ui/Pointer.h"

using namespace Engine;

static string WithoutTags(string_view text) {
    string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        auto end = text[i] == '<' ? text.find('>', i) : text.npos;
        if (end == text.npos)
            plain += text[i];
        else {
            if (text.substr(i, 4) == "<br>") plain += ' ';
            i = end;
        }
    }
    return plain;
}
static bool IsOpaque(const SceneObject& object) {
    float alpha = 1;
    for (auto* above = &object; above; above = above->parent)
        if (auto* group = above->Get<CanvasGroup>()) alpha *= group->alpha;
    return alpha > 0.05f;
}
static bool IsOnScreen(const Rect& area) {
    Vec2 size = Screen::Size(), middle = area.Center();
    return area.width > 0 && area.height > 0 && middle.x >= 0 && middle.y >= 0 && middle.x < size.x &&
           middle.y < size.y;
}
std::vector<SeenText> VisibleTexts() {
    std::vector<SeenText> seen;
    for (Text* text : FindAll<Text>()) {
        Rect area = PixelArea(text->Rectangle());
        if (!text->text.empty() && IsOpaque(*text->object) && IsOnScreen(area))
            seen.push_back({WithoutTags(text->text), area});
    }
    return seen;
}

static void Collect(SceneObject& object, string_view name, vector<SceneObject*>& found) {
    if (object.IsDying()) return;
    if (object.name == name) found.push_back(&object);
    for (auto& child : object.children) Collect(*child, name, found);
}
vector<SceneObject*> ObjectsNamed(string_view name) {
    vector<SceneObject*> found;
    for (SceneObject* top : Scenes::Roots()) Collect(*top, name, found);
    return found;
}
string PathOf(const SceneObject& object) {
    Transform* above = object.transform->Parent();
    return (above ? PathOf(*above->object) + "/" : "") + object.name;
}

// Whether the finger would meet this object there, or something that lies on it or carries it.
static bool Answers(const SceneObject& object, Vec2 pixel) {
    SceneObject* hit = TouchedAt(pixel);
    return hit && (hit->transform->IsAtOrBelow(*object.transform) || object.transform->IsAtOrBelow(*hit->transform));
}
Vec2 TouchablePixel(const string& textOrName) {
    vector<SceneObject*> candidates;
    for (Text* text : FindAll<Text>())
        if (WithoutTags(text->text).find(textOrName) != string::npos) candidates.push_back(text->object);
    for (SceneObject* object : ObjectsNamed(textOrName)) candidates.push_back(object);
    for (SceneObject* object : candidates) {
        if (!object->ActiveInHierarchy()) continue;
        if (auto* rectangle = dynamic_cast<RectTransform*>(object->transform)) {
            Rect area = PixelArea(*rectangle);
            if (IsOnScreen(area) && Answers(*object, area.Center())) return area.Center();
        } else if (Camera* camera = Camera::Main()) {
            Vec2 pixel(camera->WorldToScreen(object->transform->Position()));
            if (IsOnScreen({pixel.x, pixel.y, 1, 1}) && !TouchedAt(pixel)) return pixel;
        }
    }
    throw std::runtime_error("nobody can touch " + textOrName + (candidates.empty() ? ": it isn't there" : ""));
}

SceneObject* ActiveNamed(const string& name) {
    for (SceneObject* object : ObjectsNamed(name))
        if (object->ActiveInHierarchy()) return object;
    throw std::runtime_error("there is no " + name);
}
Vec3 WayTo(Vec3 goal) {
    Vec3 from = ActiveNamed("Player")->transform->Position();
    vector<Vec3> corners = FindPath(from, goal);
    if (corners.empty()) corners = {goal}; // in a pit one walks straight ahead
    for (Vec3 corner : corners)
        if (GroundDistance(from, corner) > 0.3f) return Normalized({corner.x - from.x, 0, corner.z - from.z});
    return Vec3(0);
}

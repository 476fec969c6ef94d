#include "programs/Seen.h"

#include "engine/motion/Navigation.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphics.h"
#include "engine/ui/Pointer.h"
#include "game/digging/IRegionManager.h"
#include "game/digging/PlayerMovement.h"

using namespace Engine;
using namespace Tovan::Kz;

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
    for (auto* above = &object; above; above = above->parent) {
        if (auto* group = above->Get<CanvasGroup>()) alpha *= group->alpha;
        if (auto* canvas = above->Get<Canvas>(); canvas && !canvas->IsEnabled()) return false;
    }
    return alpha > 0.05f;
}
static bool IsCutOff(const SceneObject& object, Vec2 pixel) { // beyond the edge of its list
    for (auto* above = object.parent; above; above = above->parent)
        if (auto* frame = dynamic_cast<RectTransform*>(above->transform); frame && frame->clips)
            if (!PixelArea(*frame).Contains(pixel)) return true;
    return false;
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
        if (!text->text.empty() && IsOpaque(*text->object) && IsOnScreen(area) &&
            !IsCutOff(*text->object, area.Center()))
            seen.push_back({WithoutTags(text->text), area});
    }
    return seen;
}

// "Gate1/EntrancePoint": an object of that name anywhere below one of the other name.
static bool IsNamed(const SceneObject* object, string_view name) {
    auto cut = name.rfind('/');
    if (cut == string_view::npos) return object->name == name;
    if (object->name != name.substr(cut + 1)) return false;
    while ((object = object->parent))
        if (IsNamed(object, name.substr(0, cut))) return true;
    return false;
}
static void Collect(SceneObject& object, string_view name, vector<SceneObject*>& found) {
    if (object.IsDying()) return;
    if (IsNamed(&object, name)) found.push_back(&object);
    for (auto& child : object.children) Collect(*child, name, found);
}
vector<SceneObject*> ObjectsNamed(string_view name) {
    vector<SceneObject*> found;
    for (SceneObject* top : Scenes::Roots()) Collect(*top, name, found);
    return found;
}

// Whether the finger would meet this object there, or something that lies on it or carries it.
static bool Answers(const SceneObject& object, Vec2 pixel) {
    SceneObject* hit = TouchedAt(pixel);
    return hit && (hit->transform->IsAtOrBelow(*object.transform) || object.transform->IsAtOrBelow(*hit->transform));
}
std::optional<Vec2> TouchablePixel(const SceneObject& object) {
    if (!object.ActiveInHierarchy()) return std::nullopt;
    if (auto* rectangle = dynamic_cast<RectTransform*>(object.transform)) {
        Rect area = PixelArea(*rectangle);
        Vec2 middle = area.Center();
        if (IsOnScreen(area) && !IsCutOff(object, middle) && Answers(object, middle)) return middle;
    } else if (Camera* camera = Camera::Main()) {
        Vec2 pixel(camera->WorldToScreen(object.transform->Position()));
        if (IsOnScreen({pixel.x, pixel.y, 1, 1}) && !TouchedAt(pixel)) return pixel;
    }
    return std::nullopt;
}
Vec2 TouchablePixel(const string& textOrName) {
    vector<SceneObject*> candidates;
    for (Text* text : FindAll<Text>())
        if (WithoutTags(text->text).find(textOrName) != string::npos) candidates.push_back(text->object);
    for (SceneObject* object : ObjectsNamed(textOrName)) candidates.push_back(object);
    for (SceneObject* object : candidates)
        if (auto pixel = TouchablePixel(*object)) return *pixel;
    throw std::runtime_error("nobody can touch " + textOrName + (candidates.empty() ? ": it isn't there" : ""));
}

std::optional<Vec2> PixelBeside(const string& said, string_view name) {
    for (Text* text : FindAll<Text>()) {
        if (text->text != said) continue;
        vector<SceneObject*> found;
        for (auto* above = text->object->parent; above && found.empty(); above = above->parent)
            Collect(*above, name, found);
        if (found.empty()) continue;
        auto* rectangle = dynamic_cast<RectTransform*>(found.front()->transform);
        if (!rectangle || !found.front()->ActiveInHierarchy()) continue;
        Vec2 middle = PixelArea(*rectangle).Center();
        SceneObject* hit = TouchedAt(middle); // beyond the end of its list the popup is touched
        if (hit && hit->transform->IsAtOrBelow(*found.front()->transform)) return middle;
    }
    return std::nullopt;
}

SceneObject* ActiveNamed(const string& name) {
    for (SceneObject* object : ObjectsNamed(name))
        if (object->ActiveInHierarchy()) return object;
    throw std::runtime_error("there is no " + name);
}
// A pit is entered and left by its ladder; on its floor one walks straight ahead.
static vector<Vec3> CornersTo(Vec3 from, Vec3 goal) {
    if (Scenes::ActiveName() != "SceneDiggingSite") return FindPath(from, goal);
    auto ladders = ObjectsNamed("Ladder");
    bool isInPit = !ladders.empty() && from.y <= 0.5f, isGoalInPit = goal.y < 0;
    if (isInPit && isGoalInPit) return {goal};
    if (!isInPit && !isGoalInPit) return FindPath(from, goal);
    Vec3 ladder = ladders.front()->transform->Position(), beyond = ladder + Vec3(0, 0, isInPit ? 2 : -2);
    if (GroundDistance(from, ladder) < 0.6f) return {beyond};
    return isInPit ? vector{ladder} : FindPath(from, ladder);
}
static PlayerMovement& Figure() {
    if (auto* figure = FindFirst<PlayerMovement>()) return *figure;
    throw std::runtime_error("there is no player in this scene");
}
Vec3 WayTo(Vec3 goal) {
    PlayerMovement& player = Figure();
    Vec3 from = player.transform->Position();
    if (player.Mode == PlayerMovement::MoveMode::CLIMB) return {0, 0, goal.y < 0 ? -1 : 1};
    for (Vec3 corner : CornersTo(from, goal))
        if (GroundDistance(from, corner) > 0.3f) return Normalized({corner.x - from.x, 0, corner.z - from.z});
    return Vec3(0);
}

static IDiggingSite* OpenSite() {
    if (Scenes::ActiveName() != "SceneDiggingSite") return nullptr;
    return BaseApp::Instance->IApp::Get<IRegionManager>()->GetDS();
}
bool IsSomethingToDig() {
    auto* site = OpenSite();
    return site && site->HighestDiggingStrata() >= 0;
}
Vec3 WayToNextTile() {
    constexpr float reach = 0.9f;
    PlayerMovement& player = Figure();
    Vec3 from = player.transform->Position(), nearest(INFINITY);
    for (auto tile : OpenSite()->LiveTiles(OpenSite()->HighestDiggingStrata())) {
        Vec3 place = MapUtils::GetWorldTilePos(tile) - Vec3(0, 0.1f, 0);
        if (GroundDistance(from, place) < GroundDistance(from, nearest)) nearest = place;
    }
    bool isDigging = player.Mode == PlayerMovement::MoveMode::DIG;
    return isDigging && GroundDistance(from, nearest) < reach ? Vec3(0) : WayTo(nearest);
}

#include "programs/person/Finger.h"

#include "engine/drawing/Screen.h"
#include "engine/types/Format.h"
#include "engine/ui/Pointer.h"
#include "game/digging/PlayerMovement.h"
#include "programs/Seen.h"

using namespace Engine;
using Tovan::Kz::PlayerMovement;

void Finger::Wait(double seconds) {
    for (double end = Seconds() + seconds; Seconds() < end;) Steer(Vec3(0));
}
bool Finger::IsCovered() const {
    return TouchedAt(hand.Thumb());
}
bool Finger::Press(const string& textOrName) {
    try {
        hand.Tap(TouchablePixel(textOrName));
        return true;
    } catch (const std::exception&) {
        return false;
    }
}
bool Finger::Press(const SceneObject& object) {
    auto pixel = TouchablePixel(object);
    if (pixel) hand.Tap(*pixel);
    return pixel.has_value();
}
void Finger::GoBack() {
    hand.GoBack();
    Wait(0.5);
}
bool Finger::Seek(int pages, const std::function<bool()>& isFound) {
    Vec2 middle = Screen::Size() * 0.5f, half(0, Screen::Size().y * 0.12f);
    for (int page = 0; page < 2 * pages; ++page) {
        if (isFound()) return true;
        Vec2 way = page < pages ? half : -half;
        Drag(middle - way, middle + way, 0.3f);
        Wait(0.5); // until the list rests
    }
    return false;
}
bool Finger::GoTo(Vec3 place, float reach) {
    string scene(Scenes::ActiveName());
    for (double end = Seconds() + 90; Seconds() < end;) {
        auto* player = FindFirst<PlayerMovement>();
        if (!player || Scenes::ActiveName() != scene || IsCovered()) return false;
        Vec3 way = WayTo(place);
        bool isThere = way == Vec3(0) || GroundDistance(player->transform->Position(), place) < reach;
        Steer(isThere ? Vec3(0) : way);
        if (isThere) return true;
    }
    throw std::runtime_error(Format("can't get to {0:0.0}, {1:0.0}", place.x, place.z));
}
bool Finger::GoTo(const string& name) {
    for (SceneObject* object : ObjectsNamed(name))
        if (object->ActiveInHierarchy()) return GoTo(object->transform->Position());
    return false; // not there yet
}

#include "programs/person/Restless.h"

#include <stdexcept>

#include "engine/drawing/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "game/core/Player.h"
#include "game/digging/PlayerMovement.h"

using namespace Engine;

static Vec3 Somewhere() {
    Vec2 way = Random::InsideUnitCircle();
    return Normalized({way.x, 0, way.y});
}

void Restless::Play(double minutes) {
    for (double end = hand.Seconds() + minutes * 60; hand.Seconds() < end;) Fidget();
    for (double end = hand.Seconds() + 180; !CanWalk();)
        if (hand.Seconds() > end) throw std::runtime_error("for three minutes the player couldn't walk");
}
void Restless::Fidget() {
    switch (Random::Range(0, 8)) {
    case 0: return hand.GoBack();
    case 1: return Wait(Random::Range(0.f, 4.f));
    case 2: return hand.Drag(hand.Thumb(), Random::InsideUnitCircle() * 300.f + hand.Thumb(), Random::Range(0.f, 1.f));
    case 3:
    case 4: return RunAbout(Random::Range(0.2f, 6.f));
    default: return PressSomething();
    }
}
void Restless::PressSomething() {
    vector<Vec2> places;
    Rect screen{0, 0, Screen::Size().x, Screen::Size().y};
    for (IPointerClick* control : FindAll<IPointerClick>()) {
        auto& part = dynamic_cast<Component&>(*control);
        auto* rectangle = dynamic_cast<RectTransform*>(part.transform);
        if (!rectangle) continue;
        Vec2 middle = PixelArea(*rectangle).Center();
        SceneObject* hit = screen.Contains(middle) ? TouchedAt(middle) : nullptr;
        if (hit && hit->transform->IsAtOrBelow(*part.transform)) places.push_back(middle);
    }
    if (!places.empty()) hand.Tap(places[std::size_t(Random::Range(0, int(places.size())))]);
}
void Restless::RunAbout(double seconds) {
    Vec3 way = Somewhere();
    for (double end = hand.Seconds() + seconds; hand.Seconds() < end;) hand.Steer(way);
    hand.Steer(Vec3(0));
}
void Restless::Wait(double seconds) {
    for (double end = hand.Seconds() + seconds; hand.Seconds() < end;) hand.Steer(Vec3(0));
}
bool Restless::CanWalk() {
    auto* figure = Tovan::Kz::Player::Figure();
    Vec3 from = figure ? figure->transform->Position() : Vec3(0);
    if (!TouchedAt(hand.Thumb())) RunAbout(1);
    bool isStillHere = figure && figure == Tovan::Kz::Player::Figure();
    if (isStillHere && glm::distance(from, figure->transform->Position()) > 0.5f) return true;
    hand.GoBack();
    if (TouchedAt(hand.Thumb())) Fidget(); // it wants an answer
    Wait(1);
    return false;
}

#include "programs/person/Restless.h"

#include <cmath>
#include <stdexcept>

#include "engine/drawing/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"
#include "game/core/Player.h"
#include "game/digging/PlayerMovement.h"

using namespace Engine;

void Restless::Play(double minutes) {
    for (double end = finger.Seconds() + minutes * 60; finger.Seconds() < end;) Fidget();
    for (double end = finger.Seconds() + 180; !CanWalk();)
        if (finger.Seconds() > end) throw std::runtime_error("for three minutes the player couldn't walk");
}
void Restless::Fidget() {
    switch (Random::Range(0, 9)) {
    case 0: return finger.GoBack();
    case 1: return finger.Wait(Random::Range(0.f, 4.f));
    case 2: return DragAbout();
    case 3: return finger.PutAside(std::exp(Random::Range(0.f, 12.f)));
    case 4:
    case 5: return RunAbout(Random::Range(0.2f, 6.f));
    default: return PressSomething();
    }
}
void Restless::DragAbout() {
    Vec2 from = Screen::Size() * 0.5f;
    finger.Drag(from, from + Random::InsideUnitCircle() * 300.f, Random::Range(0.f, 1.f));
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
    if (!places.empty()) finger.Tap(places[std::size_t(Random::Range(0, int(places.size())))]);
}
void Restless::RunAbout(double seconds) {
    Vec2 way = Random::InsideUnitCircle();
    for (double end = finger.Seconds() + seconds; finger.Seconds() < end;) finger.Steer(Normalized({way.x, 0, way.y}));
    finger.Steer(Vec3(0));
}
bool Restless::CanWalk() {
    auto* figure = Tovan::Kz::Player::Figure();
    Vec3 from = figure ? figure->transform->Position() : Vec3(0);
    if (!finger.IsCovered()) RunAbout(1);
    bool isStillHere = figure && figure == Tovan::Kz::Player::Figure();
    if (isStillHere && glm::distance(from, figure->transform->Position()) > 0.5f) return true;
    finger.GoBack();
    finger.IsCovered() ? Fidget() : DragAbout(); // it wants an answer, or a fossil to be rubbed clean
    finger.Wait(1);
    return false;
}

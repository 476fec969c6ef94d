/*
 * Turns finger events into pointer callbacks on scene objects. A touch down looks for the takers
 * of press, click and drag from the touched object upwards and keeps them in a Press under the
 * finger's id; later moves and the release go to these takers, wherever the finger is by then.
 * Only entering and leaving are worked out anew as the finger moves. Callbacks may change the
 * scene, so takers are held as Ref and checked again before each call.
 */
#include "engine/ui/PointerRouter.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/RectParts.h"

namespace Engine {
namespace {
constexpr float dragStart = 16; // units of the reference screen: less is a tap with a trembling finger

// One component of any of the given kinds is enough, but it has to be running.
template <class... Kinds> bool Handles(const SceneObject& object) {
    for (auto& part : object.components)
        if (part->IsRunning() && !part->IsDying() && (Cast<Kinds>(part.get()) || ...)) return true;
    return false;
}
bool IsSwitchedOff(const SceneObject* object) {
    for (; object; object = object->parent)
        if (auto* rectangle = RectTransform::Of(object->transform)) {
            CanvasGroup* group = rectangle->Parts().canvasGroup;
            // One group that isn't interactable switches off everything below it, whatever the
            // groups further down say.
            if (group && group->IsEnabled() && !group->interactable) return true;
        }
    return false;
}
// The nearest one, from the touched object upwards, that handles such events.
template <class... Kinds> SceneObject* Taker(SceneObject* touched) {
    // The touch is dropped altogether, not passed on to an ancestor that is still switched on.
    if (IsSwitchedOff(touched)) return nullptr;
    while (touched && !Handles<Kinds...>(*touched)) touched = touched->parent;
    return touched;
}
// A callback may destroy or hide whatever it likes, also its own object.
template <class Kind> void Send(Ref<SceneObject> to, void (Kind::*event)(const Pointer&), const Pointer& pointer) {
    if (!to) return;
    // Components added a moment ago have to be started first, or the check for running ones below
    // would skip them.
    World::now->StartNewOnes();
    // The callbacks run over a copy, since one of them may add or remove components and upset a
    // loop over the object's own list.
    vector<Ref<Component>> parts;
    for (auto& part : to->components)
        if (Cast<Kind>(part.get())) parts.emplace_back(part.get());
    for (auto& part : parts) {
        if (!part || !part->IsRunning()) continue;
        try {
            (Cast<Kind>(part.Get())->*event)(pointer);
        } catch (const std::exception& error) {
            // The part may have destroyed itself before it threw, hence the check before its name
            // is read. The remaining parts still get the event.
            Log(LogLevel::Error, (part ? part->object->name : string()) + ": pointer: " + error.what(), part.Get());
        }
    }
}
Pointer PointerOf(const Finger& finger, Vec2 from) {
    return {finger.id, finger.position, finger.position - from};
}
} // namespace

PointerRouter::PointerRouter() {
    Input::onDown.Add(this, &PointerRouter::Down);
    Input::onMove.Add(this, &PointerRouter::Move);
    Input::onUp.Add(this, &PointerRouter::Up);
}
PointerRouter::~PointerRouter() {
    Input::onDown.Remove(this, &PointerRouter::Down);
    Input::onMove.Remove(this, &PointerRouter::Move);
    Input::onUp.Remove(this, &PointerRouter::Up);
}
void PointerRouter::Down(const Finger& finger) {
    SceneObject* touched = TouchedAt(finger.position);
    Press press;
    press.from = finger.position;
    // An object that handles only the release is taken too; Send() then finds no part for
    // OnPointerDown and calls nothing.
    press.pressed = Taker<IPointerDown, IPointerUp>(touched);
    press.clicked = Taker<IPointerClick>(touched);
    press.dragged = Taker<IBeginDrag, IDrag>(touched);
    Pointer pointer = PointerOf(finger, finger.position);
    Enter(press, touched, pointer);
    // Stored after Enter(), so that the copy in the map already knows which object was entered.
    presses[finger.id] = press;
    Send(press.pressed, &IPointerDown::OnPointerDown, pointer);
}
void PointerRouter::Enter(Press& press, SceneObject* touched, const Pointer& pointer) {
    SceneObject* entered = Taker<IPointerEnter, IPointerLeave>(touched);
    if (press.entered.Get() == entered) return;
    // The new object is recorded before either callback runs, and the old one hears its leave
    // before the new one its enter.
    Ref<SceneObject> left = std::exchange(press.entered, entered);
    Send(left, &IPointerLeave::OnPointerLeave, pointer);
    Send(press.entered, &IPointerEnter::OnPointerEnter, pointer);
}
void PointerRouter::BeginDrag(Press& press, const Pointer& pointer) {
    press.isDragging = true;
    if (press.clicked != press.dragged) press.clicked = nullptr;
    // The exchange empties pressed, so Up() doesn't send this object a second release. If the same
    // object takes both press and drag, it stays pressed until the finger lifts.
    if (press.pressed != press.dragged) Send(std::exchange(press.pressed, nullptr), &IPointerUp::OnPointerUp, pointer);
    Send(press.dragged, &IBeginDrag::OnBeginDrag, pointer);
}
void PointerRouter::Move(const Finger& finger) {
    auto found = presses.find(finger.id);
    if (found == presses.end()) return;
    Press& press = found->second;
    Pointer pointer = PointerOf(finger, press.from);
    Enter(press, TouchedAt(finger.position), pointer);
    if (!press.dragged || pointer.delta == Vec2(0)) return;
    // Until the drag begins, press.from stays at the point of touch, so slow movement adds up. At
    // 2 pixels per unit the limit is 32: a touch at x 100 does nothing at 120 and starts dragging
    // at 135.
    if (!press.isDragging && glm::length(pointer.delta) < dragStart * Screen::PixelsPerUnit()) return;
    if (!press.isDragging) BeginDrag(press, pointer);
    // From now on each delta counts from the last drag event. The first carries the whole way from
    // the touch, 35 in that example, and a move on to 140 then gives 5.
    press.from = finger.position;
    Send(press.dragged, &IDrag::OnDrag, pointer);
}
void PointerRouter::Up(const Finger& finger) {
    auto found = presses.find(finger.id);
    if (found == presses.end()) return;
    // Copied and erased before any callback runs, so the handlers find this press already over.
    Press press = found->second;
    presses.erase(found);
    Pointer pointer = PointerOf(finger, press.from);
    SceneObject* touched = finger.cancelled ? nullptr : TouchedAt(finger.position);
    // Decided before the release is sent, because that callback may hide or destroy what lies
    // under the finger. A cancelled finger touches nothing and so never clicks, but its release
    // and end of drag are still sent.
    bool isClick = press.clicked && !press.isDragging && Taker<IPointerClick>(touched) == press.clicked.Get();
    Send(press.pressed, &IPointerUp::OnPointerUp, pointer);
    if (press.isDragging) Send(press.dragged, &IEndDrag::OnEndDrag, pointer);
    if (isClick) Send(press.clicked, &IPointerClick::OnPointerClick, pointer);
    // A lifted finger is over nothing, so the object entered last gets its leave, after all the
    // other events.
    Enter(press, nullptr, pointer);
}
} // namespace Engine

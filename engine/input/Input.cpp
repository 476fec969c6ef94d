#include "engine/input/Input.h"

#include <map>

#include "engine/drawing/Screen.h"
#include "engine/objects/Pace.h"
#include "engine/ui/Pointer.h"

namespace Engine {
namespace {
constexpr double longestTap = 0.3; // seconds
constexpr float farthestTap = 40;  // units of the reference screen: less than it takes to start walking

struct Touch {
    struct Change {
        bool down;
        Vec2 pixel;
    };
    vector<Change> changes; // not told yet
    Finger finger;
    bool down = false, ignored = false, began = false;
    double since = 0;
    float way = 0;

    bool IsOver() const { return !down && !ignored && !began && changes.empty(); }
};
struct KeyState {
    vector<bool> changes;
    bool held = false, changed = false;
};
} // namespace

class Fingers : public Subsystem {
public:
    static constexpr Phase phase = Phase::Input;
    ~Fingers() override {
        Input::onDown = Input::onMove = Input::onUp = Input::onTap = {};
        Input::onText = {};
    }
    void Step() override {
        for (auto& [code, key] : keys) {
            key.changed = !key.changes.empty();
            if (!key.changed) continue;
            key.held = key.changes.front();
            key.changes.erase(key.changes.begin());
        }
        for (auto& [id, touch] : touches) Follow(touch);
        std::erase_if(touches, [](auto& one) { return one.second.IsOver(); }); // some screens number each touch anew
        for (const string& text : std::exchange(typed, {})) Input::onText(text);
    }
    void ReleaseAll() {
        for (auto& [code, key] : keys) key.changes.assign(key.held ? 1 : 0, false);
        for (auto& [id, touch] : touches) {
            touch.changes.clear();
            touch.ignored = touch.began = false;
            touch.finger.cancelled = true;
            if (std::exchange(touch.down, false)) Tell(Input::onUp, touch);
        }
    }
    bool Began(bool mouse) const {
        return std::any_of(touches.begin(), touches.end(),
                           [mouse](auto& one) { return one.second.began && (one.first == mouseFinger) == mouse; });
    }

    std::map<int, Touch> touches;
    std::map<int, KeyState> keys;
    vector<string> typed; // not told yet
    bool multiTouch = true;

private:
    // One down or up a frame: whoever asks once a frame misses none, however short the touch was. What happened while
    // a picture took long comes in its order and pace: a swipe is no click, and throws a list no farther.
    void Follow(Touch& touch) {
        Vec2 pixel = touch.finger.position;
        bool turns = false;
        std::size_t told = 0, frames = std::size_t(World::now->Part<Pace>().framesBehind) + 1;
        std::size_t due = (touch.changes.size() + frames - 1) / frames;
        while (told < due && !turns) {
            pixel = touch.changes[told].pixel;
            turns = touch.changes[told++].down != (touch.down || touch.ignored);
        }
        touch.changes.erase(touch.changes.begin(), touch.changes.begin() + std::ptrdiff_t(told));
        touch.began = false;
        if (turns && touch.ignored)
            touch.ignored = false;
        else if (turns && !touch.down)
            Begin(touch, pixel);
        else if (touch.down) {
            Move(touch, pixel);
            if (turns) End(touch);
        }
        if (touch.down) Tell(Input::onMove, touch);
    }
    void Begin(Touch& touch, Vec2 pixel) {
        touch.ignored =
            !multiTouch && std::any_of(touches.begin(), touches.end(), [](auto& o) { return o.second.down; });
        if (touch.ignored) return;
        touch.down = touch.began = true;
        touch.since = World::now->unscaledTime;
        touch.way = 0;
        touch.finger.cancelled = false;
        touch.finger.position = pixel;
        touch.finger.delta = Vec2(0);
        touch.finger.startedOverUi = touch.finger.isOverUi = TouchedAt(pixel) != nullptr;
        Tell(Input::onDown, touch);
    }
    void Move(Touch& touch, Vec2 pixel) {
        Vec2 way = pixel - touch.finger.position;
        touch.finger.delta = way / Screen::PixelsPerUnit();
        touch.finger.position = pixel;
        touch.finger.isOverUi = TouchedAt(pixel) != nullptr;
        touch.way += glm::length(touch.finger.delta);
    }
    void End(Touch& touch) {
        touch.down = false;
        Tell(Input::onUp, touch);
        if (World::now->unscaledTime - touch.since <= longestTap && touch.way <= farthestTap) Tell(Input::onTap, touch);
    }
    static void Tell(const Event<const Finger&>& event, const Touch& touch) {
        Finger finger = touch.finger; // listeners may release all
        event(finger);
    }
};

static Fingers& TheFingers() {
    return World::now->Part<Fingers>();
}
static KeyState KeyNow(int code) {
    auto& keys = TheFingers().keys;
    auto found = keys.find(code);
    return found == keys.end() ? KeyState() : found->second;
}
bool Input::Key(int code) {
    return KeyNow(code).held;
}
bool Input::KeyDown(int code) {
    KeyState key = KeyNow(code);
    return key.changed && key.held;
}
bool Input::KeyUp(int code) {
    KeyState key = KeyNow(code);
    return key.changed && !key.held;
}
bool Input::MouseDown() {
    return TheFingers().Began(true);
}
bool Input::TouchBegan() {
    return TheFingers().Began(false);
}
int Input::FingerCount() {
    int count = 0;
    for (auto& [id, touch] : TheFingers().touches) count += touch.down && id != mouseFinger;
    return count;
}
void Input::SetMultiTouch(bool on) {
    TheFingers().multiTouch = on;
}
void Input::PutTouch(int finger, bool down, Vec2 pixel) {
    Touch& touch = TheFingers().touches[finger];
    touch.finger.id = finger;
    touch.changes.push_back({down, pixel});
}
void Input::PutKey(int code, bool down) {
    KeyState& key = TheFingers().keys[code];
    if ((key.changes.empty() ? key.held : key.changes.back()) != down)
        key.changes.push_back(down); // repeats say nothing
}
void Input::PutText(const string& typed) {
    TheFingers().typed.push_back(typed);
}
void Input::ReleaseAll() {
    TheFingers().ReleaseAll();
}
} // namespace Engine

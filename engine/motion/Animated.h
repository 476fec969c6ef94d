#pragma once
#include <functional>
#include <map>

#include "engine/motion/StatePlayer.h"
#include "engine/objects/World.h"

namespace Engine {
// Brings what a player shows to a model's bones and pieces, and to the objects around it.
class Animated {
public:
    Animated(Component& owner, const string& controller, const float& speed);
    void Begin();
    void End();
    void Step(float seconds);
    StatePlayer player;
    std::function<void()> afterStep;

private:
    // A value that the animation adds to; where the game put it is found again when the game moves it.
    template <class V> struct Added {
        V rest{}, written{};
        bool isKnown = false;
        const V& Rest(const V& now) {
            if (!isKnown || now != written) rest = now;
            isKnown = true;
            return rest;
        }
    };
    struct Link {
        int bone = -1;
        Ref<SceneObject> object;
        bool isOnScreen = false;
        Added<Vec3> place, scale;
        Added<Quat> turn;
    };
    void Connect();
    void Show();
    static void MoveBone(BonePose& to, const Posture& posture);
    static void MoveObject(Link& link, const Posture& posture);
    Component& owner;
    const float& speed;
    IPosable* connected = nullptr;
    bool isConnected = false;
    vector<Link> links; // by the controller's targets
};

// All that play, in order of appearing.
class Animators : public Subsystem {
public:
    static constexpr Phase phase = Phase::Motion;
    void Step() override;
    const Controller& Load(const string& path); // one for all that play it
    vector<Animated*> playing;                  // a gap where one stopped

private:
    std::map<string, std::unique_ptr<const Controller>> controllers;
};
} // namespace Engine

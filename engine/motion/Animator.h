#pragma once
#include "engine/objects/Component.h"
#include "engine/objects/Event.h"

namespace Engine {
class Animated; // a controller that plays, and the objects that it moves

// Plays the states of a controller, a file in Animations/. Names are what the game sets: none needs a declaration.
// Activation begins with the first states again; what the game has set stays.
class Animator : public Component {
public:
    string controller;
    float speed = 1;
    void SetBool(string_view name, bool on);
    void SetFloat(string_view name, float value);
    void SetTrigger(string_view name); // stays set until a state uses it
    bool GetBool(string_view name) const;
    string State(int layer = 0) const;
    string NextState(int layer = 0) const { return State(layer); } // one follows the other at once, only looks blend
    void Play(string_view state, int layer = 0, float normalizedTime = 0);
    Animator();
    ~Animator() override;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<Animator>& type);

private:
    Animated& Inner() const;
    mutable std::unique_ptr<Animated> inner;
};
// One of a crowd: cheap. It plays the states it is told; telling it the same again changes nothing.
class CrowdFigure : public Component {
public:
    string controller, tint;
    vector<string> models;
    float small = 0;                            // the share of children
    float speed = 1, frame = 0, frameCount = 0; // 30 frames a second
    bool matchesAnimator = false;
    Event<CrowdFigure&> onLoopEnd;
    void Play(string_view state);
    CrowdFigure();
    ~CrowdFigure() override;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<CrowdFigure>& type);

private:
    void Dress();
    void Count();
    std::unique_ptr<Animated> inner;
    string told;
};
} // namespace Engine

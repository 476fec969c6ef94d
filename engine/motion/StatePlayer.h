#pragma once
#include "engine/motion/Controller.h"

namespace Engine {
// Plays a controller: which state each layer is in, and what that looks like. Knows nothing of the objects it moves.
class StatePlayer {
public:
    explicit StatePlayer(const Controller& controller);
    void Begin(); // from the first states; what the game has set stays
    void Set(string_view name, float value);
    void Fire(string_view trigger);
    float Value(string_view name) const;
    void Play(string_view state, float share = 0); // from this part of its length on
    void Step(float seconds);
    bool HasMoved() const { return moved; } // since the step before
    const AnimationState* State(int layer) const;

    const Controller& controller;
    bool isFigure = false;   // returns to rest, and blends
    bool isSeen = true;      // else only its states go on
    bool isTold = false;     // only what it is told and what follows
    Postures shown;          // after each step
    vector<string> calls;    // operations that are due; whoever steps takes them
    bool roundEnded = false; // in this step, on the first layer
    float Time() const { return playing[0].time; }

private:
    struct Parameter {
        float value = 0;
        bool isSet = false, fired = false;
    };
    struct Playing {
        int state = -1;
        float time = 0, told = -1; // of the calls
        float age = 0, blend = 0;
        bool ended = false;
        Postures from; // what was seen when it began
    };
    const AnimationState& StateOf(const Playing& layer) const { return controller.states[std::size_t(layer.state)]; }
    int FirstState(int layer) const;
    void Start(int state, float share = 0);
    bool Holds(const AnimationState& state) const;
    float Number(int name, float otherwise) const;
    void Advance(Playing& layer, float seconds);
    void CallUpTo(Playing& layer, float time);
    int Next(int layer);
    void Show();
    void Put(const Playing& layer, Postures& postures) const;
    static float Fade(const Playing& layer);

    vector<Parameter> parameters;                 // by the controller's names
    std::vector<std::pair<string, float>> others; // that no state asks for
    Playing playing[Controller::layers];
    Postures base; // of the first layer; what a state doesn't name stays in it
    bool moved = false, hasBegun = false;
};
} // namespace Engine

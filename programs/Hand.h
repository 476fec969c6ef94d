#pragma once
#include "engine/Engine.h"

// What a person has to play with: one finger, and a key to go back. Each call lasts at least a frame.
struct IHand {
    virtual ~IHand() = default;
    virtual double Seconds() const = 0; // of play so far
    virtual Engine::Vec2 Thumb() const = 0;
    virtual void Steer(Engine::Vec3 way) = 0; // pulls the figure that way for a frame; no way: lets it stand
    virtual void Tap(Engine::Vec2 pixel) = 0;
    virtual void Drag(Engine::Vec2 from, Engine::Vec2 to, float seconds) = 0;
    virtual void GoBack() = 0;
    virtual void PutAside(double seconds) = 0; // the game, and goes on with it later
};

#pragma once
#include "engine/Engine.h"
#include "engine/objects/Pace.h"
#include "platform/Files.h"
#include "platform/Services.h"

// One run of the game: the world, from its first scene on, and the phone it runs on. Whoever holds it gives the time
// and calls each frame.
class Game {
public:
    Game(Engine::IClock& clock, Platform::Options options);
    void Frame(float seconds) { Engine::Pace::Advance(seconds); }
    void Pause(bool paused); // to the background, and back
    void Quit();
    bool IsQuitting() const { return world.IsQuitting(); }

private:
    Platform::Services services;
    Platform::FolderLock lock;
    Engine::World world;
    bool isPaused = false;
};

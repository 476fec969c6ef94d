#pragma once
#include "engine/objects/World.h"

namespace Engine {
// Shares per frame, short touches and thin walls need 60 frames a second, also where fewer pictures can be drawn.
class Pace : public Subsystem {
public:
    static void Advance(float seconds); // up to the next picture, in frames of the usual length
    void SceneBegins();                 // it is seen from its beginning, however long it took to load
    int framesBehind = 0;               // still to come before the next picture

private:
    bool isSceneNew = false;
};
} // namespace Engine

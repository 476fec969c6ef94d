#pragma once
#include "engine/Engine.h"

// What happens later, without a routine of one's own. All of it ends with the component's object, as routines do.
namespace Tovan::Helper {
using Engine::Component, Engine::RoutineHandle, Engine::Wait;
using std::function;

struct CoroutineUtils {
    static Wait Pause(float seconds, bool realtime); // to be awaited
    static RoutineHandle WaitForFrames(Component& component, int frames, function<void()> action);
    static RoutineHandle WaitForNextFrame(Component& component, function<void()> action);
    static RoutineHandle WaitForEndOfFrame(Component& component, function<void()> action);
    static RoutineHandle Delay(Component& component, float delay, function<void()> action, bool realtime = false);
    // Asked at once, then once a frame.
    static RoutineHandle WaitUntil(Component& component, function<bool()> predicate, function<void()> action);
};
} // namespace Tovan::Helper
namespace Tovan {
using Helper::CoroutineUtils;
}

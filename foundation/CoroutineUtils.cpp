#include "foundation/CoroutineUtils.h"

namespace Tovan::Helper {
using Engine::Routine;
static Routine WaitedFrames(int frames, function<void()> action) {
    co_await Engine::Frames(frames);
    if (action) action();
}
static Routine WaitedFrameEnd(function<void()> action) {
    co_await Engine::EndOfFrame();
    if (action) action();
}
static Routine Delayed(float delay, function<void()> action, bool realtime) {
    co_await CoroutineUtils::Pause(delay, realtime);
    if (action) action();
}
static Routine WaitedUntil(function<bool()> predicate, function<void()> action) {
    while (!predicate()) co_await Engine::NextFrame();
    if (action) action();
}

Wait CoroutineUtils::Pause(float seconds, bool realtime) {
    return realtime ? Engine::RealSeconds(seconds) : Engine::Seconds(seconds);
}
RoutineHandle CoroutineUtils::WaitForFrames(Component& component, int frames, function<void()> action) {
    return component.StartRoutine(WaitedFrames(frames, std::move(action)));
}
RoutineHandle CoroutineUtils::WaitForNextFrame(Component& component, function<void()> action) {
    return WaitForFrames(component, 1, std::move(action));
}
RoutineHandle CoroutineUtils::WaitForEndOfFrame(Component& component, function<void()> action) {
    return component.StartRoutine(WaitedFrameEnd(std::move(action)));
}
RoutineHandle CoroutineUtils::Delay(Component& component, float delay, function<void()> action, bool realtime) {
    return component.StartRoutine(Delayed(delay, std::move(action), realtime));
}
RoutineHandle CoroutineUtils::WaitUntil(Component& component, function<bool()> predicate, function<void()> action) {
    return component.StartRoutine(WaitedUntil(std::move(predicate), std::move(action)));
}
} // namespace Tovan::Helper

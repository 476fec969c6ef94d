#pragma once
#include "engine/Engine.h"

namespace Tovan::Common {
using Engine::Ref, Engine::RoutineHandle;
using std::function;

// Runs what no component of its own can run: delays, repeats and waits that outlive views and scenes. Times are game
// time unless "realtime" is said.
class Executor : public Engine::Component {
public:
    bool dontDestroyOnLoad = false;
    static Ref<Executor> Instance(); // the first one

    RoutineHandle RunUpdate(function<void()> func, float delay);     // now, then always again
    RoutineHandle RunLateUpdate(function<void()> func, float delay); // at the end of a frame
    // Every frame with the progress, which begins at 0 and stays below or at 1; then onComplete.
    RoutineHandle Run(function<void(float)> func, float duration, bool realtime = false,
                      function<void()> onComplete = {});
    RoutineHandle Delay(float delay, function<void()> callback, bool isRealtime = false);
    void ExecuteOnEndFrame(function<void()> func);
    // Now, then always again. The function is given the period.
    RoutineHandle ScheduleRepeat(function<void(float)> func, float period, bool realtime = false);
    RoutineHandle ScheduleRepeat(function<void()> func, float period, bool realtime) {
        return ScheduleRepeat([func = std::move(func)](float) { func(); }, period, realtime);
    }
    // As often as periods begin within the duration, its end included.
    RoutineHandle ScheduleRepeat(function<void()> func, float duration, float period, bool realtime = false,
                                 function<void()> onComplete = {});
    void WaitUntil(function<bool()> condition, function<void()> callback);

    void OnCreate() override;
    static void Describe(Engine::TypeBuilder<Executor>& type);
};

// Carries work of other threads to the main thread: one action a frame, in order. What waits is kept while no such
// component is active.
class MainThreadExecutor : public Engine::Component {
public:
    static Ref<MainThreadExecutor> Instance(); // on the main thread only; other threads just call Queue
    static void Queue(function<void()> action);

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<MainThreadExecutor>& type);
};
} // namespace Tovan::Common
namespace Tovan {
using Common::Executor, Common::MainThreadExecutor;
}

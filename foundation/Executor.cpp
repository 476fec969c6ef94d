#include "foundation/Executor.h"

#include <cmath>
#include <deque>
#include <mutex>

#include "foundation/CoroutineUtils.h"

namespace Tovan::Common {
using Engine::Routine, Engine::Time;
using Helper::CoroutineUtils;

static Routine RepeatedAtFrameEnd(function<void()> func, float delay) {
    while (true) {
        co_await Engine::Seconds(delay);
        co_await Engine::EndOfFrame();
        func();
    }
}
static Routine Progress(function<void(float)> func, float duration, bool realtime, function<void()> onComplete) {
    for (float elapsed = 0; elapsed <= duration;) {
        func(duration > 0 ? elapsed / duration : 1);
        co_await Engine::NextFrame();
        elapsed += realtime ? Time::UnscaledDelta() : Time::Delta();
    }
    if (onComplete) onComplete();
}
static Routine Repeated(function<void(float)> func, float period, bool realtime) {
    while (true) {
        func(period);
        co_await CoroutineUtils::Pause(period, realtime);
    }
}
static Routine RepeatedFor(function<void()> func, int calls, float period, bool realtime, function<void()> onComplete) {
    for (int i = 0; i < calls; ++i) {
        func();
        co_await CoroutineUtils::Pause(period, realtime);
    }
    if (onComplete) onComplete();
}

static Ref<Executor> firstExecutor;
Ref<Executor> Executor::Instance() {
    return firstExecutor;
}
void Executor::OnCreate() {
    if (firstExecutor) return;
    firstExecutor = this;
    if (dontDestroyOnLoad) Engine::KeepAcrossLoads(object);
}
RoutineHandle Executor::RunUpdate(function<void()> func, float delay) {
    return ScheduleRepeat([func = std::move(func)](float) { func(); }, delay);
}
RoutineHandle Executor::RunLateUpdate(function<void()> func, float delay) {
    return StartRoutine(RepeatedAtFrameEnd(std::move(func), delay));
}
RoutineHandle Executor::Run(function<void(float)> func, float duration, bool realtime, function<void()> onComplete) {
    return StartRoutine(Progress(std::move(func), duration, realtime, std::move(onComplete)));
}
RoutineHandle Executor::Delay(float delay, function<void()> callback, bool isRealtime) {
    return CoroutineUtils::Delay(*this, delay, std::move(callback), isRealtime);
}
void Executor::ExecuteOnEndFrame(function<void()> func) {
    CoroutineUtils::WaitForEndOfFrame(*this, std::move(func));
}
RoutineHandle Executor::ScheduleRepeat(function<void(float)> func, float period, bool realtime) {
    return StartRoutine(Repeated(std::move(func), period, realtime));
}
RoutineHandle Executor::ScheduleRepeat(function<void()> func, float duration, float period, bool realtime,
                                       function<void()> onComplete) {
    // Counted, not summed up: ten tenths of a second are a second.
    float calls = duration >= 0 ? std::min(std::floor(duration / period) + 1, 1e9f) : 0;
    return StartRoutine(RepeatedFor(std::move(func), int(calls), period, realtime, std::move(onComplete)));
}
void Executor::WaitUntil(function<bool()> condition, function<void()> callback) {
    CoroutineUtils::WaitUntil(*this, std::move(condition), std::move(callback));
}
void Executor::Describe(Engine::TypeBuilder<Executor>& type) {
    type.Base<Component>().Field("dontDestroyOnLoad", &Executor::dontDestroyOnLoad);
}
REGISTER_TYPE(Executor);

static std::mutex waitingLock;
static std::deque<function<void()>> waitingActions;
static Ref<MainThreadExecutor> firstMainThreadExecutor;
Ref<MainThreadExecutor> MainThreadExecutor::Instance() {
    return firstMainThreadExecutor;
}
void MainThreadExecutor::Queue(function<void()> action) {
    std::lock_guard guard(waitingLock);
    waitingActions.push_back(std::move(action));
}
void MainThreadExecutor::OnCreate() {
    if (!firstMainThreadExecutor) firstMainThreadExecutor = this;
}
void MainThreadExecutor::OnUpdate() {
    function<void()> next;
    {
        std::lock_guard guard(waitingLock);
        if (waitingActions.empty()) return;
        next = std::move(waitingActions.front());
        waitingActions.pop_front();
    }
    next(); // without the lock: it may queue more, or wait for a thread that does
}
void MainThreadExecutor::Describe(Engine::TypeBuilder<MainThreadExecutor>& type) {
    type.Base<Component>();
}
REGISTER_TYPE(MainThreadExecutor);
} // namespace Tovan::Common

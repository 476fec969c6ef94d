#pragma once
#include <coroutine>
#include <exception>
#include <functional>

#include "engine/types/TypeRecord.h"

namespace Engine {
struct Run;

// A wait is a question that is asked once a frame.
struct Wait {
    std::function<bool()> over;
    bool askAtOnce = false, atFrameEnd = false;
    bool await_ready();
    void await_suspend(std::coroutine_handle<> routine);
    void await_resume() {}
};
Wait Seconds(float time); // scaled game time; resumes on the first frame at or after the moment, never in this one
Wait RealSeconds(float time);
Wait Frames(int count); // 0 goes on at once
Wait EndOfFrame();      // after drawing; a second one in a row is the next frame's end
inline Wait NextFrame() {
    return Frames(1);
}
// Asked at once, then every frame. Capture `this`, numbers and Refs only: g++ 12 destroys a lambda that is written
// inside co_await twice, which is harmless without a destructor.
template <class Test>
requires std::is_trivially_copyable_v<Test> Wait Until(Test test) {
    return {test, true};
}

// A coroutine of a component, in game time: Routine Open() { door->SetTrigger("open"); co_await Seconds(0.5f); ... }
// It ends with its component, or when the component's object turns inactive. Inside a co_await statement stand no
// braces and no lambda with captured texts: the compiler would destroy them twice.
class [[nodiscard]] Routine {
public:
    struct promise_type {
        std::coroutine_handle<> caller;
        std::exception_ptr error;
        Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_always initial_suspend() { return {}; }
        struct Return {
            bool await_ready() noexcept { return false; }
            void await_suspend(std::coroutine_handle<promise_type> done) noexcept;
            void await_resume() noexcept {}
        };
        Return final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }
    };
    Routine(Routine&& other) noexcept : frame(std::exchange(other.frame, {})) {}
    Routine& operator=(Routine other) noexcept {
        std::swap(frame, other.frame);
        return *this;
    }
    ~Routine() {
        if (frame) frame.destroy();
    }
    bool await_ready() { return false; }
    void await_suspend(std::coroutine_handle<> caller);
    void await_resume() {
        if (frame.promise().error) std::rethrow_exception(frame.promise().error);
    }

private:
    friend struct Run;
    explicit Routine(std::coroutine_handle<promise_type> frame) : frame(frame) {}
    std::coroutine_handle<promise_type> frame;
};

// One started routine: the outermost coroutine, which owns the inner ones, and the innermost, which is the one that
// waits.
struct Run : Object {
    Run(Component& owner, Routine routine, string_view tag);
    bool IsOver() const; // asked, not told: also when the owner is gone or its object was inactive since the start
    void Step();
    Ref<Component> owner;
    Routine routine;
    std::coroutine_handle<> innermost;
    Wait wait;
    string tag;
    unsigned activation;
    long began = 0; // frame, or end of frame, in which the wait began
    bool stopped = false, goesOn = false;
};
struct RoutineHandle {
    Ref<Run> run;
    bool IsRunning() const { return run && !run->IsOver(); }
    void Stop() {
        if (run) run->stopped = true;
    }
};

// What a routine is given must outlive its waits: its component, plain data, Refs.
template <class A>
constexpr bool lasts = std::is_reference_v<A> ? std::is_base_of_v<Component, std::remove_reference_t<A>>
                                              : !std::is_pointer_v<A> && !std::is_same_v<A, string_view>;
} // namespace Engine

template <class... A> struct std::coroutine_traits<Engine::Routine, A...> {
    static_assert((Engine::lasts<A> && ...),
                  "a routine is a member function and takes its data by value, objects as Ref");
    using promise_type = Engine::Routine::promise_type;
};

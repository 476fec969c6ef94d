#include "engine/objects/World.h"

namespace Engine {
bool Wait::await_ready() {
    return askAtOnce && !World::now->stepping->IsOver() && over();
}
void Wait::await_suspend(std::coroutine_handle<> routine) {
    World& world = *World::now;
    Run& run = *world.stepping;
    run.innermost = routine;
    run.began = atFrameEnd ? world.frameEnds : world.frame; // never resumed in the same one
    run.wait = std::move(*this);
}
Wait Seconds(float time) {
    return {[end = World::now->time + time] { return World::now->time >= end; }};
}
Wait RealSeconds(float time) {
    return {[end = World::now->unscaledTime + time] { return World::now->unscaledTime >= end; }};
}
Wait Frames(int count) {
    return {[due = World::now->frame + count] { return World::now->frame >= due; }, count <= 0};
}
Wait EndOfFrame() {
    return {[] { return true; }, false, true};
}

void Routine::await_suspend(std::coroutine_handle<> caller) {
    Run& run = *World::now->stepping;
    frame.promise().caller = caller;
    run.innermost = frame;
    run.goesOn = true;
}
void Routine::promise_type::Return::await_suspend(std::coroutine_handle<promise_type> done) noexcept {
    Run& run = *World::now->stepping;
    run.innermost = done.promise().caller;
    run.goesOn = bool(run.innermost);
}

Run::Run(Component& owner, Routine routine, string_view tag)
    : owner(&owner), routine(std::move(routine)), innermost(this->routine.frame), tag(tag),
      activation(owner.object->activation) {}
bool Run::IsOver() const {
    Component* component = owner.Get();
    return stopped || !component || component->dying || component->object->dying ||
           component->object->activation != activation;
}
void Run::Step() {
    Run* outer = std::exchange(World::now->stepping, this);
    do { // a loop and no recursion: a million awaits in a row are fine
        goesOn = false;
        innermost.resume();
    } while (goesOn && !IsOver());
    World::now->stepping = outer;
    if (!routine.frame.done()) return;
    stopped = true;
    try {
        routine.await_resume();
    } catch (const std::exception& error) {
        string who = owner ? owner->object->name : "?";
        Log(LogLevel::Error, who + ": routine: " + error.what(), owner.Get());
    }
}

RoutineHandle Component::StartRoutine(Routine routine, string_view tag) {
    if (!object->active) {
        bool isLate = World::now->IsQuitting(); // all that still flies lands as the game ends
        if (!isLate) Log(LogLevel::Error, object->name + ": a routine needs an active object", this);
        return {};
    }
    auto run = std::make_unique<Run>(*this, std::move(routine), tag);
    RoutineHandle handle{run.get()};
    World::now->routines.push_back(std::move(run));
    handle.run->Step();
    return handle;
}
void Component::StopRoutines(string_view tag) {
    for (auto& run : World::now->routines)
        if (run->owner.Get() == this && (tag.empty() || run->tag == tag)) run->stopped = true;
}
void World::Routines(bool atFrameEnd) {
    long now = atFrameEnd ? ++frameEnds : frame;
    for (std::size_t i = 0, count = routines.size(); i < count; ++i) {
        Run& run = *routines[i];
        if (run.wait.atFrameEnd != atFrameEnd || run.began == now || run.IsOver()) continue;
        try {
            if (!run.wait.over()) continue;
        } catch (const std::exception& error) {
            run.stopped = true;
            Log(LogLevel::Error, string("wait: ") + error.what(), run.owner.Get());
            continue;
        }
        run.Step();
    }
}
} // namespace Engine

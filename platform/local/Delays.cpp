#include "platform/local/Delays.h"

#include "engine/objects/World.h"
#include "platform/Services.h"

namespace Platform {
namespace {
struct DelaysStep : Engine::Subsystem {
    static constexpr Engine::Phase phase = Engine::Phase::Input;
    void Step() override {
        if (Services::now) Services::now->delays->Step();
    }
};
void CallLate(const function<void()>& work) {
    try {
        work();
    } catch (const std::exception& error) {
        Engine::Log(Engine::LogLevel::Error, string("late answer: ") + error.what());
    }
}
} // namespace

void LocalDelays::After(double seconds, function<void()> work) {
    if (scripted) return OnMain(seconds, std::move(work));
    std::lock_guard guard(lock);
    inTime.emplace(Clock::now() + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds)),
                   std::move(work));
    if (!server.joinable()) server = std::thread(&LocalDelays::Serve, this);
    changed.notify_one();
}
void LocalDelays::Serve() {
    std::unique_lock guard(lock);
    while (!stopping) {
        if (inTime.empty())
            changed.wait(guard);
        else if (auto due = inTime.begin()->first; due > Clock::now())
            changed.wait_until(guard, due);
        else {
            auto work = std::move(inTime.extract(inTime.begin()).mapped());
            guard.unlock();
            CallLate(work);
            guard.lock();
        }
    }
}
void LocalDelays::OnMain(double seconds, function<void()> work) {
    if (Engine::World::now) Engine::World::now->Part<DelaysStep>(); // from now on it steps with the frames
    inFrames.emplace(frame + std::max(1L, std::lround(seconds * 60)), std::move(work));
}
void LocalDelays::Step() {
    ++frame;
    while (!inFrames.empty() && inFrames.begin()->first <= frame) {
        auto work = std::move(inFrames.extract(inFrames.begin()).mapped());
        CallLate(work);
    }
}
void LocalDelays::Stop() {
    {
        std::lock_guard guard(lock);
        stopping = true;
        changed.notify_one();
    }
    if (server.joinable()) server.join();
    inFrames.clear();
}

void Workers::Run(function<void(const std::atomic<bool>&)> work) {
    ++state->running;
    std::thread([state = state, work = std::move(work)] {
        work(state->stopping);
        --state->running;
    }).detach();
}
Workers::~Workers() {
    state->stopping = true;
    for (int i = 0; i < 50 && state->running > 0; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(10));
}
} // namespace Platform

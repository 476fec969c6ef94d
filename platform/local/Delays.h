#pragma once
#include <condition_variable>
#include <map>
#include <mutex>
#include <thread>

#include "platform/Delays.h"

namespace Platform {
class LocalDelays : public IDelays {
public:
    explicit LocalDelays(bool scripted) : scripted(scripted) {}
    ~LocalDelays() override { Stop(); }
    void After(double seconds, function<void()> work) override;
    void OnMain(double seconds, function<void()> work) override;
    void Step() override;
    void Stop() override;

private:
    using Clock = std::chrono::steady_clock;
    void Serve();
    const bool scripted;
    long frame = 0;
    std::multimap<long, function<void()>> inFrames; // equal ones keep their order
    std::mutex lock;
    std::condition_variable changed;
    std::multimap<Clock::time_point, function<void()>> inTime;
    bool stopping = false;
    std::thread server;
};
} // namespace Platform

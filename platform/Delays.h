#pragma once
#include <atomic>

#include "platform/Platform.h"

namespace Platform {
// When the local services answer: as late as the real ones, and from a thread that is not the main one. In scripted
// runs everything happens on the main thread, a fixed number of frames later. Both are called on the main thread.
struct IDelays {
    virtual ~IDelays() = default;
    virtual void After(double seconds, function<void()> work) = 0;
    virtual void OnMain(double seconds, function<void()> work) = 0; // in a later frame, always on the main thread
    virtual void Step() = 0;                                        // once a frame
    virtual void Stop() = 0;                                        // nothing is called any more
};

// Starts something that waits, such as a request, on a thread of its own. It is told when the program ends.
class Workers {
public:
    ~Workers();
    template <class T> Pending<T> Start(function<T(const std::atomic<bool>& stopping)> work) {
        auto promise = std::make_shared<std::promise<T>>();
        auto answer = promise->get_future();
        Run([promise, work = std::move(work)](const std::atomic<bool>& stopping) {
            try {
                if constexpr (std::is_void_v<T>)
                    work(stopping), promise->set_value();
                else
                    promise->set_value(work(stopping));
            } catch (...) {
                promise->set_exception(std::current_exception());
            }
        });
        return answer;
    }

private:
    struct State {
        std::atomic<bool> stopping = false;
        std::atomic<int> running = 0;
    };
    void Run(function<void(const std::atomic<bool>&)> work);
    std::shared_ptr<State> state = std::make_shared<State>(); // outlives a worker that is stuck in the system
};
} // namespace Platform

#pragma once
#include "platform/Platform.h"

namespace Platform {
// When the local services answer: as late as the real ones, and from a thread that is not the main one. In scripted
// runs everything happens on the main thread, a fixed number of frames later. Both are called on the main thread.
struct IDelays {
    virtual ~IDelays() = default;
    virtual void After(double seconds, function<void()> work) = 0;
    virtual void OnMain(double seconds, function<void()> work) = 0; // in a later frame, always on the main thread
};
} // namespace Platform

#pragma once
#include "platform/Analytics.h"

// The way of every event to the analytics services.
namespace Tovan::Analytics {
struct Analytics {
    static void Initialize(std::function<void()> callback); // called once all have started, on any thread, or never
    static void LogEvent(std::string_view name);            // to all of them
    static void LogEventCostCenter(std::string_view name, const Platform::Parameters& parameters); // to the general one
    static void OnApplicationPause();
    static void OnApplicationResume();
    static float TimePlayedSeconds(); // up to the last pause
};
} // namespace Tovan::Analytics

#pragma once
#include "platform/Analytics.h"

// The way of every event to the analytics services.
namespace Tovan::Analytics {
using std::string, std::string_view;

struct Analytics {
    static void Initialize(std::function<void()> callback); // called once all services have started, on any thread
    static void LogEvent(string_view name);
    static void LogEventCostCenter(string_view name, const Platform::Parameters& parameters); // to the general one only
    static void OnApplicationPause();
    static void OnApplicationResume();
    static float TimePlayedSeconds();
};
} // namespace Tovan::Analytics

#pragma once
#include "monetisation/AbstractAnalytics.h"

// Services that the game could report to, and doesn't: they start at once and send nothing.
namespace Tovan::Analytics {
struct SleepingAnalytics : AbstractAnalytics {
    bool Ready() const override { return true; }
    void Initialize(Started onComplete) override { onComplete(*this); }
    void LogEvent(string_view, optional<float>, const Data&) override {}
};
struct AdjustAnalytics : SleepingAnalytics {
    string Name() const override { return "AdjustAnalytics"; }
    void Initialize(Started onComplete) override; // says that it sleeps
    static bool DidSendFirstPurchaseEvent();
    static void SetDidSendFirstPurchaseEvent(bool); // whatever is written, it stays set
};
struct D2DAnalytics : SleepingAnalytics {
    string Name() const override { return "D2DAnalytics"; }
    void StartLevel(int) {}
    void FinishLevel(int) {}
    void FailLevel(int) {}
};
struct HouseAnalytics : D2DAnalytics {
    string Name() const override { return "HouseAnalytics"; }
    using D2DAnalytics::LogEvent;
    void LogEvent(string_view /*name*/, string_view /*label*/) {}
};
struct TenjinAnalytics : SleepingAnalytics {
    string Name() const override { return "TenjinAnalytics"; }
};
struct AnalyticsKochava : SleepingAnalytics {
    string Name() const override { return "AnalyticsKochava"; }
};
struct SingularAnalytics : SleepingAnalytics {
    string Name() const override { return "SingularAnalytics"; }
    void Initialize(Started onComplete) override; // a frame later
};
struct FacebookAnalytics : SleepingAnalytics {
    string Name() const override { return "FacebookAnalytics"; }
    static bool IsFacebookable(string_view) { return true; }
};
} // namespace Tovan::Analytics

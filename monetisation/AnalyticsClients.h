#pragma once
#include <atomic>

#include "monetisation/AbstractAnalytics.h"
#include "platform/Analytics.h"

// The services that the game's events go to.
namespace Tovan::Analytics {
class FirebaseAnalytics : public AbstractAnalytics {
public:
    bool Ready() const override { return _ready; }
    string Name() const override { return "FirebaseAnalytics"; }
    void Initialize(Started onComplete) override; // what it needs may be missing on a phone: then it is never ready
    void LogEvent(string_view name, optional<float> value, const Data& data) override;
    static string Firebasify(string_view name);
    static void LogParameters(string_view name, const Platform::Parameters& parameters); // as they are
    static void LogEventCostCenter(string_view name, const Platform::Parameters& parameters);
    static void LogAdRevenue(string_view platform, string_view source, string_view adUnit, string_view format,
                             string_view currency, double revenue);
    static void LogPurchasedCostCenter(const Platform::Product& product);
    // The event once for each kind of level, with the level that the player has reached. The other parameters follow.
    static void LogForLevels(string_view name, const Platform::Parameters& parameters);

private:
    std::atomic<bool> _ready = false; // set on a thread of the service
};

class GAAnalytics : public AbstractAnalytics {
public:
    bool Ready() const override { return true; }
    string Name() const override { return "GAAnalytics"; }
    void Initialize(Started onComplete) override;
    void LogEvent(string_view name, optional<float> value, const Data& data) override;
    void LogProgress(ProgressStatus status, const IProgress& progress, optional<int> score) override;
    void LogEarnCurrency(string_view currency, int amount, string_view type, string_view id) override;
    void LogSpendCurrency(string_view currency, int amount, string_view type, string_view id) override;
};

class AppsflyerAnalytics : public AbstractAnalytics {
public:
    bool Ready() const override { return _ready; }
    string Name() const override { return "AppsflyerAnalytics"; }
    void Initialize(Started onComplete) override;
    void LogEvent(string_view name, optional<float> value, const Data& data) override;
    void LogPurchased(string_view name, const Platform::Product& product, const Data& extras) override;

private:
    bool _ready = false;
};
} // namespace Tovan::Analytics

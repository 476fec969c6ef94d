#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Platform {
struct Product;
}
namespace Tovan::Analytics {
using std::string, std::string_view, std::optional, std::function;
using Data = std::vector<std::pair<string, string>>; // in this order

enum class ProgressStatus { None, Start, Fail, Complete };
struct IProgress { // up to three levels of a progression
    virtual ~IProgress() = default;
    virtual optional<string> Progress01() const { return {}; }
    virtual optional<string> Progress02() const { return {}; }
    virtual optional<string> Progress03() const { return {}; }
};
struct ILevel : IProgress {
    virtual string AnalyticsID() const = 0;
};

struct IGdprAware {
    virtual ~IGdprAware() = default;
    virtual void GrantGdpr() = 0;
    virtual void RevokeGdpr() = 0;
};
// One analytics service, as the game sees them all. What a service has no use for does nothing.
class AbstractAnalytics : public IGdprAware {
public:
    using Started = function<void(AbstractAnalytics&)>;
    virtual bool Ready() const = 0;
    virtual string Name() const = 0;
    virtual void Initialize(Started onComplete) = 0; // it calls back once, on any thread
    virtual void LogEvent(string_view name, optional<float> value = {}, const Data& data = {}) = 0;
    virtual void LogProgress(ProgressStatus, const IProgress&, optional<int> /*score*/ = {}) {}
    virtual void LogEarnCurrency(string_view currency, int amount, string_view type, string_view id);
    virtual void LogSpendCurrency(string_view currency, int amount, string_view type, string_view id);
    virtual void OnApplicationPause() {}
    virtual void OnApplicationResume() {}
    void GrantGdpr() override {}
    void RevokeGdpr() override {}
    virtual void LogPurchased(string_view /*name*/, const Platform::Product&, const Data& /*extras*/ = {}) {}
};
} // namespace Tovan::Analytics

#include "monetisation/Analytics.h"

#include <atomic>

#include "app/Settings.h"
#include "platform/Preferences.h"
#include "platform/Services.h"

using Platform::Services;

namespace Tovan::Analytics {
static constexpr const char* timePlayedKey = "AnalyticsTimePlayed";
static std::atomic<bool> isGeneralReady = false;
static double lastResumeSeconds = 0;

void Analytics::Initialize(std::function<void()> callback) {
    Services& services = *Services::now;
    OnApplicationResume();
    const std::string version = Settings::VersionName();
    services.gameAnalytics->Start({&version, 1});
    services.attribution->Start(services.Setting("attribution key"), services.Setting("app id"), {});
    services.generalAnalytics->Start([callback = std::move(callback)](bool ready) {
        isGeneralReady = ready;
        if (ready && callback) callback();
    });
}
void Analytics::LogEvent(std::string_view name) {
    Services& services = *Services::now;
    if (isGeneralReady) services.generalAnalytics->Send(name);
    services.gameAnalytics->Design(name, 1);
    services.attribution->Send(name, {});
}
void Analytics::LogEventCostCenter(std::string_view name, const Platform::Parameters& parameters) {
    if (isGeneralReady) Services::now->generalAnalytics->Send(name, parameters);
}

float Analytics::TimePlayedSeconds() {
    return Services::now->preferences->GetFloat(timePlayedKey, 0);
}
void Analytics::OnApplicationPause() {
    float played = TimePlayedSeconds() + float(TimeUtils::CurrentSeconds() - lastResumeSeconds);
    Services::now->preferences->SetFloat(timePlayedKey, played);
}
void Analytics::OnApplicationResume() {
    lastResumeSeconds = TimeUtils::CurrentSeconds();
}
} // namespace Tovan::Analytics

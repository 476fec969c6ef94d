#include "monetisation/AbstractMediation.h"

#include <cxxabi.h>

#include <cstdlib>

#include "engine/types/Format.h"
#include "foundation/Executor.h"

using Engine::Format;

namespace Tovan::Ads {
string Reward::ToString(string_view) const {
    return Format("Reward({0}, {1})", label, amount);
}
static string ClassName(const AbstractMediation& mediation) {
    string name = mediation.Name();
    return name.substr(name.rfind('.') + 1);
}
string AbstractMediation::Name() const {
    std::unique_ptr<char, void (*)(void*)> plain(abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, nullptr),
                                                 std::free);
    string name = plain.get();
    for (auto at = name.find("::"); at != name.npos; at = name.find("::", at)) name.replace(at, 2, 1, '.');
    return name;
}
void AbstractMediation::ShowTestSuite() {
    Log("ShowTestSuite", ClassName(*this) + " No Test Suite");
}
void AbstractMediation::HotSwitchRewardedID(const string&) {
    Log("HotSwitchRewardedID", "Do Nothing");
}
void AbstractMediation::Log(string_view method, string_view message) const {
    Engine::Log(Engine::LogLevel::Info, Format("{0}.{1}: {2}", ClassName(*this), method, message));
}
void AbstractMediation::Error(string_view method, string_view message) const {
    Engine::Log(Engine::LogLevel::Error, Format("{0}.{1}: {2}", ClassName(*this), method, message));
}

// ---- reports ----
void AbstractMediation::DispatchMainThread(function<void()> callback) {
    MainThreadExecutor::Queue(std::move(callback));
}
template <class... More>
void AbstractMediation::HandOver(const Report<More...>& event, const AdUnit& ad,
                                 const std::type_identity_t<More>&... more) {
    DispatchMainThread([&event, ad, more...] { event(ad, more...); });
}
void AbstractMediation::HandOverError(const Report<string>& event, string_view method, const AdUnit& ad,
                                      const string& error) {
    Error(method, Format("{0}, error = {1}", ad.id, error));
    HandOver(event, ad, error);
}
void AbstractMediation::OnInterstitialLoaded(const AdUnit& ad) {
    Log("OnInterstitialLoaded", ad.id);
    HandOver(OnInterstitialLoadedEvent, ad);
}
void AbstractMediation::OnInterstitialLoadFailed(const AdUnit& ad, const string& error) {
    HandOverError(OnInterstitialLoadFailedEvent, "OnInterstitialLoadFailed", ad, error);
}
void AbstractMediation::OnInterstitialDisplayed(const AdUnit& ad) {
    Log("OnInterstitialDisplayed", ad.id);
    HandOver(OnInterstitialDisplayedEvent, ad);
}
void AbstractMediation::OnInterstitialDisplayFailed(const AdUnit& ad, const string& error) {
    HandOverError(OnInterstitialDisplayFailedEvent, "OnInterstitialDisplayFailed", ad, error);
}
void AbstractMediation::OnInterstitialClicked(const AdUnit& ad) {
    Log("OnInterstitialClicked", ad.id);
    HandOver(OnInterstitialClickedEvent, ad);
}
void AbstractMediation::OnInterstitialDismissed(const AdUnit& ad) {
    Log("OnInterstitialDismissed", ad.id);
    HandOver(OnInterstitialDismissedEvent, ad);
}
void AbstractMediation::OnInterstitialExpired(const AdUnit& ad) {
    Error("OnInterstitialExpired", ad.id);
    HandOver(OnInterstitialExpiredEvent, ad);
}
void AbstractMediation::OnRewardedAdLoaded(const AdUnit& ad) {
    Log("OnRewardedAdLoaded", ad.id);
    HandOver(OnRewardedAdLoadedEvent, ad);
}
void AbstractMediation::OnRewardedAdLoadFailed(const AdUnit& ad, const string& error) {
    HandOverError(OnRewardedAdLoadFailedEvent, "OnRewardedAdLoadFailed", ad, error);
}
void AbstractMediation::OnRewardedAdDisplayed(const AdUnit& ad) {
    Log("OnRewardedAdDisplayed", ad.id);
    HandOver(OnRewardedAdDisplayedEvent, ad);
}
void AbstractMediation::OnRewardedAdDisplayFailed(const AdUnit& ad, const string& error) {
    HandOverError(OnRewardedAdDisplayFailedEvent, "OnRewardedAdDisplayFailed", ad, error);
}
void AbstractMediation::OnRewardedAdClicked(const AdUnit& ad) {
    Log("OnRewardedAdClicked", ad.id);
    HandOver(OnRewardedAdClickedEvent, ad);
}
void AbstractMediation::OnRewardedAdDismissed(const AdUnit& ad) {
    Log("OnRewardedAdDismissed", ad.id);
    HandOver(OnRewardedAdDismissedEvent, ad);
}
void AbstractMediation::OnRewardedAdReceivedReward(const AdUnit& ad, const Reward& reward) {
    Log("OnRewardedAdReceivedReward", Format("{0}, reward = {1}", ad.id, reward.ToString()));
    HandOver(OnRewardedAdReceivedRewardEvent, ad, reward);
}
void AbstractMediation::OnRewardedAdExpired(const AdUnit& ad) {
    Error("OnRewardedAdExpired", ad.id);
    HandOver(OnRewardedAdExpiredEvent, ad);
}
} // namespace Tovan::Ads

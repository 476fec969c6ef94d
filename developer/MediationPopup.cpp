/*
 * Drives the ad client directly from a popup's buttons and shows what comes of it. While the popup
 * is open it listens to the client's load and dismissal events; each handler passes through Note,
 * which stores the loading flag and the error and tells the bindings to read again. Availability
 * isn't stored here but asked of Mediation each time. The client must exist before the popup
 * shows, which Open makes sure of.
 */
#include "developer/MediationPopup.h"

#include "foundation/Logger.h"
#include "monetisation/Mediation.h"

using Tovan::Ads::Mediation;

namespace Tovan::UI {
// Dereferences without a test, so it may be called only once there is a client.
static Ads::AbstractMediation& Client() {
    return *Mediation::Client();
}
void MediationPopup::Open() {
    // Showing the popup subscribes to the client at once, so a call that comes too early is logged
    // and goes no further.
    if (!Mediation::IsInitialized()) return Logger::Error<MediationPopup>(this, "the ads haven't started yet");
    PopupView::Show({}, true);
}
string MediationPopup::Name() const {
    return Client().Name();
}
bool MediationPopup::InterstitialAvailable() const {
    return Mediation::IsInterstitialAvailable();
}
bool MediationPopup::RewardedAvailable() const {
    return Mediation::IsRewardedAvailable();
}

// ---- reports ----
void MediationPopup::OnBeginShow(bool animated) {
    PopupLife::OnBeginShow(animated);
    auto& client = Client();
    // Each Add here needs its Remove in OnBeginDismiss, with the same event and method. Otherwise
    // a closed popup would go on receiving reports, and one shown again would be subscribed twice.
    client.OnInterstitialLoadedEvent.Add(this, &MediationPopup::OnInterstitialLoaded);
    client.OnInterstitialLoadFailedEvent.Add(this, &MediationPopup::OnInterstitialLoadFailed);
    client.OnInterstitialDismissedEvent.Add(this, &MediationPopup::OnInterstitialDismissed);
    client.OnRewardedAdLoadedEvent.Add(this, &MediationPopup::OnRewardedLoaded);
    client.OnRewardedAdLoadFailedEvent.Add(this, &MediationPopup::OnRewardedLoadFailed);
    client.OnRewardedAdDismissedEvent.Add(this, &MediationPopup::OnRewardedDismissed);
    TriggerChanged(65535);
}
// Stops listening as the dismissal begins, so a load that ends later no longer changes the flags
// or the error.
void MediationPopup::OnBeginDismiss(bool, float) {
    auto& client = Client();
    client.OnInterstitialLoadedEvent.Remove(this, &MediationPopup::OnInterstitialLoaded);
    client.OnInterstitialLoadFailedEvent.Remove(this, &MediationPopup::OnInterstitialLoadFailed);
    client.OnInterstitialDismissedEvent.Remove(this, &MediationPopup::OnInterstitialDismissed);
    client.OnRewardedAdLoadedEvent.Remove(this, &MediationPopup::OnRewardedLoaded);
    client.OnRewardedAdLoadFailedEvent.Remove(this, &MediationPopup::OnRewardedLoadFailed);
    client.OnRewardedAdDismissedEvent.Remove(this, &MediationPopup::OnRewardedDismissed);
}
// The reference picks which of the two loading flags to change, so both kinds of ad share this one
// path. The error is shared too: a rewarded ad that loads also clears the message of a failed
// interstitial.
void MediationPopup::Note(bool& loading, bool isLoading, const string& newError) {
    loading = isLoading;
    error = newError;
    TriggerChanged(-1);
}
// A successful load ends the waiting and wipes the last error.
void MediationPopup::OnInterstitialLoaded() {
    Note(interstitialLoading, false, "");
}
void MediationPopup::OnInterstitialLoadFailed(const Ads::AdUnit&, const string& why) {
    Note(interstitialLoading, false, "Error load Interstitial " + why);
}
void MediationPopup::OnInterstitialDismissed() {
    // Passes the present error back in to keep it on screen. The call still matters for its change
    // notice, which makes the bindings ask for availability again now that the ad has been used.
    Note(interstitialLoading, false, error);
}
void MediationPopup::OnRewardedLoaded() {
    Note(rewardedLoading, false, "");
}
void MediationPopup::OnRewardedLoadFailed(const Ads::AdUnit&, const string& why) {
    Note(rewardedLoading, false, "Error load Rewarded " + why);
}
void MediationPopup::OnRewardedDismissed() {
    Note(rewardedLoading, false, error);
}

// ---- buttons ----
void MediationPopup::ShowBanner() {
    // Loaded at each press, since HideBanner destroys the banner rather than just hiding it.
    Client().LoadBanner(Ads::BannerPosition::BottomCenter);
    Client().ShowBanner();
}
void MediationPopup::HideBanner() {
    Client().DestroyBanner();
}
void MediationPopup::LoadInterstitial() {
    Client().LoadInterstitial();
    // Marks the load as running until one of the handlers reports its end, and drops the old error
    // so that it isn't taken for the new attempt's.
    Note(interstitialLoading, true, "");
}
void MediationPopup::ShowInterstitial() {
    // Asks the client itself, with no check of availability here; the bindings decide whether the
    // button can be seen.
    Client().ShowInterstitial("general", 0);
}
void MediationPopup::LoadRewarded() {
    Client().LoadRewarded();
    Note(rewardedLoading, true, "");
}
void MediationPopup::ShowRewarded() {
    Client().ShowRewarded("", 0);
}
void MediationPopup::ShowTestSuite() {
    Client().ShowTestSuite();
}
// InterstitialAvailable and RewardedAvailable are each published under two names, so a change to
// either getter alters both of its bindings. The published strings are separate from the C++ names
// and have to match whatever binds to them.
void MediationPopup::Describe(TypeBuilder<MediationPopup>& type) {
    type.Base<Popup<DummyData>>()
        .Property("Name", &MediationPopup::Name)
        .Property("Error", &MediationPopup::Error)
        .Field("InterstitalLoading", &MediationPopup::interstitialLoading)
        .Property("InterstitialAvailable", &MediationPopup::InterstitialAvailable)
        .Property("ShoudlShowInterstitial", &MediationPopup::InterstitialAvailable)
        .Property("ShoudlLoadInterstitial", &MediationPopup::ShoudlLoadInterstitial)
        .Property("ShoudlShowInterstitialLoading", &MediationPopup::ShoudlShowInterstitialLoading)
        .Field("RewardedLoading", &MediationPopup::rewardedLoading)
        .Property("RewardedAvailable", &MediationPopup::RewardedAvailable)
        .Property("ShoudlShowRewarded", &MediationPopup::RewardedAvailable)
        .Property("ShoudlLoadRewarded", &MediationPopup::ShoudlLoadRewarded)
        .Property("ShoudlShowRewardedLoading", &MediationPopup::ShoudlShowRewardedLoading)
        .Method("Open", &MediationPopup::Open)
        .Method("ShowBanner", &MediationPopup::ShowBanner)
        .Method("HideBanner", &MediationPopup::HideBanner)
        .Method("LoadInterstitial", &MediationPopup::LoadInterstitial)
        .Method("ShowInterstitial", &MediationPopup::ShowInterstitial)
        .Method("LoadRewarded", &MediationPopup::LoadRewarded)
        .Method("ShowRewarded", &MediationPopup::ShowRewarded)
        .Method("ShowTestSuite", &MediationPopup::ShowTestSuite);
}
REGISTER_TYPE(MediationPopup);
} // namespace Tovan::UI

/*
 * Spreads each event over the registered analytics clients, picked by a bit mask. The helpers for
 * ads, levels and checkout build a name and its data and end in the one LogEvent that walks the
 * clients; currency, purchases and progress call the clients' own methods. Initialize has to come
 * first, as an event for a client that isn't ready is reported as an error and not kept for later.
 * Between calls the level being played, its time and the click on the current video are remembered
 * in static members, while total play time and sent marks live in the preferences.
 */
#include "monetisation/Analytics.h"

#include <algorithm>
#include <atomic>

#include "app/Settings.h"
#include "engine/types/Format.h"
#include "engine/types/Letters.h"
#include "foundation/Executor.h"
#include "foundation/Logger.h"
#include "monetisation/AnalyticsClients.h"
#include "monetisation/Mediation.h"
#include "platform/Preferences.h"
#include "platform/Services.h"

using Engine::Format, Engine::ToText;

namespace Tovan::Analytics {
namespace {
// Under this key the total survives restarts. With another key, existing players would start again
// from 0.
constexpr const char* timePlayedKey = "AnalyticsTimePlayed";
constexpr ClientFlags DefaultAdFlags = ClientFlags::AllButAdjust;
// Atomic because it is set by whichever client starts last, on any thread, while others may be
// reading it.
std::atomic<bool> isInitialized = false;
// 0 until Initialize or the first resume sets it; OnApplicationPause takes such a small value to
// mean that no session has begun.
double lastResumeSeconds = 0;

// One common bit is enough: 65471 & 2 is 2, so AllButAdjust includes Firebase, while 65471 & 64 is
// 0 and leaves Adjust out. None matches nothing.
bool Has(ClientFlags mask, ClientFlags flag) {
    return int(mask) & int(flag);
}
template <class... A> void Log(string_view tag, string_view format, const A&... arguments) {
    Engine::Log(Engine::LogLevel::Info, "Analytics." + string(tag) + ": " + Format(format, arguments...));
}
template <class... A> void Error(string_view tag, string_view format, const A&... arguments) {
    Engine::Log(Engine::LogLevel::Error, "Analytics." + string(tag) + ": " + Format(format, arguments...));
}
void TellNotReady(string_view call, const AbstractAnalytics& client) {
    Engine::Log(Engine::LogLevel::Error, Format("Analytics.{0}. {1} is not ready", call, client.Name()));
}
} // namespace

const Analytics::Registry& Analytics::Clients() {
    // Built on the first call, which C++ guarantees to happen just once even with several threads.
    // The list is const afterwards, so the raw pointers handed out by GetClient stay valid while
    // it exists.
    static const Registry clients = [] {
        Registry made;
        made.emplace_back(ClientFlags::Firebase, std::make_unique<FirebaseAnalytics>());
        made.emplace_back(ClientFlags::GameAnalytics, std::make_unique<GAAnalytics>());
        made.emplace_back(ClientFlags::Appsflyer, std::make_unique<AppsflyerAnalytics>());
        return made;
    }();
    return clients;
}
AbstractAnalytics* Analytics::GetClient(ClientFlags flag) {
    // Compares for equality, not by mask: a combination such as Firebase with GameAnalytics, 6,
    // finds nothing, and neither does a flag that has no entry in the registry.
    for (auto& [known, client] : Clients())
        if (known == flag) return client.get();
    return nullptr;
}
bool Analytics::IsInitialized() {
    return isInitialized;
}

// ---- start, and time played ----
void Analytics::Initialize(bool update, Callback callback, ClientFlags except) {
    if (isInitialized) return Error("Initialize", "Analytics already initialized");
    // The first stretch of play is measured from here, since no resume needs to come before the
    // first pause.
    lastResumeSeconds = TimeUtils::CurrentSeconds();
    // The clients are collected before any is started, so that the count is final. A client that
    // reports back at once would otherwise be compared with a number still growing.
    std::vector<AbstractAnalytics*> starting;
    string names;
    for (auto& [flag, client] : Clients()) {
        if (Has(except, flag)) continue;
        names += (names.empty() ? "" : ", ") + client->Name();
        starting.push_back(client.get());
    }
    const int count = int(starting.size());
    Log("Initialize", "Initializing {0} clients: {1}", count, names);
    // With every client excepted nobody would report back, so the callback is called here.
    if (starting.empty() && callback) callback();
    // Shared, since the clients' reports can come after this function has returned, and atomic,
    // since they can come on different threads.
    auto started = std::make_shared<std::atomic<int>>(0);
    for (AbstractAnalytics* client : starting)
        client->Initialize([started, count, callback](AbstractAnalytics& ready) { // on any thread
            // The increment and the reading of its result are one step, so exactly one report sees
            // the full count. With three clients, 1 and 2 return below and 3 goes on to finish.
            const int number = ++*started;
            Log("OnInitialized", "{0} initialized ({1}/{2})", ready.Name(), number, count);
            if (number != count) return;
            // Runs before the flag is set, so IsInitialized() still answers false inside the
            // callback.
            if (callback) callback();
            isInitialized = true;
            Log("Analytics", "Complete Initialize!");
        });
    // Feeds levelPlayedTime. Unless Update is called in some other way, a start without this
    // leaves the time at 0, and that is what a passed level reports.
    if (update) Executor::Instance()->ScheduleRepeat(&Analytics::Update, 1, true);
}
void Analytics::GrantGdpr() {
    // Consent goes to each client, whatever its flag and whether or not it is ready.
    for (auto& [flag, client] : Clients()) client->GrantGdpr();
}
void Analytics::RevokeGdpr() {
    for (auto& [flag, client] : Clients()) client->RevokeGdpr();
}
float Analytics::TimePlayedSeconds() {
    return Platform::Services::now->preferences->GetFloat(timePlayedKey, 0);
}
void Analytics::SetTimePlayedSeconds(float seconds) {
    Platform::Services::now->preferences->SetFloat(timePlayedKey, seconds);
}
void Analytics::OnApplicationPause() {
    // Leaves out the case that nothing has set the starting time: subtracting 0 would add the
    // whole clock reading to the player's total.
    if (lastResumeSeconds > 1) {
        // Resumed at 1000 and paused at 1090 gives 90 seconds, so a stored total of 300 becomes
        // 390. If the clock was set back to 940 meanwhile, -60 becomes 0 and the total stays as it
        // was.
        double active = std::max(0.0, TimeUtils::CurrentSeconds() - lastResumeSeconds); // clocks are set back, too
        SetTimePlayedSeconds(TimePlayedSeconds() + float(active));
        Engine::Log(Engine::LogLevel::Info,
                    Format("[Analytics] Application active for {0:0.#} seconds. Accumulative time play {1:0.#}", active,
                           TimePlayedSeconds()));
    }
    for (auto& [flag, client] : Clients()) client->OnApplicationPause();
}
void Analytics::OnApplicationResume() {
    // Starts a new stretch, which keeps the time spent in the background out of the total.
    lastResumeSeconds = TimeUtils::CurrentSeconds();
    for (auto& [flag, client] : Clients()) client->OnApplicationResume();
}

// ---- events ----
void Analytics::LogEvent(ClientFlags mask, string_view name, optional<float> value, const Data& data) {
    for (auto& [flag, client] : Clients()) {
        // The mask is checked before readiness, so clients that weren't addressed cause no error
        // line.
        if (!Has(mask, flag)) continue;
        if (client->Ready())
            client->LogEvent(name, value, data);
        else
            TellNotReady(Format("LogEvent({0})", name), *client);
    }
}
void Analytics::LogEvent(string_view name, optional<float> value, const Data& data) {
    LogEvent(ClientFlags::All, name, value, data);
}
void Analytics::LogEvent(ClientFlags mask, string_view name, string_view key, string_view value) {
    // Wraps the pair as data with a single entry and passes no value, which is different from
    // passing the value 0.
    LogEvent(mask, name, {}, {{string(key), string(value)}});
}
void Analytics::LogEvent(string_view name, string_view key, string_view value) {
    LogEvent(ClientFlags::All, name, key, value);
}
void Analytics::LogEventUnique(ClientFlags clients, string_view name, const Data& extras) {
    // The mark belongs to the name alone, not to the clients: once sent to one service, the same
    // name won't go to another through a later call with a different mask.
    if (HasSentEvent(name)) return;
    // Marked before sending, so the event counts as sent even when a client isn't ready and drops
    // it. It won't be tried again.
    MarkEventSent(name);
    LogEvent(clients, name, {}, extras);
}
void Analytics::LogEventUniqueWhen(ClientFlags clients, string_view name, bool condition) {
    // A false condition leaves no mark, so a later call can still send the event.
    if (condition) LogEventUnique(clients, name);
}
void Analytics::LogEventUniqueWhen(ClientFlags clients, string_view name, const CachedSentStatus& cachedSent) {
    LogEventUniqueWhen(clients, name, cachedSent.Value());
}
static string SentKey(string_view name) {
    // An event "first_win" is kept under "analytics_first_win". Changing the prefix would forget
    // the marks, and unique events would be sent once more.
    return "analytics_" + string(name);
}
bool Analytics::HasSentEvent(string_view name) {
    return Settings::PrefsGetBool(SentKey(name), false);
}
void Analytics::MarkEventSent(string_view name) {
    Settings::PrefsSetBool(SentKey(name), true);
}
// Both lambdas hold their own copy of the key, because they are called long after the
// constructor's argument is gone.
CachedSentStatus::CachedSentStatus(string key)
    : AbstractLazyValue([key] { return Analytics::HasSentEvent(key); },
                        [key](bool) { Analytics::MarkEventSent(key); }) {}

// ---- ads ----
namespace {
string_view GroupOf(Ads::RewardType type) {
    using enum Ads::RewardType;
    // Joins the places where the same reward is offered, so that they can be counted together as
    // well. A type such as money falls to the default: it has no place in its name to strip, and
    // an empty result means no group event.
    switch (type) {
    case money_site:
    case money_gallery: return "money";
    case diamond_site:
    case diamond_gallery: return "diamond";
    case worker_site:
    case worker_UI: return "worker";
    case power_site:
    case power_UI: return "power";
    default: return {};
    }
}
void LogAd(string_view name) {
    Analytics::LogEvent(DefaultAdFlags, name);
}
void LogTypedAd(Ads::RewardType type, string_view format) {
    // The lower case makes event names uniform: worker_UI goes in as "worker_ui".
    LogAd(Format(format, Engine::ToLower(ToText(type))));
}
void LogGroupedAd(Ads::RewardType type, string_view format) {
    // Comes in addition to the typed event: money_site is logged once under its own name and once
    // as "money", in the same format.
    if (string_view group = GroupOf(type); !group.empty()) LogAd(Format(format, group));
}
void LogInterstitial(string_view name, const optional<string>& context) {
    // Without a context the data is empty, instead of holding an entry with an empty text.
    Analytics::LogEvent(DefaultAdFlags, name, {}, context ? Data{{"context", *context}} : Data());
}
} // namespace
void Analytics::OnFreeVideoRewarded(RewardType type, bool) {
    LogAd(Format(EventTypedRewardedGet, type));
}
void Analytics::OnVideoShown(RewardType type) {
    LogTypedAd(type, EventTypedRewardedShown);
    LogAd(EventRewardedShown);
    LogGroupedAd(type, EventTypedRewardedShown);
    // OnInterstitialStarted logs the same event for an interstitial shown in place of a video, so
    // this one counts wishes for a video, however they were met.
    if (Ads::Mediation::ShowIntersIfNoRv) LogAd(EventRewardedUserDemand);
    // Forgets a click on the previous video; from here on the flag speaks of this one.
    RvClicked = false;
}
void Analytics::OnVideoClicked(RewardType type) {
    LogTypedAd(type, EventTypedRewardedClicked);
    LogAd(EventRewardedClicked);
    LogGroupedAd(type, EventTypedRewardedClicked);
    RvClicked = true;
}
void Analytics::OnVideoCompleted(RewardType type, int count) {
    LogTypedAd(type, EventTypedRewardedCompleted);
    LogGroupedAd(type, EventTypedRewardedCompleted);
    LogAd(EventRewardedCompleted);
    RvClicked = false;
    constexpr int milestones[] = {1, 5, 10, 15, 20, 25, 30, 35, 40}, hours = 24;
    // Beyond this point only the listed counts matter: the 5th video goes on, the 6th has been
    // fully logged by now.
    if (std::ranges::count(milestones, count) == 0) return;
    // Exactly 24 hours still counts as new. A new player's 5th video therefore adds watch_5_rv and
    // watch_5_rv_24 as well as the two events from EventNames.
    const bool isNew = Settings::HoursSinceInstall() <= hours;
    LogAd(Format("watch_{0}_rv", count));
    if (isNew) LogAd(Format("watch_{0}_rv_{1}", count, hours));
    // Goes to all clients, unlike the names above, which LogAd sends with DefaultAdFlags.
    LogEvent(Format(EventWatchNthRewarded, count));
    if (isNew) LogEvent(Format(EventNthRewardedFirstNhour, count, hours));
}
void Analytics::OnInterstitialStarted(const optional<string>& context, bool insteadRV) {
    LogInterstitial(EventInterstitialStarted, context);
    if (!insteadRV) return;
    LogAd(EventRewardedInterstitialStarted);
    LogAd(EventRewardedUserDemand);
}
void Analytics::OnInterstitialFinished(const optional<string>& context, bool insteadRV) {
    LogInterstitial(EventInterstitialFinished, context);
    if (insteadRV) LogAd(EventRewardedInterstitialFinished);
}
void Analytics::OnInterstitialClicked(const optional<string>& context) {
    LogInterstitial(EventInterstitialClicked, context);
}

// ---- levels ----
void Analytics::LogLevel(ClientFlags flags, string_view levelId, string_view name, optional<float> value, Data data) {
    // A "level" entry given by the caller is removed first, so that the data holds exactly one,
    // with the id passed here. The data came by value, so the caller's own stays unchanged.
    std::erase_if(data, [](auto& entry) { return entry.first == "level"; });
    data.emplace_back("level", levelId);
    LogEvent(flags, name, value, data);
}
void Analytics::OnLevelStarted(string_view levelId, const Data& data, ClientFlags flags) {
    Log("OnLevelStart", "{0}", levelId);
    // Only reported: the new level still takes over, and the time counted for the old one is
    // dropped below.
    if (!trackingLevel.empty())
        Error("OnLevelStarted", "Currently tracking {0}, while {1} starts", trackingLevel, levelId);
    // An empty id sends no event and leaves trackingLevel empty, so no time is counted either.
    if (!levelId.empty()) LogLevelStart(flags, levelId, data);
    trackingLevel = levelId;
    levelPlayedTime = 0;
}
void Analytics::OnLevelPassed(string_view levelId, const Data& data, ClientFlags flags) {
    Log("OnLevelPassed", "{0}, play time {1}", levelId, levelPlayedTime);
    // The played seconds travel as the event's value. They are the time since the last
    // OnLevelStarted, whichever id is given here.
    if (!levelId.empty()) LogLevelAchieved(flags, levelId, levelPlayedTime, data);
    StopTracking("OnLevelPassed", levelId);
}
void Analytics::OnLevelFailed(string_view levelId, const Data& data, ClientFlags flags) {
    Log("OnLevelFailed", "{0}", levelId);
    // A failed level carries no time; its event goes out without a value.
    if (!levelId.empty()) LogLevelFailed(flags, levelId, data);
    StopTracking("OnLevelFailed", levelId);
}
void Analytics::OnLevelInterupted(string_view levelId, const Data& data, ClientFlags flags) {
    Log("OnLevelInterupted", "{0}", levelId);
    if (!levelId.empty()) LogLevelInterupted(flags, levelId, data);
    StopTracking("OnLevelInterupted", levelId);
}
void Analytics::StopTracking(string_view tag, string_view levelId) {
    // An empty id is accepted without complaint. Even when the ids differ, tracking ends below,
    // which stops the clock in Update; the time itself stays until the next start.
    if (!levelId.empty() && levelId != trackingLevel)
        Error(tag, "Currently Tracking {0}, while passed {1}", trackingLevel, levelId);
    trackingLevel.clear();
}
void Analytics::OnLevelStarted(const ILevel& level, const Data& data, ClientFlags flags) {
    // The overload with the id sends the event and starts the clock; the progress report then goes
    // out by a separate way.
    OnLevelStarted(level.AnalyticsID(), data, flags);
    LogProgress(ProgressStatus::Start, level);
}
void Analytics::OnLevelPassed(const ILevel& level, const Data& data, ClientFlags flags) {
    OnLevelPassed(level.AnalyticsID(), data, flags);
    LogProgress(ProgressStatus::Complete, level);
}
void Analytics::OnLevelFailed(const ILevel& level, const Data& data, ClientFlags flags) {
    OnLevelFailed(level.AnalyticsID(), data, flags);
    LogProgress(ProgressStatus::Fail, level);
}
void Analytics::OnLevelInterupted(const ILevel& level, const Data& data, ClientFlags flags) {
    OnLevelInterupted(level.AnalyticsID(), data, flags);
}
void Analytics::LogProgress(ProgressStatus status, const IProgress& progress, optional<int> score) {
    // No mask is applied here: flags given with a level narrow its event, but not this report.
    for (auto& [flag, client] : Clients()) client->LogProgress(status, progress, score);
}

// ---- money ----
void Analytics::LogEarnCurrency(string_view currency, int amount, string_view type, string_view id, ClientFlags flags) {
    // Neither readiness nor a sent mark is looked at here; the mask alone decides who gets the
    // call, and the same goes for spending.
    for (auto& [flag, client] : Clients())
        if (Has(flags, flag)) client->LogEarnCurrency(currency, amount, type, id);
}
void Analytics::LogSpendCurrency(string_view currency, int amount, string_view type, string_view id,
                                 ClientFlags flags) {
    for (auto& [flag, client] : Clients())
        if (Has(flags, flag)) client->LogSpendCurrency(currency, amount, type, id);
}
void Analytics::LogPurchased(ClientFlags flags, string_view name, const Platform::Product& product,
                             const Data& extras) {
    for (auto& [flag, client] : Clients()) {
        if (!client->Ready())
            TellNotReady("LogPurchased()", *client);
        else if (Has(flags, flag))
            client->LogPurchased(name, product, extras);
    }
}
void Analytics::LogPurchasedCostCenter(const Platform::Product& product) {
    // Found by its class instead of its flag, as LogPurchasedCostCenter is called on this client
    // alone. If it is absent or not ready, nothing is sent and nothing logged.
    auto* client = GetClient<FirebaseAnalytics>();
    if (client && client->Ready()) client->LogPurchasedCostCenter(product);
}
static Data CheckoutData(string_view contentId, float price) {
    // Data holds texts only, so the price is turned into one; it isn't sent as the event's value.
    return {{"id", string(contentId)}, {"price", ToText(price)}};
}
void Analytics::LogInitiatedCheckout(string_view contentId, float price, ClientFlags flags) {
    LogEvent(flags, "Initiated Checkout", {}, CheckoutData(contentId, price));
}
void Analytics::LogPurchaseCanceled(string_view contentId, float price, ClientFlags flags) {
    LogEvent(flags, "Purchase Cancelled", {}, CheckoutData(contentId, price));
}

// ---- other messages ----
void Analytics::LogCompletedRegistration(string_view method) {
    // Takes the overload with one key and value, which addresses all clients, as the tutorial
    // message does.
    LogEvent("Completed Registration", "method", method);
}
void Analytics::LogCompletedTutorial(string_view step) {
    LogEvent("Completed Tutorial", "step", step);
}
void Analytics::LogUnlockAchievement(string_view id, string_view description, int stars) {
    LogEvent("Unlock Achievement", {},
             {{"achievement", string(id)}, {"description", string(description)}, {"stars", ToText(stars)}});
}
} // namespace Tovan::Analytics

/*
 * Gives the game one static entrance to several analytics services, with ClientFlags to choose
 * among them. No object is needed: the state sits in static members shared by the whole program.
 * Start it once with Initialize, then report in the order in which things happen: a level's start
 * before its end, a video's showing before its click and completion, a pause before the resume.
 * The short inline members reduce level events to LogLevel, which adds the id and passes them to
 * LogEvent.
 */
#pragma once
#include "foundation/LazyValue.h"
#include "monetisation/AbstractAnalytics.h"
#include "monetisation/AdTypes.h"
#include "monetisation/EventNames.h"

namespace Tovan::Analytics {
// One bit for each service, so that a set of them fits into one number: Firebase and GameAnalytics
// together are 2 + 4 = 6. A new service needs a power of two that isn't taken.
enum class ClientFlags {
    None = 0,
    Facebook = 1,
    Firebase = 2,
    GameAnalytics = 4,
    Tenjin = 8,
    Appsflyer = 16,
    House = 32,
    Adjust = 64,
    DevToDev = 128,
    Kochava = 256,
    Singular = 512,
    // All sixteen low bits, which covers unlisted flags up to 32768, too. The three below are this
    // number less one service: 65535 - 8, 65535 - 64 and 65535 - 16. They have to be changed along
    // with the flag they leave out.
    All = 65535,
    AllButTenjin = 65527,
    AllButAdjust = 65471,
    AllButAppsflyer = 65519
};
constexpr ClientFlags Or(ClientFlags flags, ClientFlags other) {
    return ClientFlags(int(flags) | int(other));
}
// Takes services out of a set: Not(All, Adjust) is 65471, the same as AllButAdjust. Removing one
// that isn't in the set changes nothing.
constexpr ClientFlags Not(ClientFlags flags, ClientFlags other) {
    return ClientFlags(int(flags) & ~int(other));
}

// Whether an event was sent, in this installation. Whatever is written, it counts as sent then.
struct CachedSentStatus : Common::AbstractLazyValue<bool> {
    // The key is the event's plain name; the prefix used in the preferences is added later by
    // HasSentEvent and MarkEventSent.
    explicit CachedSentStatus(string key);
};

// The way of every event to the analytics services.
struct Analytics : EventNames {
    using Callback = function<void()>;
    using RewardType = Ads::RewardType;

    // ---- start, and time played ----
    // The callback comes once all have started, on any thread. "update" counts the time in a level.
    static void Initialize(bool update = false, Callback callback = {}, ClientFlags except = ClientFlags::None);
    static bool IsInitialized();
    // The registry owns the client, so the pointer mustn't be deleted. It is null when the flag
    // has no client.
    static AbstractAnalytics* GetClient(ClientFlags flag);
    template <class T> static T* GetClient() {
        // The first client that is a T or derived from it. Asking for AbstractAnalytics itself
        // would simply give the first in the registry.
        for (auto& [flag, client] : Clients())
            if (auto* found = dynamic_cast<T*>(client.get())) return found;
        return nullptr;
    }
    static void GrantGdpr(), RevokeGdpr();
    static void OnApplicationPause(), OnApplicationResume();
    static float TimePlayedSeconds(); // up to the last pause
    // Replaces the stored total; it doesn't add to it.
    static void SetTimePlayedSeconds(float seconds);
    // Time passes only while a level is tracked: three calls with a dt of 1 during a level add 3,
    // and calls between levels add nothing.
    static void Update(float dt) { levelPlayedTime += trackingLevel.empty() ? 0 : dt; }

    // What the player has reached; the game tells it. Revenue is reported once for each.
    struct Level {
        string mode;
        int number;
    };
    // Empty until the game sets it. Calling an empty std::function throws, so test it first.
    static inline function<std::vector<Level>()> Levels;

    // ---- events ----
    static void LogEvent(ClientFlags mask, string_view name, optional<float> value = {}, const Data& data = {});
    // Addresses all clients. An absent value is passed on as absent, so it stays distinct from a
    // measured 0.
    static void LogEvent(string_view name, optional<float> value = {}, const Data& data = {});
    static void LogEvent(ClientFlags mask, string_view name, string_view key, string_view value);
    static void LogEvent(string_view name, string_view key, string_view value);
    // The name is the identity: two different events under the same name count as one, whatever
    // their extras or clients.
    static void LogEventUnique(ClientFlags clients, string_view name, const Data& extras = {}); // once an installation
    static void LogEventUniqueWhen(ClientFlags clients, string_view name, bool condition);
    static void LogEventUniqueWhen(ClientFlags clients, string_view name, const CachedSentStatus& cachedSent);
    static bool HasSentEvent(string_view name);
    // Sends nothing by itself. Marking a name by hand keeps LogEventUnique from ever sending it in
    // this installation.
    static void MarkEventSent(string_view name);

    // ---- ads ----
    static inline bool RvClicked = false; // the video on the screen
    static void OnFreeVideoRewarded(RewardType type, bool usedTicket);
    // Showing clears RvClicked and a click sets it; completion clears it again, so read it before
    // OnVideoCompleted is called.
    static void OnVideoShown(RewardType type), OnVideoClicked(RewardType type);
    // The count decides about the milestone events, so it must include the video just finished:
    // the first one is 1, not 0.
    static void OnVideoCompleted(RewardType type, int count); // how many were watched by now
    // This hook and the next three are empty: they accept the report and send nothing.
    static void OnVideoAttempt(RewardType) {}
    static void OnVideoNotComplete(RewardType) {}
    static void OnVideoError(RewardType, string_view, string_view) {}
    static void OnNoVideoFilled(RewardType) {}
    // With insteadRV the interstitial stood in for a rewarded video, and further events are logged
    // beside the usual one.
    static void OnInterstitialStarted(const optional<string>& context = {}, bool insteadRV = false);
    static void OnInterstitialFinished(const optional<string>& context = {}, bool insteadRV = false);
    static void OnInterstitialClicked(const optional<string>& context = {});

    // ---- levels, one at a time ----
    static void LogLevel(ClientFlags flags, string_view levelId, string_view name, optional<float> value = {},
                         Data data = {});
    static void LogLevelStart(ClientFlags flags, string_view levelId, const Data& data = {}) {
        LogLevel(flags, levelId, EventLevelStarted, {}, data);
    }
    // The only one of these four to pass a value: the seconds played.
    static void LogLevelAchieved(ClientFlags flags, string_view levelId, float seconds, const Data& data = {}) {
        LogLevel(flags, levelId, EventLevelAchieved, seconds, data);
    }
    static void LogLevelFailed(ClientFlags flags, string_view levelId, const Data& data = {}) {
        LogLevel(flags, levelId, EventLevelFailed, {}, data);
    }
    static void LogLevelInterupted(ClientFlags flags, string_view levelId, const Data& data = {}) {
        LogLevel(flags, levelId, EventLevelInterupted, {}, data);
    }
    // Each start should be followed by one of the three ends with the same id. A second start or a
    // different id is logged as an error but doesn't stop anything.
    static void OnLevelStarted(string_view levelId, const Data& data = {}, ClientFlags flags = ClientFlags::All);
    static void OnLevelPassed(string_view levelId, const Data& data = {}, ClientFlags flags = ClientFlags::All);
    static void OnLevelFailed(string_view levelId, const Data& data = {}, ClientFlags flags = ClientFlags::All);
    static void OnLevelInterupted(string_view levelId, const Data& data = {}, ClientFlags flags = ClientFlags::All);
    // Does the same with the level's AnalyticsID and adds a progress report, as the versions for a
    // passed and a failed level do; the interrupted one sends its event alone.
    static void OnLevelStarted(const ILevel& level, const Data& data = {}, ClientFlags flags = ClientFlags::All);
    static void OnLevelPassed(const ILevel& level, const Data& data = {}, ClientFlags flags = ClientFlags::All);
    static void OnLevelFailed(const ILevel& level, const Data& data = {}, ClientFlags flags = ClientFlags::All);
    static void OnLevelInterupted(const ILevel& level, const Data& data = {}, ClientFlags flags = ClientFlags::All);
    static void LogProgress(ProgressStatus status, const IProgress& progress, optional<int> score = {});

    // ---- money ----
    static void LogEarnCurrency(string_view currency, int amount, string_view type, string_view id,
                                ClientFlags flags = ClientFlags::All);
    static void LogSpendCurrency(string_view currency, int amount, string_view type, string_view id,
                                 ClientFlags flags = ClientFlags::All);
    static void LogPurchased(ClientFlags flags, string_view name, const Platform::Product& product,
                             const Data& extras = {});
    static void LogPurchasedCostCenter(const Platform::Product& product);
    static void LogInitiatedCheckout(string_view contentId, float price, ClientFlags flags = ClientFlags::All);
    static void LogPurchaseCanceled(string_view contentId, float price, ClientFlags flags = ClientFlags::All);
    // Empty: a subscription reported here reaches no client.
    static void OnBuySubscription(const Platform::Product&) {}

    // ---- other messages ----
    static void LogCompletedRegistration(string_view method), LogCompletedTutorial(string_view step);
    static void LogUnlockAchievement(string_view id, string_view description, int stars);
    // Like the next one, accepts its argument and passes it to nobody.
    static void SetUserId(string_view) {}
    static void SetUserProperties(const Data&) {}

private:
    using Registry = std::vector<std::pair<ClientFlags, std::unique_ptr<AbstractAnalytics>>>;
    static const Registry& Clients(); // in the order in which they hear of everything
    // The tag is the name of the calling method, for the error line.
    static void StopTracking(string_view tag, string_view levelId);
    // Empty means that no level is running; Update and OnLevelStarted rely on that.
    static inline string trackingLevel;
    // Seconds in the current level. Set to 0 at a start, not at an end.
    static inline float levelPlayedTime = 0;
};
} // namespace Tovan::Analytics

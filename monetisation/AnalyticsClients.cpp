/*
 * Carries the game's events, purchases and currency moves to three analytics backends, all reached
 * through Services::now, which therefore has to be set before a client starts or sends. Each
 * client's Initialize starts its backend and then hands the client itself to onComplete. The base
 * class turns currency moves into ordinary LogEvent calls; GAAnalytics replaces these with
 * resource calls of its backend. What is sent differs by client: one rewrites event names, one
 * drops the extra data, one turns the value into text.
 */
#include "monetisation/AnalyticsClients.h"

#include <algorithm>

#include "app/NativeBridge.h"
#include "app/Settings.h"
#include "engine/types/Letters.h"
#include "foundation/Logger.h"
#include "monetisation/Analytics.h"
#include "platform/Purchasing.h"
#include "platform/Services.h"

using Platform::Parameters, Platform::Services;

namespace Tovan::Analytics {
// Empty data gives an empty text, so the log line then ends after the event's name.
static string ToLogText(const Data& data) {
    return data.empty() ? string() : Helper::Utils::ToJsonString(data);
}
// The amount is repeated here as text, beside the number that the event carries as its value.
static Data MoneyData(int amount, string_view type, string_view id) {
    return {{"source", string(type)}, {"id", string(id)}, {"amount", Engine::ToText(amount)}};
}
// With the currency Gem and the amount 50 this logs "Earn Gem" with the value 50. LogEvent is
// virtual, so the client at hand decides how that goes out.
void AbstractAnalytics::LogEarnCurrency(string_view currency, int amount, string_view type, string_view id) {
    LogEvent(Engine::Format(EventNames::EventEarnCurrency, currency), float(amount), MoneyData(amount, type, id));
}
void AbstractAnalytics::LogSpendCurrency(string_view currency, int amount, string_view type, string_view id) {
    LogEvent(Engine::Format(EventNames::EventSpendCurrency, currency), float(amount), MoneyData(amount, type, id));
}

// ---- the general service ----
void FirebaseAnalytics::Initialize(Started onComplete) {
    // The callback keeps a bare this, so the client must still exist when the service answers.
    Services::now->generalAnalytics->Start([this, onComplete = std::move(onComplete)](bool ready) {
        // Stored before onComplete runs, so that the receiver can already ask Ready() there.
        _ready = ready;
        if (ready)
            Logger::Log<FirebaseAnalytics>("Dependencies are there");
        else
            Logger::Error<FirebaseAnalytics>("Could not resolve all Firebase dependencies: {0}", "unavailable");
        // Comes after a failure too, so being called does not mean that the service works.
        onComplete(*this);
    });
}
// "Level Started" becomes "level_started". Nothing but the case and the spaces is changed; other
// characters pass as they are.
string FirebaseAnalytics::Firebasify(string_view name) {
    string plain = Engine::ToLower(name);
    std::ranges::replace(plain, ' ', '_');
    return plain;
}
void FirebaseAnalytics::LogEvent(string_view name, optional<float> value, const Data& data) {
    Logger::Log<FirebaseAnalytics>("LogEvent: {0}, {1}", name, ToLogText(data));
    Parameters parameters;
    // The value stays a number while the data goes as text. Without a value there is no such
    // parameter at all, rather than a 0.
    if (value) parameters.emplace_back("value", double(*value));
    for (auto& [key, text] : data) parameters.emplace_back(key, text);
    // The name is rewritten only on this path. Callers that go straight to LogParameters must
    // bring one that is ready to send.
    LogParameters(Firebasify(name), parameters);
}
void FirebaseAnalytics::LogParameters(string_view name, const Parameters& parameters) {
    Services::now->generalAnalytics->Send(name, parameters);
}
void FirebaseAnalytics::LogEventCostCenter(string_view name, const Parameters& parameters) {
    Data shown;
    // Each parameter must hold a string here: std::get throws on a number, and then the event is
    // not sent.
    for (auto& [key, value] : parameters) shown.emplace_back(key, std::get<string>(value));
    Logger::Log<FirebaseAnalytics>("LogEvent: {0}, {1}", name, ToLogText(shown));
    LogParameters(name, parameters);
}
void FirebaseAnalytics::LogForLevels(string_view name, const Parameters& parameters) {
    // Without a Levels function the list is empty, and the event is not sent even once. With two
    // modes it is sent twice.
    for (auto& [mode, level] : Analytics::Levels ? Analytics::Levels() : std::vector<Analytics::Level>()) {
        Parameters all{{"level", Engine::ToText(level)}, {"level_mode", mode}};
        all.insert(all.end(), parameters.begin(), parameters.end());
        LogParameters(name, all);
    }
}
void FirebaseAnalytics::LogAdRevenue(string_view platform, string_view source, string_view adUnit, string_view format,
                                     string_view currency, double revenue) {
    Logger::Log<FirebaseAnalytics>("LogAdRevenue({0}, {1}, {2}, {3}, {4}, {5}", platform, source, adUnit, format,
                                   currency, revenue);
    // The name goes out as written, past Firebasify. Revenue stays a number, and the rest is
    // copied into strings that the parameters own.
    LogParameters("ad_impression", {{"ad_platform", string(platform)},
                                    {"ad_source", string(source)},
                                    {"ad_unit_name", string(adUnit)},
                                    {"ad_format", string(format)},
                                    {"currency", string(currency)},
                                    {"value", revenue}});
}
// Goes out once for each entry that Levels gives, each time with the full price, so adding up the
// events counts one purchase several times.
void FirebaseAnalytics::LogPurchasedCostCenter(const Platform::Product& product) {
    LogForLevels("iap_sdk", {{"value", product.price}, {"currency", product.currency}});
}

// ---- the one for games ----
void GAAnalytics::Initialize(Started onComplete) {
    const string version = Settings::VersionName();
    // A list of one, passed by address and count, which is why the version needs a variable that
    // lives through the call.
    Services::now->gameAnalytics->Start({&version, 1});
    onComplete(*this);
}
// An event without a value is sent as 1. The data is not passed on.
void GAAnalytics::LogEvent(string_view name, optional<float> value, const Data&) {
    Services::now->gameAnalytics->Design(name, value.value_or(1));
}
void GAAnalytics::LogProgress(ProgressStatus status, const IProgress& progress, optional<int> score) {
    const optional<string> levels[] = {progress.Progress01(), progress.Progress02(), progress.Progress03()};
    std::vector<string> names; // down to the deepest that is set
    // Looks from the deepest level upwards and stops at the first that is set; gaps above it
    // become empty names. With only the first and third set, three names go out, the middle one
    // empty. With only the first set, one goes out.
    for (std::size_t depth = 3; depth > 0 && names.empty(); --depth)
        if (levels[depth - 1])
            for (std::size_t i = 0; i < depth; ++i) names.push_back(levels[i].value_or(""));
    if (!names.empty()) Services::now->gameAnalytics->Progress(int(status), names, score);
}
void GAAnalytics::LogEarnCurrency(string_view currency, int amount, string_view type, string_view id) {
    Services::now->gameAnalytics->Resource(true, currency, float(amount), type, id);
}
// The flag alone tells spending from earning; the amount is not negated.
void GAAnalytics::LogSpendCurrency(string_view currency, int amount, string_view type, string_view id) {
    Services::now->gameAnalytics->Resource(false, currency, float(amount), type, id);
}

// ---- the one that knows where players come from ----
struct AppsflyerListener {
    // Static, so that it can be handed over as a plain function. A kind outside 0 to 3 is logged
    // under the nearest name: 7 counts as 3.
    static void Report(int kind, const string& text) {
        static constexpr string_view names[] = {"onConversionDataSuccess", "onConversionDataFail",
                                                "onAppOpenAttribution", "onAppOpenAttributionFailure"};
        Logger::Log<AppsflyerListener>("{0}: {1}", names[std::clamp(kind, 0, 3)], text);
    }
};
void AppsflyerAnalytics::Initialize(Started onComplete) {
    const Services& services = *Services::now;
    services.attribution->Start(services.Setting("attribution key"), Global::AppID(), &AppsflyerListener::Report);
    // Set as soon as Start returns, without waiting for a call to Report.
    _ready = true;
    onComplete(*this);
}
static void SendTexts(string_view name, const Data& data) {
    Services::now->attribution->Send(name, Parameters(data.begin(), data.end()));
}
void AppsflyerAnalytics::LogEvent(string_view name, optional<float> value, const Data& data) {
    Logger::Log<AppsflyerAnalytics>("LogEvent: {0}, {1}", name, ToLogText(data));
    if (!value) return SendTexts(name, data);
    Data all = data;
    // A value passed on its own replaces an entry of that name: data with "value" 3 and a value of
    // 5 sends only the 5.
    std::erase_if(all, [](auto& entry) { return entry.first == "value"; });
    all.emplace_back("value", Engine::ToText(*value));
    SendTexts(name, all);
}
// The name passed in is not used; the event is sent as af_purchase.
void AppsflyerAnalytics::LogPurchased(string_view, const Platform::Product& product, const Data& extras) {
    Data data{{"af_currency", product.currency},
              {"af_revenue", Engine::ToText(product.price)},
              {"af_quantity", "1"},
              {"SKU", product.storeId},
              {"PRODUCT_ID", product.storeId},
              {"TRANSACTION_ID", product.transactionId}};
    // Extras are appended without looking for keys that are already there.
    data.insert(data.end(), extras.begin(), extras.end());
    Logger::Log<AppsflyerAnalytics>("LogPurchased: {0}, {1}", "af_purchase", ToLogText(data));
    SendTexts("af_purchase", data);
}
} // namespace Tovan::Analytics

#include "platform/local/Analytics.h"

#include <charconv>

#include "engine/objects/Time.h"
#include "platform/Delays.h"
#include "platform/Services.h"

namespace Platform {
namespace {
struct ValueWriter {
    string operator()(std::monostate) const { return {}; }
    string operator()(bool flag) const { return flag ? "true" : "false"; }
    string operator()(const string& text) const { return text; }
    template <class Number> string operator()(Number number) const {
        char digits[32];
        return {digits, std::to_chars(digits, digits + sizeof digits, number).ptr};
    }
};
constexpr std::size_t longestRecord = 10'000;
void Record(vector<Recorded>& sent, string_view event, Parameters parameters = {}) {
    if (sent.size() == longestRecord) sent.erase(sent.begin(), sent.begin() + longestRecord / 2);
    sent.push_back({string(event), std::move(parameters)});
}
} // namespace

string ToText(const Value& value) {
    return std::visit(ValueWriter(), value);
}

void LocalGeneralAnalytics::Start(function<void(bool ready)> done) {
    Services::now->delays->After(0.3, [done = std::move(done), ready = !startFails] { done(ready); });
}
void LocalGeneralAnalytics::Send(string_view event, const Parameters& parameters) {
    Record(sent, event, parameters);
}
void LocalGameAnalytics::Start(span<const string> builds) {
    for (const string& build : builds) Record(sent, "start", {{"build", build}});
}
void LocalGameAnalytics::Design(string_view event, float value) {
    Record(sent, event, {{"value", double(value)}});
}
void LocalGameAnalytics::Progress(int status, span<const string> names, std::optional<int> score) {
    Parameters parameters{{"status", status}};
    for (const string& name : names) parameters.emplace_back("name", name);
    if (score) parameters.emplace_back("score", *score);
    Record(sent, "progress", std::move(parameters));
}
void LocalGameAnalytics::Resource(bool source, string_view currency, float amount, string_view type, string_view id) {
    Record(sent, source ? "source" : "sink",
           {{"currency", string(currency)}, {"amount", double(amount)}, {"type", string(type)}, {"id", string(id)}});
}
void LocalAttribution::Start(string_view, string_view, function<void(int kind, string text)> report) {
    constexpr int conversionData = 0;
    Services::now->delays->After(0.3, [report = std::move(report)] {
        if (report) report(conversionData, R"({"af_status":"Organic"})");
    });
}
void LocalAttribution::Send(string_view event, const Parameters& texts) {
    Record(sent, event, texts);
}

void LocalRemoteValues::SetDefaults(const Parameters& values) {
    for (auto& [key, value] : values) defaults[key] = value;
}
Pending<void> LocalRemoteValues::Fetch() {
    auto answer = std::make_shared<std::promise<void>>();
    if (fetchHangs)
        hanging.push_back(answer); // kept: a promise that dies is an answer
    else
        Services::now->delays->OnMain(0.3, [this, answer] {
            if (fetchFails)
                return answer->set_exception(std::make_exception_ptr(std::runtime_error("no remote values today")));
            fetched = remote;
            fetchedAt = Engine::Time::UtcTicks();
            answer->set_value();
        });
    return answer->get_future();
}
Pending<void> LocalRemoteValues::Activate() {
    active = fetched;
    auto answer = std::make_shared<std::promise<void>>();
    Services::now->delays->OnMain(0, [answer] { answer->set_value(); });
    return answer->get_future();
}
const Value* LocalRemoteValues::Find(string_view key) const {
    for (const Values* values : {&active, &defaults})
        if (auto found = values->find(key); found != values->end()) return &found->second;
    return nullptr;
}
string LocalRemoteValues::GetText(string_view key) {
    const Value* value = Find(key);
    return value ? ToText(*value) : string();
}
int64_t LocalRemoteValues::GetInteger(string_view key) {
    string text = GetText(key);
    int64_t number = text == "true"; // remote sides write switches and numbers alike
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}
bool LocalRemoteValues::GetFlag(string_view key) {
    return GetInteger(key) != 0;
}
} // namespace Platform

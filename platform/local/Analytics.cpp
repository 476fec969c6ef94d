#include "platform/local/Analytics.h"

#include <charconv>
#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/objects/Time.h"
#include "engine/types/Format.h"
#include "platform/Delays.h"
#include "platform/Services.h"

namespace Platform {
namespace {
constexpr string_view general = "general", game = "game", attribution = "attribution";
}

void LocalGeneralAnalytics::Start(function<void(bool ready)> done) {
    Services::now->delays->After(0.3, [done = std::move(done), ready = !startFails] { done(ready); });
}
void LocalGeneralAnalytics::Send(string_view event, const Parameters& parameters) {
    events->Add(general, event, parameters);
}
void LocalGameAnalytics::Start(span<const string> builds) {
    for (const string& build : builds) events->Add(game, "start", {{"build", build}});
}
void LocalGameAnalytics::Design(string_view event, float value) {
    events->Add(game, event, {{"value", double(value)}});
}
void LocalGameAnalytics::Progress(int status, span<const string> names, std::optional<int> score) {
    Parameters parameters{{"status", status}};
    for (const string& name : names) parameters.emplace_back("name", name);
    if (score) parameters.emplace_back("score", *score);
    events->Add(game, "progress", std::move(parameters));
}
void LocalGameAnalytics::Resource(bool source, string_view currency, float amount, string_view type, string_view id) {
    events->Add(
        game, source ? "source" : "sink",
        {{"currency", string(currency)}, {"amount", double(amount)}, {"type", string(type)}, {"id", string(id)}});
}
void LocalAttribution::Start(string_view, string_view, function<void(int kind, string text)> report) {
    constexpr int conversionData = 0;
    Services::now->delays->After(0.3, [report = std::move(report)] {
        if (report) report(conversionData, R"({"af_status":"Organic"})");
    });
}
void LocalAttribution::Send(string_view event, const Parameters& texts) {
    events->Add(attribution, event, texts);
}

static Value ToValue(const Engine::Node& node) {
    if (node.Is(Engine::Node::Flag)) return node.number != 0;
    if (!node.Is(Engine::Node::Number)) return node.text;
    return node.number == std::trunc(node.number) ? Value(int64_t(node.number)) : Value(node.number);
}
static bool IsFairSeason() { // on the player's calendar
    string today = Engine::FormatDate(Engine::Time::LocalTicks(), "MMdd");
    return today >= "1210" || today <= "0102";
}
// What the studio has set, and above it what this installation wants: lines "remote NAME = VALUE" of its settings.
LocalRemoteValues::Values LocalRemoteValues::Read() const {
    Values values = remote;
    for (auto& [name, value] : Services::now->options.settings)
        if (constexpr string_view mark = "remote "; name.starts_with(mark))
            values.emplace(name.substr(mark.size()), value);
    for (const Engine::Node& node : Engine::Assets::ReadTree("RemoteValues").items)
        values.emplace(node.key, ToValue(node));
    if (!Services::now->options.scripted) values.emplace("xmas_event_enabled", IsFairSeason());
    return values;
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
            fetched = Read();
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

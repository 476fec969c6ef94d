#pragma once
#include <map>

#include "platform/Analytics.h"
#include "platform/RemoteValues.h"
#include "platform/local/EventFile.h"

namespace Platform {
// They record what they are told.
struct LocalGeneralAnalytics : IGeneralAnalytics {
    explicit LocalGeneralAnalytics(std::shared_ptr<EventFile> events) : events(std::move(events)) {}
    bool startFails = false;
    std::shared_ptr<EventFile> events;
    void Start(function<void(bool ready)> done) override;
    void Send(string_view event, const Parameters& parameters) override;
};
struct LocalGameAnalytics : IGameAnalytics {
    explicit LocalGameAnalytics(std::shared_ptr<EventFile> events) : events(std::move(events)) {}
    std::shared_ptr<EventFile> events;
    void Start(span<const string> builds) override;
    void Design(string_view event, float value) override;
    void Progress(int status, span<const string> names, std::optional<int> score) override;
    void Resource(bool source, string_view currency, float amount, string_view type, string_view id) override;
};
struct LocalAttribution : IAttribution {
    explicit LocalAttribution(std::shared_ptr<EventFile> events) : events(std::move(events)) {}
    std::shared_ptr<EventFile> events;
    void Start(string_view key, string_view app, function<void(int kind, string text)> report) override;
    void Send(string_view event, const Parameters& texts) override;
};

class LocalRemoteValues : public IRemoteValues {
public:
    using Values = std::map<string, Value, std::less<>>;
    Values remote; // what a fetch finds before all else
    bool fetchFails = false, fetchHangs = false;

    void SetDefaults(const Parameters& values) override;
    Pending<void> Fetch() override;
    Pending<void> Activate() override;
    int64_t LastFetchTicks() override { return fetchedAt; }
    bool Has(string_view key) override { return Find(key); }
    int64_t GetInteger(string_view key) override;
    bool GetFlag(string_view key) override;
    string GetText(string_view key) override;

private:
    Values Read() const;
    const Value* Find(string_view key) const;
    Values defaults, fetched, active;
    int64_t fetchedAt = 0;
    vector<std::shared_ptr<std::promise<void>>> hanging;
};
} // namespace Platform

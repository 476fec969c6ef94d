#pragma once
#include "platform/Platform.h"

namespace Platform {
// Three services, all fire and forget. Their reports come from any thread, or never.
struct IGeneralAnalytics {
    virtual ~IGeneralAnalytics() = default;
    virtual void Start(function<void(bool ready)> done) = 0;
    virtual void Send(string_view event, const Parameters& parameters = {}) = 0;
};
struct IGameAnalytics {
    virtual ~IGameAnalytics() = default;
    virtual void Start(span<const string> builds) = 0;
    virtual void Design(string_view event, float value) = 0;
    virtual void Progress(int status, span<const string> names, std::optional<int> score) = 0;
    virtual void Resource(bool source, string_view currency, float amount, string_view type, string_view id) = 0;
};
struct IAttribution {
    virtual ~IAttribution() = default;
    virtual void Start(string_view key, string_view app, function<void(int kind, string text)> report) = 0;
    virtual void Send(string_view event, const Parameters& texts) = 0;
};
} // namespace Platform

#pragma once
#include "platform/Platform.h"

namespace Platform {
// Values that are changed from afar. A key with neither a remote value nor a default is not there.
struct IRemoteValues {
    virtual ~IRemoteValues() = default;
    virtual void SetDefaults(const Parameters& values) = 0;
    virtual Pending<void> Fetch() = 0; // never from a cache; it may hang
    virtual Pending<void> Activate() = 0;
    virtual int64_t LastFetchTicks() = 0;
    virtual bool Has(string_view key) = 0;
    virtual int64_t GetInteger(string_view key) = 0;
    virtual bool GetFlag(string_view key) = 0;
    virtual string GetText(string_view key) = 0;
};
} // namespace Platform

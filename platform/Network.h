#pragma once
#include "platform/Platform.h"

namespace Platform {
struct Reply {
    int status = 0;
    Bytes body;
};
struct IHttp {
    virtual ~IHttp() = default;
    virtual Pending<Reply> Get(string_view address, double secondsLimit) = 0; // whatever the status
};

struct ITimeSource {
    virtual ~ITimeSource() = default;
    virtual string Name() = 0;
    virtual Pending<int64_t> Ask() = 0; // 100 ns ticks since 0001-01-01 UTC
};

struct Mail {
    string subject, from, fromName, html;
    vector<string> to;
    vector<std::pair<string, Bytes>> files; // name and content
};
struct IMail {
    virtual ~IMail() = default;
    virtual Pending<void> Send(Mail mail) = 0; // no second try
};
} // namespace Platform

#pragma once
#include "platform/Delays.h"
#include "platform/Network.h"

namespace Platform {
class CurlHttp : public IHttp {
public:
    Pending<Reply> Get(string_view address, double secondsLimit) override;

private:
    Workers workers;
};
// One web address that answers {"t": "1766470000.5"}: Unix seconds as a text.
class WebTimeSource : public ITimeSource {
public:
    explicit WebTimeSource(string address) : address(std::move(address)) {}
    string Name() override { return address; }
    Pending<int64_t> Ask() override;
    static int64_t Read(string_view body);

private:
    const string address;
    Workers workers;
};
class SntpTimeSource : public ITimeSource {
public:
    explicit SntpTimeSource(string host) : host(std::move(host)) {} // "name" or "name:port"
    string Name() override { return host; }
    Pending<int64_t> Ask() override;
    static int64_t Read(span<const std::byte> answer, int64_t deviceTime); // which tells the era

private:
    const string host;
    Workers workers;
};
// For scripted runs: the run's own clock, a few frames later.
class ClockTimeSource : public ITimeSource {
public:
    string Name() override { return "clock"; }
    Pending<int64_t> Ask() override;
};

struct MailAccount {
    string host, user, password, certificates; // "name" or "name:port"; certificates: a file instead of the system's
};
class CurlMail : public IMail {
public:
    explicit CurlMail(MailAccount account) : account(std::move(account)) {}
    Pending<void> Send(Mail mail) override;

private:
    const MailAccount account;
    Workers workers;
};
// For scripted runs: keeps what would have been sent.
struct RecordedMail : IMail {
    vector<Mail> sent;
    bool fails = false;
    Pending<void> Send(Mail mail) override;
};
} // namespace Platform

#pragma once
#include "platform/Network.h"

namespace Tovan {
using std::string, std::string_view;

// What a player writes to support, with facts about the device and the game.
struct EmailContent {
    EmailContent(string_view email, string_view message);
    string caseId; // 12 hex digits
    string email, message;
    string ToHtml() const; // what was typed is escaped: it is read in somebody's mail program
};

struct SmtpHelper {
    static constexpr const char *Subject = "Tarrowmill Feedback", *FromName = "Tarrowmill Support";
    // Calls back on the main thread, once: whether the mail was delivered.
    static void Send(const EmailContent& content, std::function<void(bool sent)> callback);
};
string EscapeHtml(string_view text);
Platform::Bytes Gzip(std::span<const std::byte> content);
} // namespace Tovan

#include "platform/local/EventFile.h"

#include <charconv>
#include <fstream>

#include "engine/objects/Log.h"
#include "engine/objects/Time.h"
#include "engine/types/Format.h"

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
void Append(string& line, string_view text) { // whatever it holds, it stays one cell of one line
    for (char c : text) line += c == '\t' || c == '\n' || c == '\r' ? ' ' : c;
}
} // namespace

string ToText(const Value& value) {
    return std::visit(ValueWriter(), value);
}

EventFile::~EventFile() {
    if (!writer.joinable()) return;
    {
        std::lock_guard guard(lock);
        isStopping = true;
        changed.notify_one();
    }
    writer.join();
}
void EventFile::Add(string_view service, string_view event, Parameters parameters) {
    std::lock_guard guard(lock);
    if (waiting.empty()) changed.notify_one();
    waiting.push_back({Engine::Time::UtcTicks(), service, string(event), std::move(parameters)});
    if (!writer.joinable()) writer = std::thread(&EventFile::Serve, this);
}
void EventFile::Flush() {
    std::unique_lock guard(lock);
    isHurried = true;
    changed.notify_one();
    written.wait(guard, [this] { return waiting.empty() && !isWriting; });
    isHurried = false;
}
void EventFile::Serve() {
    constexpr auto gathering = std::chrono::milliseconds(200); // events come in bursts
    std::unique_lock guard(lock);
    while (true) {
        changed.wait(guard, [this] { return !waiting.empty() || isStopping; });
        changed.wait_for(guard, gathering, [this] { return isHurried || isStopping; });
        if (waiting.empty()) return;
        auto entries = std::exchange(waiting, {});
        isWriting = true;
        guard.unlock();
        Write(entries);
        guard.lock();
        isWriting = false;
        written.notify_all();
    }
}
string EventFile::Line(const Entry& entry) {
    string line = Engine::FormatDate(entry.ticks, "yyyy-MM-dd HH:mm:ss") + '\t';
    line.append(entry.service) += '\t';
    Append(line, entry.event);
    for (auto& [key, value] : entry.parameters) {
        Append(line += '\t', key);
        Append(line += '=', ToText(value));
    }
    return line + '\n';
}
void EventFile::Write(const vector<Entry>& entries) {
    constexpr std::uintmax_t longest = 1 << 20;
    std::error_code missing;
    bool isLong = std::filesystem::file_size(file, missing) >= longest && !missing;
    std::ofstream out(file, isLong ? std::ios::trunc : std::ios::app);
    for (const Entry& entry : entries) out << Line(entry);
    bool fails = !out.flush();
    if (fails && !hasFailed) Engine::Log(Engine::LogLevel::Error, "events are not recorded in " + file.string());
    hasFailed = fails;
}
} // namespace Platform

#include "foundation/Logger.h"

#include <pthread.h>

#include <sstream>
#include <thread>

#include "engine/types/Letters.h"

namespace Tovan {
string Logger::Dotted(string_view cppName) {
    string name(cppName);
    for (auto at = name.find("::"); at != name.npos; at = name.find("::", at)) name.replace(at, 2, ".");
    return name;
}
// What stands in a log line must never hide the failure that it reports.
static string FormatAnyway(string_view format, std::span<const Engine::Value> arguments) {
    try {
        return Engine::Format(format, arguments);
    } catch (const std::exception&) {
        return string(format);
    }
}
void Logger::Write(LogLevel level, const Object* context, string_view tag, string_view format, Values arguments) {
    Engine::Log(level, "[" + string(tag) + "] " + FormatAnyway(format, arguments), context);
}
void Logger::WriteThread(string_view format, Values arguments) {
    char name[16] = "";
    pthread_getname_np(pthread_self(), name, sizeof name);
    std::ostringstream id;
    id << std::this_thread::get_id();
    Engine::Log(LogLevel::Info,
                Engine::Format("[Thread {0} ({1})] {2}", id.str(), name, FormatAnyway(format, arguments)));
}
void Logger::_LongLog(string_view tag, string_view message) {
    do {
        string_view piece = Engine::FirstLetters(message, 1000);
        Engine::Log(LogLevel::Info, "[" + string(tag) + "] " + string(piece));
        message.remove_prefix(piece.size());
    } while (!message.empty());
}
} // namespace Tovan

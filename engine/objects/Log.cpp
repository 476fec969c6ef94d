#include "engine/objects/Log.h"

#include <cstdio>
#include <mutex>

namespace Engine {
namespace {
std::mutex logLock;
ILogSink* logSink = nullptr;
} // namespace

void UseLog(ILogSink* sink) {
    std::lock_guard guard(logLock);
    logSink = sink;
}
void Log(LogLevel level, string_view text, const Object* context) {
    std::lock_guard guard(logLock);
    if (logSink) return logSink->Write(level, text, context);
    std::FILE* stream = level == LogLevel::Info ? stdout : stderr;
    std::fprintf(stream, "%.*s\n", int(text.size()), text.data());
}
} // namespace Engine

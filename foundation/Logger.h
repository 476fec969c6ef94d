#pragma once
#include "engine/types/Format.h"

namespace Tovan {
using Engine::Object;
using std::string, std::string_view;

// Lines in the engine's log that begin with who wrote them: "[Tovan.Kz.Shop] Bought 3". From any thread. It never
// throws: a format that doesn't fit its arguments is written as it is.
//     Logger::Log<Shop>("Bought {0}", count);
//     Logger::Error("Shop", "No product {0}", id);
//     Logger::Error<Shop>(this, "No product {0}", id);     with the object that it is about
class Logger {
    using LogLevel = Engine::LogLevel;
    using Value = Engine::Value;

public:
    template <int = 0, class... A> static void Log(string_view tag, string_view format, const A&... arguments) {
        Write(LogLevel::Info, nullptr, tag, format, {Value(arguments)...});
    }
    template <int = 0, class... A>
    static void Log(const Object* context, string_view tag, string_view format, const A&... arguments) {
        Write(LogLevel::Info, context, tag, format, {Value(arguments)...});
    }
    template <class T, class... A> static void Log(string_view format, const A&... arguments) {
        Write(LogLevel::Info, nullptr, NameOf<T>(), format, {Value(arguments)...});
    }
    template <class T, class... A> static void Log(const Object* context, string_view format, const A&... arguments) {
        Write(LogLevel::Info, context, NameOf<T>(), format, {Value(arguments)...});
    }

    template <int = 0, class... A> static void Error(string_view tag, string_view format, const A&... arguments) {
        Write(LogLevel::Error, nullptr, tag, format, {Value(arguments)...});
    }
    template <int = 0, class... A>
    static void Error(const Object* context, string_view tag, string_view format, const A&... arguments) {
        Write(LogLevel::Error, context, tag, format, {Value(arguments)...});
    }
    template <class T, class... A> static void Error(string_view format, const A&... arguments) {
        Write(LogLevel::Error, nullptr, NameOf<T>(), format, {Value(arguments)...});
    }
    template <class T, class... A> static void Error(const Object* context, string_view format, const A&... arguments) {
        Write(LogLevel::Error, context, NameOf<T>(), format, {Value(arguments)...});
    }

    // Names the writing thread.
    template <class... A> static void ThreadLog(string_view format, const A&... arguments) {
        WriteThread(format, {Value(arguments)...});
    }
    static void _LongLog(string_view tag, string_view message); // in pieces of 1000 letters

    // For what is worth a line only while somebody looks into it.
    template <class T = void, class... A> static void _Log(const A&...) {}
    template <class T = void, class... A> static void _Error(const A&...) {}

private:
    using Values = std::initializer_list<Value>;
    template <class T> static const string& NameOf() {
        static const string name = Dotted(Engine::CppName<T>());
        return name;
    }
    static string Dotted(string_view cppName);
    static void Write(LogLevel level, const Object* context, string_view tag, string_view format, Values arguments);
    static void WriteThread(string_view format, Values arguments);
};

// Milestones of the start-up; silent.
struct TimerLogger {
    static constexpr const char* Tag = "Timer";
    template <class... A> static double Log(const A&...) { return 0; }
};
} // namespace Tovan

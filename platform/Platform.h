#pragma once
#include <chrono>
#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <functional>
#include <future>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

// What lies outside the game: the phone it runs on and the services of other companies. All behind small interfaces;
// Services.h names the one place where the game finds them.
namespace Platform {
using std::string, std::string_view, std::vector, std::function, std::span, std::int64_t;
using Path = std::filesystem::path;
using Bytes = vector<std::byte>;
using Value = std::variant<std::monostate, bool, int, int64_t, double, string>;
using Parameters = vector<std::pair<string, Value>>; // in this order

// An answer that comes later, looked at once a frame. It belongs to a promise, so letting go of it never waits. A
// failure is an exception, thrown by get().
template <class T> using Pending = std::future<T>;
template <class T> bool IsReady(const Pending<T>& answer) {
    return answer.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

inline span<const std::byte> AsBytes(string_view text) {
    return std::as_bytes(span(text));
}
inline string AsText(span<const std::byte> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}
} // namespace Platform

#include <chrono>
#include <cmath>
#include <ctime>

#include "engine/objects/World.h"

namespace Engine {
double SystemClock::Real() {
    timespec time;
    clock_gettime(CLOCK_BOOTTIME, &time); // unlike the steady clock it counts while the device sleeps
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}
std::int64_t SystemClock::UtcTicks() {
    auto now = std::chrono::system_clock::now().time_since_epoch();
    return ticksToUnixStart + std::chrono::duration_cast<std::chrono::nanoseconds>(now).count() / 100;
}
std::int64_t SystemClock::LocalTicks() {
    std::int64_t utc = UtcTicks();
    std::time_t seconds = (utc - ticksToUnixStart) / ticksPerSecond;
    std::tm local{};
    localtime_r(&seconds, &local);
    return utc + std::int64_t(local.tm_gmtoff) * ticksPerSecond;
}

float Time::Delta() {
    return World::now->delta;
}
float Time::UnscaledDelta() {
    return World::now->unscaledDelta;
}
float Time::Scale() {
    return World::now->scale;
}
double Time::Now() {
    return World::now->time;
}
double Time::Real() {
    return World::now->clock->Real() - World::now->clockStart;
}
long Time::Frame() {
    return World::now->frame;
}
std::int64_t Time::UtcTicks() {
    return World::now->clock->UtcTicks();
}
std::int64_t Time::LocalTicks() {
    return World::now->clock->LocalTicks();
}
void Time::SetScale(float scale) {
    World::now->scale = std::clamp(scale, 0.f, 50.f);
}
void Time::Use(IClock& clock) {
    World::now->clock = &clock;
    World::now->clockStart = clock.Real();
}
std::tm Time::Calendar(std::int64_t ticks) {
    std::int64_t seconds = ticks - ticksToUnixStart;
    std::time_t unix = (seconds - (seconds < 0 ? ticksPerSecond - 1 : 0)) / ticksPerSecond;
    std::tm fields{};
    gmtime_r(&unix, &fields);
    return fields;
}

static Random source(1);
std::uint32_t Random::Next() {
    std::uint64_t z = state += 0x9E3779B97F4A7C15;
    z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
    z = (z ^ z >> 27) * 0x94D049BB133111EB;
    return std::uint32_t(z >> 32);
}
float Random::Range(float low, float high) {
    double share = source.Next() / 4294967295.0;
    return float(low + (double(high) - low) * share);
}
int Random::Range(int low, int highExcluded) {
    std::uint64_t count = highExcluded > low ? std::uint64_t(std::int64_t(highExcluded) - low) : 1;
    return int(low + std::int64_t(count * source.Next() >> 32));
}
Vec2 Random::InsideUnitCircle() {
    float radius = std::sqrt(Value()), turn = Range(0.f, 6.2831853f);
    return {radius * std::cos(turn), radius * std::sin(turn)};
}
void Random::Seed(std::uint64_t seed) {
    source = Random(seed);
}
std::uint64_t Random::State() {
    return source.state;
}
} // namespace Engine

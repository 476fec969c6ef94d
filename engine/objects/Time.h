#pragma once
#include <cstdint>
#include <ctime>

#include "engine/types/Math.h"

namespace Engine {
// Ticks are 100 ns since 0001-01-01.
constexpr std::int64_t ticksPerSecond = 10'000'000, ticksToUnixStart = 621'355'968'000'000'000;

struct IClock {
    virtual ~IClock() = default;
    virtual double Real() = 0; // seconds, never back; goes on in the background and while the device sleeps
    virtual std::int64_t UtcTicks() = 0;
    virtual std::int64_t LocalTicks() = 0; // wall clock, with the rules of the local zone
};
struct SystemClock : IClock {
    double Real() override;
    std::int64_t UtcTicks() override;
    std::int64_t LocalTicks() override;
};
// One frame further at each frame: an hour of play in seconds, the same every time.
struct SteppedClock : IClock {
    std::int64_t start = 638'400'000'000'000'000;
    long frames = 0;
    double away = 0; // seconds that passed while the game was in the background
    double Real() override { return double(frames) / 60 + away; }
    std::int64_t UtcTicks() override {
        return start + frames * ticksPerSecond / 60 + std::int64_t(away * ticksPerSecond);
    }
    std::int64_t LocalTicks() override { return UtcTicks(); }
};
struct Time {
    static float Delta(), UnscaledDelta(), Scale();
    static double Now();  // scaled game time since the start
    static double Real(); // real time since the start
    static long Frame();
    static std::int64_t UtcTicks(), LocalTicks();
    static std::tm Calendar(std::int64_t ticks);
    static void SetScale(float scale); // 0 to 50
    static void Use(IClock& clock);
};

// One source that can be seeded. SplitMix64: the same numbers everywhere, as the standard distributions are not.
class Random {
public:
    explicit Random(std::uint64_t seed) : state(seed) {}
    std::uint32_t Next();
    static float Value() { return Range(0.f, 1.f); }
    static float Range(float low, float high);   // both ends included, also over the whole span
    static int Range(int low, int highExcluded); // the lower end when empty
    static Vec2 InsideUnitCircle();
    static void Seed(std::uint64_t seed);
    static std::uint64_t State();

private:
    std::uint64_t state;
};
} // namespace Engine

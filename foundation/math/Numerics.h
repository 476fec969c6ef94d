#pragma once
#include <algorithm>
#include <cmath>
#include <functional>
#include <limits>
#include <span>

#include "engine/types/OrderedMap.h"
#include "engine/types/TypeRecord.h"

namespace Tovan::Utilities::Numerics {
using Engine::Vec2;
using Coords = glm::ivec2;

// Cut toward zero and held within what fits; 0 for no number.
template <std::integral Whole> Whole ToWhole(double value) {
    constexpr auto least = std::numeric_limits<Whole>::min(), most = std::numeric_limits<Whole>::max();
    if (std::isnan(value)) return 0;
    return value <= double(least) ? least : value >= double(most) ? most : Whole(value);
}

// ---- between two ends ----
double Clamp(double value, double min, double max); // the maximum counts first
double Lerp(double a, double b, double t);
inline double LerpUnclamped(double a, double b, double t) {
    return (b - a) * t + a;
}
// Where x lies between a and b; without a way between them infinitely far on its side.
template <std::floating_point F> F InverseLerpUnclamped(F a, F b, F x) {
    return a != b ? (x - a) / (b - a) : (x - a) * INFINITY;
}
double InverseLerp(double a, double b, double x);
float StepSnap(float from, float to, float value, int steps); // to the nearest of so many even steps, ends included

int Repeat(int value, int count);            // round and round: 0 to count - 1
float PingPong(float value, int max);        // up to max and back to 0
double Repeat(double d, double a, double b); // from a up to b and again; a negative whole way gives b
double PingPong(double d, double a, double b);

template <class N> N PositiveIntPow(N i, int p) { // 1 for no power and less
    N result = 1;
    for (; p > 0; --p) result *= i;
    return result;
}
// A hill: 0 at 0 and 1, its top at 0.5.
inline float GetNormalizedBellHeight(float topHeight, float x) {
    return topHeight - 4 * topHeight * (x - 0.5f) * (x - 0.5f);
}
struct Statistics {
    float mean, variance, stdDev; // of all values, not of a sample
};
Statistics CalculateBasicStatistics(std::span<const float> vals); // none: an exception

// ---- grids ----
// How many of a size between the two fit, as near to the wanted count as can be.
struct IdealCount {
    int count;
    float size;
    bool isDefault;
};
IdealCount CalculateIdealCount(float availableSpace, float minSize, float maxSize, int defaultCount);
// Columns and rows that hold so many, with a ratio between the two.
Coords CalculateIdealCount(int elementCount, float minCRRatio, float maxCRRatio);
inline Coords IndexToCoords(int i, int w) {
    return {i % w, i / w};
}
inline int CoordsToIndex(int x, int y, int w) {
    return x + y * w;
}
inline int CoordsToIndex(Coords v, int w) {
    return CoordsToIndex(v.x, v.y, w);
}
// Walk over an area of a larger grid, column by column. The action takes places in the whole and in the area: as
// indices (1D) or as x and y (2D).
struct GridArea {
    int x, y, width, height;
};
template <class Action> void Recoords2D2D(GridArea area, Action action) {
    for (int x = 0; x < area.width; ++x)
        for (int y = 0; y < area.height; ++y) action(area.x + x, area.y + y, x, y);
}
template <class Action> void Recoords2D1D(GridArea area, Action action) {
    Recoords2D2D(area, [&](int wholeX, int wholeY, int x, int y) { action(wholeX, wholeY, x + y * area.width); });
}
template <class Action> void Recoords1D2D(int width, GridArea area, Action action) {
    Recoords2D2D(area, [&](int wholeX, int wholeY, int x, int y) { action(wholeX + width * wholeY, x, y); });
}
template <class Action> void Recoords1D1D(int width, GridArea area, Action action) {
    Recoords1D2D(width, area, [&](int whole, int x, int y) { action(whole, x + y * area.width); });
}

// ---- shares ----
// One to each in turn, until all are given out or nobody takes more.
template <class T>
Engine::OrderedMap<T, int> OrderedDistribute(std::span<const T> ts, int count,
                                             std::function<int(const T&)> getMaxCount = {}) {
    Engine::OrderedMap<T, int> shares;
    for (const T& item : ts) shares[item] = 0;
    for (bool gave = true; gave && count > 0;) {
        gave = false;
        for (const T& item : ts) {
            int& share = shares[item];
            if (count == 0 || (getMaxCount && share >= getMaxCount(item))) continue;
            ++share;
            --count;
            gave = true;
        }
    }
    return shares;
}
// To the poorest first, until they are level with the next ones.
template <class T>
Engine::OrderedMap<T, float> EquityDistribute(float amount, const Engine::OrderedMap<T, float>& having) {
    Engine::OrderedMap<T, float> received;
    if (!(amount > 0)) return received;
    std::vector<std::pair<T, float>> byWealth(having.begin(), having.end());
    std::stable_sort(byWealth.begin(), byWealth.end(), [](auto& a, auto& b) { return a.second < b.second; });
    float level = 0; // what everyone of the group has received more than the one who joined last
    std::vector<float> shares(byWealth.size());
    for (std::size_t group = 1; group <= byWealth.size(); ++group) {
        float share = amount / float(group);
        if (group < byWealth.size()) share = std::min(share, byWealth[group].second - byWealth[group - 1].second);
        amount -= share * float(group);
        level += share;
        shares[group - 1] = level;
    }
    for (auto& [key, value] : having) received[key] = 0;
    for (std::size_t i = 0; i < byWealth.size(); ++i) received[byWealth[i].first] = level - (i ? shares[i - 1] : 0);
    return received;
}
} // namespace Tovan::Utilities::Numerics
namespace Tovan {
namespace Numerics = Utilities::Numerics;
}

namespace Tovan::Common {
// Two bounds, in any order. Describe them by giving "a" and "b".
template <class N> struct Range {
    N a{}, b{};
    N Min() const { return std::min(a, b); }
    N Max() const { return std::max(a, b); }
    bool operator==(const Range&) const = default;
};
struct RangeDouble : Range<double> {
    double Rnd() const, Avg() const;
    double Lerp(double t, bool unclamped = false) const;
    double InverseLerp(double x, bool unclamped = false) const;
    double Clamp(double x) const;
    std::string ToString(int decs = 2) const;
    static void Describe(Engine::TypeBuilder<RangeDouble>& type);
};
struct RangeFloat : Range<float> {
    float Rnd() const, Avg() const;
    float Lerp(float t, bool unclamped = false) const;
    float InverseLerp(float x, bool unclamped = false) const; // 0 where both bounds are one
    float Clamp(float x) const;
    std::string ToString(int decs = 2) const;
    static void Describe(Engine::TypeBuilder<RangeFloat>& type);
};
struct RangeInteger : Range<int> {
    int Rnd() const; // both bounds included
    int Lerp(float t) const;
    float InverseLerp(float x) const;
    float Clamp(float x) const;
    std::string ToString() const;
    static void Describe(Engine::TypeBuilder<RangeInteger>& type);
};
} // namespace Tovan::Common

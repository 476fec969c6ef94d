/*
 * Interpolates, wraps, snaps and clamps numbers, sums up samples and picks grid sizes; the range
 * types build on this to draw, interpolate and print values between two bounds. Interpolation goes
 * through a share, 0 at the first end and 1 at the second, and most functions clamp it unless told
 * otherwise. The bounds of a range may be in any order, so clamping goes through Min() and Max(),
 * while shares run from a to b and fall when b is smaller.
 */
#include "foundation/math/Numerics.h"

#include "engine/objects/Time.h"
#include "engine/types/Format.h"

namespace Tovan::Utilities::Numerics {
double Clamp(double value, double min, double max) {
    // No number fails both comparisons and is returned as it is.
    return value > max ? max : value < min ? min : value;
}
double Lerp(double a, double b, double t) {
    return LerpUnclamped(a, b, Clamp(t, 0, 1));
}
double InverseLerp(double a, double b, double x) {
    return Clamp(InverseLerpUnclamped(a, b, x), 0, 1);
}
float StepSnap(float from, float to, float value, int steps) {
    float share = from == to ? 0 : std::clamp((value - from) / (to - from), 0.f, 1.f);
    // So many steps have one gap less between them. From 0 to 10 in 5 steps, 6 has the share 0.6,
    // which is 2.4 gaps, rounds to 2 of 4 and gives 5.
    share = std::nearbyint(share * float(steps - 1)) / float(steps - 1);
    return from + (to - from) * std::clamp(share, 0.f, 1.f);
}

int Repeat(int value, int count) {
    if (count < 1) return 0;
    int rest = value % count;
    // The remainder takes the sign of the value, so negative ones are lifted: -1 with a count of 5
    // gives 4.
    return rest < 0 ? rest + count : rest;
}
float PingPong(float value, int max) {
    if (max < 1) return 0;
    float length = float(max), ways = std::ceil(value / length);
    // Odd ways lead up and even ones back. With max 5, 7 is on way 2 and gives 10 - 7 = 3. The
    // remainder of a negative odd number is -1, hence the comparison with 0 and not with 1.
    return std::fmod(ways, 2.f) != 0 ? value - (ways - 1) * length : ways * length - value;
}
static double PartOfWay(double t) {
    return std::abs(t - std::trunc(t));
}
double Repeat(double d, double a, double b) {
    if (a == b) return a;
    double t = (d - a) / (b - a), part = PartOfWay(t);
    // Below a the part is counted from the other end. Between 0 and 10, -3 has t = -0.3 and gives
    // 0.7 of the way, 7.
    return a + (b - a) * (t < 0 ? 1 - part : part);
}
double PingPong(double d, double a, double b) {
    if (a == b) return a;
    double t = (d - a) / (b - a), part = PartOfWay(t);
    // A whole negative t keeps the part 0; turned into 1 it would land on the wrong end.
    double way = (b - a) * (t < 0 && part != 0 ? 1 - part : part);
    // On every second way the value runs back from b. Between 0 and 10, 13 gives 10 - 3 = 7, and
    // -3 has the part 0.7 on way -1, which gives 10 - 7 = 3.
    return std::abs(std::fmod(std::floor(t), 2)) == 1 ? b - way : a + way;
}

Statistics CalculateBasicStatistics(std::span<const float> vals) {
    if (vals.empty()) throw std::invalid_argument("no values");
    double sum = 0, squares = 0, count = double(vals.size());
    for (float value : vals) sum += value;
    double mean = sum / count;
    // The mean must be known first, so the values are passed twice, with double sums to keep
    // rounding small. For 1 and 3 the mean is 2 and the variance 1.
    for (float value : vals) squares += (value - mean) * (value - mean);
    return {float(mean), float(squares / count), float(std::sqrt(squares / count))};
}

IdealCount CalculateIdealCount(float availableSpace, float minSize, float maxSize, int defaultCount) {
    auto fitting = [availableSpace](float size) { // fmax also turns no number into 1
        // The limits also keep the conversion to int within range, for instance when a size of 0
        // makes the quotient infinite.
        return int(std::fmin(std::fmax(std::floor(availableSpace / size), 1.f), 1e9f));
    };
    int fewest = fitting(maxSize), most = fitting(minSize);
    // With 100 of space, sizes from 20 to 40 and 10 wanted, fewest is 2 and most is 5, so the
    // count is 5 and each gets 20. If fewest is larger than most, fewest can win.
    int count = defaultCount < fewest ? fewest : std::min(defaultCount, most);
    return {count, availableSpace / float(count), count == defaultCount};
}
Coords CalculateIdealCount(int elementCount, float minCRRatio, float maxCRRatio) {
    if (maxCRRatio < minCRRatio || elementCount < 2 || minCRRatio <= 0.001f || maxCRRatio <= 0.001f) return {1, 1};
    // Begins with a square that holds all elements. Each step keeps columns * rows at or above the
    // count: a side shrinks only if the rest still holds all, else the other side grows. For 10
    // elements and ratios 0.5 to 0.7 it goes from 4 x 4 to 3 x 4 and ends at 3 x 5. After the last
    // try the shape reached is returned, whatever its ratio.
    int columns = int(std::ceil(std::sqrt(double(elementCount)))), rows = columns;
    for (int tries = 0; tries <= 10000; ++tries) { // no shape may fit a narrow range
        float ratio = float(columns) / float(rows);
        if (ratio < minCRRatio) {
            if ((rows - 1) * columns >= elementCount)
                --rows;
            else
                ++columns;
        } else if (ratio > maxCRRatio) {
            if ((columns - 1) * rows >= elementCount)
                --columns;
            else
                ++rows;
        } else
            break;
    }
    return {columns, rows};
}
} // namespace Tovan::Utilities::Numerics

namespace Tovan::Common {
template <class Range> static std::string RangeText(const Range& range, int decs) {
    // Two decimals give the pattern 0.00; zero or fewer leave out the point.
    std::string pattern = decs > 0 ? "0." + std::string(std::size_t(decs), '0') : "0";
    return Engine::ToText(range.a, pattern) + " - " + Engine::ToText(range.b, pattern);
}
template <class Range> static void DescribeRange(Engine::TypeBuilder<Range>& type) {
    type.Field("a", &Range::a).Field("b", &Range::b);
}

double RangeDouble::Rnd() const {
    return a + (b - a) * double(Engine::Random::Value());
}
double RangeDouble::Avg() const {
    return (a + b) * 0.5;
}
double RangeDouble::Lerp(double t, bool unclamped) const {
    return a + (b - a) * (unclamped ? t : Numerics::Clamp(t, 0, 1));
}
double RangeDouble::InverseLerp(double x, bool unclamped) const {
    return unclamped ? Numerics::InverseLerpUnclamped(a, b, x) : Numerics::InverseLerp(a, b, x);
}
double RangeDouble::Clamp(double x) const {
    // std::clamp needs its lower bound first, which a need not be.
    return std::clamp(x, Min(), Max());
}
std::string RangeDouble::ToString(int decs) const {
    return RangeText(*this, decs);
}
void RangeDouble::Describe(Engine::TypeBuilder<RangeDouble>& type) {
    DescribeRange(type);
}
REGISTER_TYPE(RangeDouble);

float RangeFloat::Rnd() const {
    return Engine::Random::Range(Min(), Max());
}
float RangeFloat::Avg() const {
    return (a + b) * 0.5f;
}
float RangeFloat::Lerp(float t, bool unclamped) const {
    return a + (b - a) * (unclamped ? t : std::clamp(t, 0.f, 1.f));
}
float RangeFloat::InverseLerp(float x, bool unclamped) const {
    float share = Numerics::InverseLerpUnclamped(a, b, x);
    if (unclamped) return share;
    // With equal bounds the share is infinite or no number, so it must not reach the clamp.
    return a == b ? 0 : std::clamp(share, 0.f, 1.f);
}
float RangeFloat::Clamp(float x) const {
    return std::clamp(x, Min(), Max());
}
std::string RangeFloat::ToString(int decs) const {
    return RangeText(*this, decs);
}
void RangeFloat::Describe(Engine::TypeBuilder<RangeFloat>& type) {
    DescribeRange(type);
}
REGISTER_TYPE(RangeFloat);

int RangeInteger::Rnd() const {
    return Max() == std::numeric_limits<int>::max() ? Min() : Engine::Random::Range(Min(), Max() + 1);
}
int RangeInteger::Lerp(float t) const {
    // In double the difference of two far apart bounds can't overflow, as it could in int. From 0
    // to 10, t = 0.26 gives 2.6 and rounds to 3.
    double place = a + (double(b) - a) * double(std::clamp(t, 0.f, 1.f));
    return int(std::clamp(std::nearbyint(place), double(Min()), double(Max())));
}
float RangeInteger::InverseLerp(float x) const {
    // Both bounds become floats before the subtraction, which could overflow in int.
    return a == b ? 0 : std::clamp((x - float(a)) / (float(b) - float(a)), 0.f, 1.f);
}
float RangeInteger::Clamp(float x) const {
    return std::clamp(x, float(Min()), float(Max()));
}
std::string RangeInteger::ToString() const {
    return Engine::Format("{0} - {1}", a, b);
}
void RangeInteger::Describe(Engine::TypeBuilder<RangeInteger>& type) {
    DescribeRange(type);
}
REGISTER_TYPE(RangeInteger);
} // namespace Tovan::Common

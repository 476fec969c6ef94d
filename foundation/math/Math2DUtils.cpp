/*
 * Finds crossings, nearest points and distances for lines and segments in the plane, and builds or
 * tests polygons with them. Nearly everything rests on LinesIntersect: the segment versions take
 * its point and drop it if it lies outside the rectangle between a segment's ends, and the polygon
 * functions call those for pairs of edges. Distances are left squared, so no root is taken.
 * Polygons are closed without repeating the first corner; ForEachEdge and CornerAt do the wrapping
 * around. No state is kept between calls.
 */
#include "foundation/math/Math2DUtils.h"

#include <algorithm>
#include <cmath>

#include "engine/types/Format.h"
#include "foundation/math/Boxes.h"
#include "foundation/math/Vectors.h"

namespace Tovan::Utilities {
using MathExtensions::AngleBetween, MathExtensions::AreSame, MathExtensions::radians;

std::optional<Vec3> LineEquation::EvaluateAt(std::optional<float> x, std::optional<float> y,
                                             std::optional<float> z) const {
    const std::optional<float> wanted[] = {x, y, z};
    for (int i = 0; i < 3; ++i) {
        // A direction of 0 on this axis makes the quotient infinite or no number, so the next
        // given coordinate is tried. With point (1, 2, 3), direction (0, 2, 0), x = 5 and y = 6, x
        // yields 4 / 0 and is passed over, y yields k = 2 and the result is (1, 6, 3).
        float k = wanted[i] ? (*wanted[i] - point[i]) / direction[i] : INFINITY;
        if (std::isfinite(k)) return Evaluate(k);
    }
    return {};
}
std::string LineEquation::ToString() const {
    return Engine::Format("l : {0} + k{1}", point, direction);
}
} // namespace Tovan::Utilities

namespace Tovan::Utilities::Math2DUtils {
static float SquaredLength(Vec2 v) {
    return glm::dot(v, v);
}
static Vec2 Unit(Vec2 way) {
    return Vec2(Engine::Normalized({way, 0}));
}
static Vec2 LeftNormal(Vec2 way) {
    return Unit({-way.y, way.x});
}

// ---- lines and segments ----
static bool IsSameLine(Vec2 way, Vec2 between) {
    // Equal points are settled first: a zero vector between them has x = 0, which AreParallel
    // would take for a vertical direction.
    return MathExtensions::IsZero<2>(between) || AreParallel(way, between);
}
Crossing LinesIntersect(Vec2 p1, Vec2 d1, Vec2 p2, Vec2 d2) {
    // For a vertical line the slope is infinite or no number; it is only used further down, after
    // both vertical cases have returned.
    float slope1 = d1.y / d1.x, slope2 = d2.y / d2.x;
    if (AreParallel(d1, d2)) return {{}, IsSameLine(d1, p2 - p1)};
    if (d1.x == 0) return {Vec2(p1.x, p2.y + d2.y * (p1.x - p2.x) / d2.x)};
    if (d2.x == 0) return {Vec2(p2.x, p1.y + d1.y * (p2.x - p1.x) / d1.x)};
    float start1 = p1.y - p1.x * slope1, start2 = p2.y - p2.x * slope2;
    // Both lines are written as y = start + slope * x and set equal. Through (0, 0) along (1, 1)
    // and through (0, 4) along (1, -1): x = (0 - 4) / (-1 - 1) = 2, and y = 0 + 1 * 2 = 2.
    float x = (start1 - start2) / (slope2 - slope1);
    // A level line knows its height exactly; reckoned by the other one, the point could miss it by rounding.
    return {Vec2(x, d1.y == 0 ? p1.y : d2.y == 0 ? p2.y : start1 + slope1 * x)};
}
Crossing LineSegmentIntersect(Vec2 p, Vec2 d, Vec2 sa, Vec2 sb) {
    Crossing found = LinesIntersect(p, d, sa, sb - sa);
    // The point is already on the segment's line, so the rectangle test is enough. Where both lie
    // on one line there is no single point, and only overlap tells of it, even if the segment
    // itself is not touched.
    if (found.intersect && !IsPointInSegmentRect(*found.intersect, sa, sb)) found.intersect.reset();
    return found;
}
Crossing SegmentsIntersect(Vec2 s1a, Vec2 s1b, Vec2 s2a, Vec2 s2b) {
    Crossing found = LineSegmentIntersect(s1a, s1b - s1a, s2a, s2b);
    if (found.intersect && !IsPointInSegmentRect(*found.intersect, s1a, s1b)) found.intersect.reset();
    return found;
}
bool AreParallel(Vec2 d1, Vec2 d2) {
    // Vertical directions are compared by x alone, since (0, 1) and (0, -1) would give infinite
    // slopes of opposite sign. Opposite directions count as parallel. The comparison is exact,
    // without tolerance.
    if (d1.x == 0 || d2.x == 0) return d1.x == d2.x;
    return d1.y / d1.x == d2.y / d2.x;
}
bool AreParallel(glm::ivec2 v1, glm::ivec2 v2) {
    // Multiplying crosswise avoids division, and 64 bits keep the products of large coordinates
    // from overflowing.
    return std::int64_t(v1.x) * v2.y == std::int64_t(v1.y) * v2.x;
}
bool IsPointInSegmentRect(Vec2 p, Vec2 sa, Vec2 sb) {
    Vec2 min = glm::min(sa, sb), max = glm::max(sa, sb);
    return p.x >= min.x && p.x <= max.x && p.y >= min.y && p.y <= max.y;
}
bool IsPointOnSegment(Vec2 p, Vec2 sa, Vec2 sb) {
    if (AreSame<2>(sa, sb)) return AreSame<2>(p, sa);
    if (!IsPointInSegmentRect(p, sa, sb)) return false;
    // On a slanted segment the point must have covered the same share of the way in x as in y. On
    // a level or upright one a share divides by zero, but there the rectangle test has already
    // decided and the shares are not looked at.
    Vec2 share = (p - sa) / (sb - sa);
    return sa.x == sb.x || sa.y == sb.y || MathExtensions::AreClose(share.x, share.y);
}

Vec2 ClosestPointOnLine(Vec2 p, Vec2 lp, Vec2 ld) {
    float length = SquaredLength(ld);
    // The direction needn't have length 1, because the dot product is divided by its squared
    // length. For p = (3, 4), lp = (0, 0) and ld = (2, 0) the share is 6 / 4 = 1.5, which gives
    // (3, 0).
    return length == 0 ? lp : lp + ld * (glm::dot(p - lp, ld) / length);
}
Vec2 ClosestPointOnSegment(Vec2 p, Vec2 sa, Vec2 sb) {
    if (AreSame<2>(sa, sb)) return sa;
    float share = glm::dot(p - sa, sb - sa) / SquaredLength(sb - sa);
    // Outside 0 to 1 the end itself is returned, so callers get it without rounding.
    return share <= 0 ? sa : share >= 1 ? sb : ClosestPointOnLine(p, sa, sb - sa);
}
float PointToRectSquared(Vec2 point, Rect r) {
    return SquaredLength(point - MathExtensions::Clamp(r, point));
}
float PointToLineSquared(Vec2 point, Vec2 lp, Vec2 ld) {
    return SquaredLength(point - ClosestPointOnLine(point, lp, ld));
}
float PointToSegmentSquared(Vec2 point, Vec2 sa, Vec2 sb) {
    return SquaredLength(point - ClosestPointOnSegment(point, sa, sb));
}
float SegmentToSegmentSquared(Vec2 s1a, Vec2 s1b, Vec2 s2a, Vec2 s2b) {
    // Crossing segments can have all their ends far apart, so they need this test of their own.
    // Without a crossing the shortest way starts at one of the four ends; overlapping segments on
    // one line also get their 0 from there.
    if (!AreSame<2>(s1a, s1b) && !AreSame<2>(s2a, s2b) && SegmentsIntersect(s1a, s1b, s2a, s2b).intersect) return 0;
    return std::min({PointToSegmentSquared(s1a, s2a, s2b), PointToSegmentSquared(s1b, s2a, s2b),
                     PointToSegmentSquared(s2a, s1a, s1b), PointToSegmentSquared(s2b, s1a, s1b)});
}

// ---- polygons ----
// Each edge ends at its own corner; the first begins at the last one.
template <class Call> static void ForEachEdge(Points poly, Call call) {
    // For an empty polygon the first value of before wraps around to the largest number, but the
    // loop doesn't run then.
    for (std::size_t i = 0, before = poly.size() - 1; i < poly.size(); before = i++) call(poly[before], poly[i]);
}
static Vec2 CornerAt(Points poly, std::ptrdiff_t i) { // round and round
    auto count = std::ptrdiff_t(poly.size());
    // The second remainder brings negative places back: with 4 corners, -1 becomes (-1 + 4) % 4 =
    // 3. The polygon must not be empty.
    return poly[std::size_t((i % count + count) % count)];
}
Polygon SegmentPolyIntersect(Vec2 sa, Vec2 sb, Points poly) {
    Polygon crossings;
    if (poly.size() < 2) return crossings;
    // Edge ends count as part of the edge, so a segment through a corner can add that point twice.
    // Edges lying along the segment add nothing.
    ForEachEdge(poly, [&](Vec2 before, Vec2 corner) {
        if (auto found = SegmentsIntersect(sa, sb, corner, before); found.intersect)
            crossings.push_back(*found.intersect);
    });
    return crossings;
}
float _Sign(Vec2 p1, Vec2 p2, Vec2 p3) {
    return (p1.x - p3.x) * (p2.y - p3.y) - (p2.x - p3.x) * (p1.y - p3.y);
}
bool IsPointInTriangle(Vec2 pt, Vec2 v1, Vec2 v2, Vec2 v3) {
    // The point is inside if it lies on the same side of all three edges, whichever way round the
    // corners are given.
    bool side = _Sign(pt, v1, v2) < 0;
    return side == (_Sign(pt, v2, v3) < 0) && side == (_Sign(pt, v3, v1) < 0);
}
bool IsPointInPoly(Vec2 p, Points poly, bool preBoundsCheck) {
    if (poly.size() < 3) return !poly.empty() && IsPointOnSegment(p, poly.front(), poly.back());
    if (preBoundsCheck && !GetVectorsRect(poly).Contains(p)) return false;
    bool isInside = false;
    ForEachEdge(poly, [&](Vec2 a, Vec2 b) {
        // Counts the edges crossed by a ray going from p toward larger x; an odd count means
        // inside. Exactly one end of the edge must be above p.y, so a corner shared by two edges
        // isn't counted double, and a level edge never gets to the division.
        if ((p.y < a.y) != (p.y < b.y) && p.x < b.x + (p.y - b.y) * (a.x - b.x) / (a.y - b.y)) isInside = !isInside;
    });
    return isInside;
}
bool IsPolyClockwise(Points vs) {
    if (vs.size() < 3) return false;
    float sum = 0;
    // Adds up twice the signed area under the edges, with y pointing up. The square (0, 0), (0,
    // 1), (1, 1), (1, 0) gives 2 and is clockwise. A sum of 0, as from corners on one line, counts
    // as clockwise too.
    ForEachEdge(vs, [&sum](Vec2 a, Vec2 b) { sum += (b.x - a.x) * (a.y + b.y); });
    return sum >= 0;
}
template <class V> static Rect RectAround(std::span<const V> points) {
    if (points.empty()) return {};
    Vec2 min(points[0]), max = min;
    for (Vec2 point : points) min = glm::min(min, point), max = glm::max(max, point);
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}
Rect GetVectorsRect(Points points) {
    return RectAround(points);
}
Rect GetVectorsRect(std::span<const glm::ivec2> points) {
    return RectAround(points);
}
Rect GetVectorsRect(Vec2 v1, Vec2 v2, Vec2 v3) {
    return GetVectorsRect(std::array{v1, v2, v3});
}
Vec2 AverageVectors(Points points) {
    Vec2 sum(0);
    for (Vec2 point : points) sum += point;
    return points.empty() ? sum : sum / float(points.size());
}

Polygon GetPolyOutwards(Points vs) {
    // Going clockwise the outside is on the left, otherwise on the right, so the left normal is
    // turned over there.
    float side = IsPolyClockwise(vs) ? 1 : -1;
    Polygon outwards;
    for (std::ptrdiff_t i = 0; i < std::ptrdiff_t(vs.size()); ++i) {
        Vec2 corner = CornerAt(vs, i), on = Unit(CornerAt(vs, i + 1) - corner),
             from = Unit(corner - CornerAt(vs, i - 1));
        // This is the cosine of half the turn. At a right angle it is about 0.707, so the normal
        // grows to 1.414 and both edges still move by exactly 1. If the path turns straight back
        // it can be 0, and the division is left out.
        float half = std::sin((180 - AngleBetween<2>(on, from)) * 0.5f * radians); // the sharper, the further out
        outwards.push_back(LeftNormal(on + from) * side / (half == 0 ? 1 : half));
    }
    return outwards;
}
Polygon ExpandPolyline(Points vs, float thicknessHalf) {
    if (vs.size() < 2) return {vs.begin(), vs.end()};
    Polygon outwards = GetPolyOutwards(vs);
    std::size_t last = vs.size() - 1;
    // GetPolyOutwards has treated the line as closed, so its values at both ends lean on an edge
    // that isn't there. They are replaced by the normals of the first and last segment.
    outwards[0] = LeftNormal(vs[0] - vs[1]);
    outwards[last] = LeftNormal(vs[last - 1] - vs[last]);
    // An end's normal may point to the other side than its neighbour's; without the turn the
    // outline would cross itself.
    if (glm::dot(outwards[0], outwards[1]) < 0) outwards[0] = -outwards[0];
    if (glm::dot(outwards[last], outwards[last - 1]) < 0) outwards[last] = -outwards[last];
    Polygon outline;
    for (std::size_t i = 0; i <= last; ++i) outline.push_back(vs[i] + outwards[i] * thicknessHalf);
    // Back along the other side, so that the corners run round the outline. From (0, 0) to (4, 0)
    // with half thickness 1 this gives (0, -1), (4, -1), (4, 1), (0, 1).
    for (std::size_t i = vs.size(); i-- > 0;) outline.push_back(vs[i] - outwards[i] * thicknessHalf);
    return outline;
}

// One round: where an edge crosses the one after the next, its corner moves there and the loop's other one is over.
// Edges of a triangle only share corners, so three are always left.
static bool CutLoops(Polygon& poly) {
    std::vector<bool> isOver(poly.size());
    // Corners are only marked during the round, so the indices stay valid. This counts the
    // unmarked ones; a corner marked twice must lower it just once.
    std::size_t left = poly.size();
    for (std::size_t i = 0; i < poly.size() && left > 3; ++i) {
        auto at = std::ptrdiff_t(i);
        Vec2 next = CornerAt(poly, at + 1);
        auto found = SegmentsIntersect(poly[i], CornerAt(poly, at - 1), next, CornerAt(poly, at + 2));
        bool isCorner = found.intersect && AreSame<2>(*found.intersect, poly[i]);
        if (!found.intersect || (!isCorner && AreSame<2>(*found.intersect, next))) continue;
        if (!isCorner) poly[i] = *found.intersect;
        auto over = isOver.begin() + std::ptrdiff_t(isCorner ? i : (i + 1) % poly.size());
        left -= !*over;
        *over = true;
    }
    return std::erase_if(poly, [&, i = std::size_t(0)](Vec2&) mutable { return isOver[i++]; }) > 0;
}
Polygon RemovePolygonIntersections(Points poly) {
    Polygon clean(poly.begin(), poly.end());
    // Taking out a corner makes new neighbours that may cross in turn, hence the repetition. It
    // ends because each further round follows one that has removed at least one corner.
    while (CutLoops(clean)) {
    }
    return clean;
}
Polygon RectOffsetIntoPolygon(Rect rect, Vec2 off) {
    // The area covered is the same when the way is walked backward from the moved rectangle, so
    // the cases below only deal with x of 0 or more.
    if (off.x < 0) return RectOffsetIntoPolygon(MathExtensions::Offset(rect, off), -off);
    auto [bl, tl, tr, br] = MathExtensions::GetCorners(rect);
    auto [movedBl, movedTl, movedTr, movedBr] = MathExtensions::GetCorners(MathExtensions::Offset(rect, off));
    if (off.x == 0) {
        if (off.y < 0) return {tl, tr, movedBr, movedBl};
        return {bl, movedTl, movedTr, br};
    }
    if (off.y == 0) return {bl, tl, movedTr, movedBr};
    // On a slanted way the two corners that stay inside the covered area are left out, and six
    // remain.
    if (off.y > 0) return {bl, tl, movedTl, movedTr, movedBr, br};
    return {bl, tl, tr, movedTr, movedBr, movedBl};
}
} // namespace Tovan::Utilities::Math2DUtils

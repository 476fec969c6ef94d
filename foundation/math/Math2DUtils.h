#pragma once
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "engine/types/Math.h"

// Geometry of the plane. Points closer than a hundred-thousandth are one; a segment between such points is a point.
namespace Tovan::Utilities {
using Engine::Rect, Engine::Vec2, Engine::Vec3;

struct LineEquation { // point + k * direction
    Vec3 point{0}, direction{0};
    Vec3 Evaluate(float length) const { return point + direction * length; }
    // The point with this x, or else this y, or else this z; none where the line doesn't get there.
    std::optional<Vec3> EvaluateAt(std::optional<float> x, std::optional<float> y, std::optional<float> z) const;
    std::string ToString() const;
};

namespace Math2DUtils {
using Polygon = std::vector<Vec2>;
using Points = std::span<const Vec2>;

// ---- lines and segments ----
struct Crossing {
    std::optional<Vec2> intersect;
    bool overlap = false; // both lie on one line
};
Crossing LinesIntersect(Vec2 p1, Vec2 d1, Vec2 p2, Vec2 d2); // through points, in directions
Crossing LineSegmentIntersect(Vec2 p, Vec2 d, Vec2 sa, Vec2 sb);
Crossing SegmentsIntersect(Vec2 s1a, Vec2 s1b, Vec2 s2a, Vec2 s2b);
bool AreParallel(Vec2 d1, Vec2 d2);
bool AreParallel(glm::ivec2 v1, glm::ivec2 v2);
bool IsPointInSegmentRect(Vec2 p, Vec2 sa, Vec2 sb); // the closed rectangle between the ends
bool IsPointOnSegment(Vec2 p, Vec2 sa, Vec2 sb);

Vec2 ClosestPointOnLine(Vec2 p, Vec2 lp, Vec2 ld), ClosestPointOnSegment(Vec2 p, Vec2 sa, Vec2 sb);
float PointToRectSquared(Vec2 point, Rect r), PointToLineSquared(Vec2 point, Vec2 lp, Vec2 ld);
float PointToSegmentSquared(Vec2 point, Vec2 sa, Vec2 sb);
float SegmentToSegmentSquared(Vec2 s1a, Vec2 s1b, Vec2 s2a, Vec2 s2b);

// ---- polygons ----
Polygon SegmentPolyIntersect(Vec2 sa, Vec2 sb, Points poly); // where it crosses the edges
float _Sign(Vec2 p1, Vec2 p2, Vec2 p3);                      // on which side of p2 - p3 the first lies
bool IsPointInTriangle(Vec2 pt, Vec2 v1, Vec2 v2, Vec2 v3);
bool IsPointInPoly(Vec2 p, Points poly, bool preBoundsCheck = false);
bool IsPolyClockwise(Points vs);
Rect GetVectorsRect(Points points), GetVectorsRect(std::span<const glm::ivec2> points);
Rect GetVectorsRect(Vec2 v1, Vec2 v2, Vec2 v3);
Vec2 AverageVectors(Points points);
// For each corner the way that moves both of its edges outward by one.
Polygon GetPolyOutwards(Points vs);
Polygon ExpandPolyline(Points vs, float thicknessHalf); // the outline of a thick line
Polygon RemovePolygonIntersections(Points poly);        // of edges that cross the one after the next
Polygon RectOffsetIntoPolygon(Rect rect, Vec2 off);     // all that a rectangle covers on its way
} // namespace Math2DUtils
} // namespace Tovan::Utilities
namespace Tovan {
namespace Math2DUtils = Utilities::Math2DUtils;
}

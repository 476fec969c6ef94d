/*
 * Measures and combines points, segments, boxes and transforms in space. The segment functions
 * work with shares of the way, 0 at the start and 1 at the end, found from dot products;
 * ClosestPointOnSegment is the clamped form of ProjectPointOnSegment. All boxes are built by
 * BoxAround from a set of points, be they given, the corners of other boxes or corners moved by a
 * matrix. ChildToParentMatrix multiplies the local matrices on the way up a hierarchy.
 */
#include "foundation/math/Math3DUtils.h"

#include <algorithm>

#include "engine/objects/Time.h"
#include "engine/objects/Transform.h"
#include "foundation/math/Math2DUtils.h"
#include "foundation/math/Vectors.h"

namespace Tovan::Utilities::Math3DUtils {
using Engine::Normalized;
static float SquaredLength(Vec3 v) {
    return glm::dot(v, v);
}

Vec3 ProjectForward(Vec3 baseVec, Vec3 projectOn) {
    Vec3 way = Normalized(projectOn);
    // If baseVec points away from projectOn the dot product is negative, and the result is the
    // zero vector.
    return way * std::max(glm::dot(baseVec, way), 0.f);
}
Vec3 ProjectPointOnLine(Vec3 point, Vec3 linePoint, Vec3 lineDir) {
    float length = SquaredLength(lineDir);
    // A squared length below the smallest normal float is too small to divide by, so the line is
    // treated as its point.
    return length < std::numeric_limits<float>::min()
               ? linePoint
               : linePoint + lineDir * (glm::dot(point - linePoint, lineDir) / length);
}

std::optional<Vec3> SegmentsApproxIntersect(Vec3 pa1, Vec3 pa2, Vec3 pb1, Vec3 pb2) {
    Vec3 u = pa2 - pa1, v = pb2 - pb1, w = pa1 - pb1;
    float a = glm::dot(u, u), b = glm::dot(u, v), c = glm::dot(v, v), d = glm::dot(u, w), e = glm::dot(v, w);
    // This is 0 when the directions are parallel or one segment is a single point; no single
    // nearest place can be solved for then.
    float spread = a * c - b * b;
    if (spread == 0) return {};
    float r1 = (b * e - c * d) / spread, r2 = (a * e - b * d) / spread;
    if (r1 < 0 || r1 > 1 || r2 < 0 || r2 > 1) return {};
    // The middle between the nearest places. For (0, 0, 0) to (2, 0, 0) and (1, -1, 2) to (1, 1,
    // 2) both shares are 0.5, the places are (1, 0, 0) and (1, 0, 2), and the result is (1, 0, 1).
    return (pa1 + u * r1 + pb1 + v * r2) / 2.f;
}
ShortestPath SegmentsShortestPath(Vec3 s1a, Vec3 s1b, Vec3 s2a, Vec3 s2b) {
    Vec3 u = s1b - s1a, v = s2b - s2a, w = s1a - s2a;
    float a = glm::dot(u, u), b = glm::dot(u, v), c = glm::dot(v, v), d = glm::dot(u, w), e = glm::dot(v, w);
    // A segment without length has a whole of 0 and gets the share 0, its start.
    auto share = [](float part, float whole) { return whole > 0 ? std::clamp(part / whole, 0.f, 1.f) : 0; };
    // Parallel lines are as near everywhere, but for rounding: begin at the first one's start.
    float spread = a * c - b * b;
    // The limit grows with both squared lengths, so the test for parallel doesn't depend on the
    // scale.
    float r1 = spread > 1e-6f * a * c ? share(b * e - c * d, spread) : 0;
    // The nearest place on the second one; if that lies behind its end, the nearest to that end.
    float r2 = c > 0 ? (b * r1 + e) / c : 0;
    // Clamping r2 moves the place on the second segment, so r1 has to be found anew for it. From
    // (0, 0, 0) to (4, 0, 0) and (6, 1, 0) to (6, 3, 0), r2 is -0.5 and becomes 0, r1 stays 1, and
    // the squared distance is 4 + 1 = 5.
    if (r2 < 0 || r2 > 1 || c <= 0) {
        r2 = std::clamp(r2, 0.f, 1.f);
        r1 = share(b * r2 - d, a);
    }
    return {SquaredLength(w + u * r1 - v * r2), r1, r2};
}

OnSegment ProjectPointOnSegment(Vec3 point, Vec3 sA, Vec3 sB) {
    Vec3 way = sB - sA;
    float length = SquaredLength(way), factor = length > 0 ? glm::dot(point - sA, way) / length : 0;
    return {sA + way * factor, factor};
}
OnSegment ClosestPointOnSegment(Vec3 point, Vec3 sA, Vec3 sB) {
    float factor = std::clamp(ProjectPointOnSegment(point, sA, sB).factor, 0.f, 1.f);
    return {sA + (sB - sA) * factor, factor};
}

bool IsPointInTriangle(Vec3 p, Vec3 t1, Vec3 t2, Vec3 t3) {
    // Height is dropped, so a point far above or below the triangle counts as inside.
    auto above = [](Vec3 v) { return Vec2(v.x, v.z); };
    return Math2DUtils::IsPointInTriangle(above(p), above(t1), above(t2), above(t3));
}
Vec3 RandomPointInTriangle(Vec3 a, Vec3 b, Vec3 c) {
    float r1 = Engine::Random::Value(), r2 = Engine::Random::Value();
    if (r1 + r2 > 1) r1 = 1 - r1, r2 = 1 - r2; // the other half of the parallelogram, turned over
    return a + (b - a) * r1 + (c - a) * r2;
}
Vec3 GetCatmullRomPosition(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3) {
    // At t = 0 this is p1 and at t = 1 it is p2. The outer points only shape the bend: the curve
    // leaves p1 along (p2 - p0) / 2 and reaches p2 along (p3 - p1) / 2, so pieces that follow each
    // other join smoothly.
    return 0.5f * (2.f * p1 + (p2 - p0) * t + (2.f * p0 - 5.f * p1 + 4.f * p2 - p3) * (t * t) +
                   (-p0 + 3.f * p1 - 3.f * p2 + p3) * (t * t * t));
}

template <class Box, class V> static Box BoxAround(std::span<const V> points) {
    // No points give a default box; the first point could not be read below.
    if (points.empty()) return {};
    V min = points[0], max = min;
    for (V point : points) min = glm::min(min, point), max = glm::max(max, point);
    return Box::Between(min, max);
}
Bounds GetBounds(std::span<const Vec3> points) {
    return BoxAround<Bounds>(points);
}
BoundsInt GetBounds(std::span<const IVec3> points) {
    return BoxAround<BoundsInt>(points);
}
Bounds UnionBounds(std::span<const Bounds> boxes) {
    std::vector<Vec3> corners;
    // Two opposite corners of each box are enough to find the smallest and largest coordinates.
    for (const Bounds& box : boxes) corners.insert(corners.end(), {box.Min(), box.Max()});
    return GetBounds(corners);
}
Bounds ApproxTransformBounds(Bounds bounds, const Mat4& from, const Mat4& to) {
    // The matrix on the right acts first: from leads into the shared space, to leads out of it.
    Mat4 conversion = to * from;
    auto corners = MathExtensions::GetCorners(bounds);
    for (Vec3& corner : corners) {
        Engine::Vec4 mapped = conversion * Engine::Vec4(corner, 1);
        // Dividing by w makes matrices with perspective work too. The new box encloses the moved
        // corners, so turning makes it larger than its content: a square of side 1 turned by 45
        // degrees needs about 1.414.
        corner = Vec3(mapped) / mapped.w;
    }
    return GetBounds(corners);
}
Vec3 AverageVectors(std::span<const Vec3> points) {
    Vec3 sum(0);
    for (Vec3 point : points) sum += point;
    return points.empty() ? sum : sum / float(points.size());
}

static Mat4 OwnMatrix(const Engine::Transform& transform, bool excludeScales) {
    // A point is scaled first, then rotated, then moved.
    Mat4 matrix = glm::translate(Mat4(1), transform.LocalPosition()) * Mat4(transform.LocalRotation());
    return excludeScales ? matrix : glm::scale(matrix, transform.LocalScale());
}
Mat4 ChildToParentMatrix(const Engine::Transform& child, const Engine::Transform& parent, bool includeChild,
                         bool excludeScales) {
    // Has to come before the walk: that begins at the child's parent and would go past the
    // transform it looks for.
    if (&child == &parent) return Mat4(1);
    if (!child.IsAtOrBelow(parent)) return glm::inverse(parent.LocalToWorld()) * child.LocalToWorld();
    Mat4 matrix = includeChild ? OwnMatrix(child, excludeScales) : Mat4(1);
    // Each higher matrix goes on the left, so the lower ones act first. The parent's own matrix is
    // not included, as the result is in its space. The check above makes sure that the walk meets
    // the parent.
    for (auto* above = child.Parent(); above != &parent; above = above->Parent())
        matrix = OwnMatrix(*above, excludeScales) * matrix;
    return matrix;
}
} // namespace Tovan::Utilities::Math3DUtils

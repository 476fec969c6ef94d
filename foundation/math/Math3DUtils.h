#pragma once
#include <functional>

#include "foundation/math/Boxes.h"

// Geometry of space.
namespace Tovan::Utilities::Math3DUtils {
// The part of a vector along another one, never backwards.
Vec3 ProjectForward(Vec3 baseVec, Vec3 projectOn);
Vec3 ProjectPointOnLine(Vec3 point, Vec3 linePoint, Vec3 lineDir);
inline Vec3 PointToLine(Vec3 point, Vec3 linePoint, Vec3 lineDir) {
    return ProjectPointOnLine(point, linePoint, lineDir) - point;
}

// Where two segments pass each other most closely, however far apart; none when parallel or when one ends before.
std::optional<Vec3> SegmentsApproxIntersect(Vec3 pa1, Vec3 pa2, Vec3 pb1, Vec3 pb2);
struct ShortestPath {
    float squared;
    float r1, r2; // where on each, as shares
};
ShortestPath SegmentsShortestPath(Vec3 s1a, Vec3 s1b, Vec3 s2a, Vec3 s2b);

struct OnSegment {
    Vec3 point{0};
    float factor = 0; // 0 at its start, 1 at its end
    bool IsInside() const { return factor >= 0 && factor <= 1; }
};
OnSegment ProjectPointOnSegment(Vec3 point, Vec3 sA, Vec3 sB); // on its line, so perhaps outside
OnSegment ClosestPointOnSegment(Vec3 point, Vec3 sA, Vec3 sB);

bool IsPointInTriangle(Vec3 p, Vec3 t1, Vec3 t2, Vec3 t3); // seen from above
Vec3 RandomPointInTriangle(Vec3 a, Vec3 b, Vec3 c);
Vec3 GetCatmullRomPosition(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3); // from p1 to p2

Bounds GetBounds(std::span<const Vec3> points);
BoundsInt GetBounds(std::span<const IVec3> points);
Bounds UnionBounds(std::span<const Bounds> boxes);
Bounds ApproxTransformBounds(Bounds bounds, const Mat4& from, const Mat4& to);
Vec3 AverageVectors(std::span<const Vec3> points);

// The place on any segment of any object that is nearest to `from`; of equal ones the last. segmentFunc(object) gives
// pairs, posFunc(end) the place of an end.
template <class End> struct NearestPosition {
    Vec3 pos{0};
    std::pair<End, End> segment{};
    float factor = -1; // none
    explicit operator bool() const { return factor >= 0; }
};
template <class End, class Objects, class Segments, class Place>
NearestPosition<End> GetNearestPositionOnSegments(Vec3 from, const Objects& objects, Segments segmentFunc,
                                                  Place posFunc) {
    NearestPosition<End> nearest;
    float best = INFINITY;
    for (auto& object : objects)
        for (const std::pair<End, End>& segment : segmentFunc(object)) {
            OnSegment found = ClosestPointOnSegment(from, posFunc(segment.first), posFunc(segment.second));
            Vec3 way = from - found.point;
            float distance = glm::dot(way, way);
            if (distance > best) continue;
            best = distance;
            nearest = {found.point, segment, found.factor};
        }
    return nearest;
}

// From the child's own space into that of something above it; without includeChild from its parent's. Of unrelated
// ones by way of the world.
Mat4 ChildToParentMatrix(const Engine::Transform& child, const Engine::Transform& parent, bool includeChild = true,
                         bool excludeScales = false);
} // namespace Tovan::Utilities::Math3DUtils
namespace Tovan {
namespace Math3DUtils = Utilities::Math3DUtils;
}

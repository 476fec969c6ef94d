#include "foundation/math/Polygons.h"

#include <algorithm>
#include <limits>
#include <numeric>

namespace Tovan::Algorithm {
static double Turn(Vec3 p, Vec3 q, Vec3 r) { // above 0: clockwise, seen from above
    return (double(q.z) - p.z) * (double(r.x) - q.x) - (double(q.x) - p.x) * (double(r.z) - q.z);
}
int ConvexHull::Orientation(Vec3 p, Vec3 q, Vec3 r) {
    double turn = Turn(p, q, r);
    return turn == 0 ? 0 : turn > 0 ? 1 : 2;
}
std::vector<Vec3> ConvexHull::Compute(std::span<const Vec3> points) {
    if (points.size() < 3) return {};
    std::vector<Vec3> sorted(points.begin(), points.end()), hull;
    std::sort(sorted.begin(), sorted.end(), [](Vec3 a, Vec3 b) { return a.x != b.x ? a.x < b.x : a.z < b.z; });
    auto repeated = [](Vec3 a, Vec3 b) { return a.x == b.x && a.z == b.z; };
    sorted.erase(std::unique(sorted.begin(), sorted.end(), repeated), sorted.end());
    if (sorted.size() < 3) return sorted;
    // There along the near side and back along the far one; what the fence would bend inward at is left out.
    auto walk = [&hull](auto from, auto to) {
        std::size_t start = hull.size();
        for (; from != to; ++from) {
            while (hull.size() >= start + 2 && Turn(hull[hull.size() - 2], hull.back(), *from) >= 0) hull.pop_back();
            hull.push_back(*from);
        }
        hull.pop_back(); // the other way begins with it
    };
    walk(sorted.begin(), sorted.end());
    walk(sorted.rbegin(), sorted.rend());
    return hull;
}
} // namespace Tovan::Algorithm

namespace Tovan::Scripts::Tool::MeshGenerator::_2D {
Triangulator::Triangulator(std::span<const Vec3> points) {
    for (Vec3 point : points) _points.emplace_back(point.x, point.z);
}
static float Cross(Vec2 a, Vec2 b, Vec2 c) {
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}
// Only corners that point inward can lie in an ear, as long as the polygon doesn't cross itself.
bool Triangulator::IsEar(int a, int b, int c, const std::vector<int>& inward) const {
    Vec2 pa = _points[std::size_t(a)], pb = _points[std::size_t(b)], pc = _points[std::size_t(c)];
    if (!(Cross(pa, pb, pc) >= std::numeric_limits<float>::min())) return false;
    return std::none_of(inward.begin(), inward.end(), [&](int other) {
        Vec2 p = _points[std::size_t(other)];
        return other != a && other != b && other != c && Cross(pa, pb, p) >= 0 && Cross(pb, pc, p) >= 0 &&
               Cross(pc, pa, p) >= 0;
    });
}
std::vector<int> Triangulator::Triangulate() const {
    std::vector<int> triangles, left(_points.size());
    if (left.size() < 3) return triangles;
    std::iota(left.begin(), left.end(), 0);
    double area = 0;
    for (std::size_t q = 0, p = left.size() - 1; q < left.size(); p = q++)
        area += double(_points[p].x) * _points[q].y - double(_points[q].x) * _points[p].y;
    if (!(area > 0)) std::reverse(left.begin(), left.end());

    auto cornerAt = [&](std::size_t i) { return left[i % left.size()]; };
    auto pointsInward = [&](std::size_t i) {
        std::size_t count = left.size();
        return Cross(_points[std::size_t(cornerAt(i + count - 1))], _points[std::size_t(cornerAt(i))],
                     _points[std::size_t(cornerAt(i + 1))]) <= 0;
    };
    std::vector<int> inward;
    for (std::size_t i = 0; i < left.size(); ++i)
        if (pointsInward(i)) inward.push_back(left[i]);

    std::size_t tries = 2 * left.size();
    for (std::size_t v = left.size() - 1; left.size() > 2 && tries > 0; --tries) {
        std::size_t before = v % left.size(), ear = (before + 1) % left.size(), after = (ear + 1) % left.size();
        v = ear;
        if (!IsEar(left[before], left[ear], left[after], inward)) continue;
        triangles.insert(triangles.end(), {left[before], left[ear], left[after]});
        int neighbours[] = {left[before], left[after]};
        std::erase(inward, left[ear]);
        left.erase(left.begin() + std::ptrdiff_t(ear));
        for (int neighbour : neighbours) { // may point outward now, never the other way round
            auto place = std::find(inward.begin(), inward.end(), neighbour);
            if (place == inward.end()) continue;
            auto own = std::size_t(std::find(left.begin(), left.end(), neighbour) - left.begin());
            if (!pointsInward(own)) inward.erase(place);
        }
        tries = 2 * left.size() + 1;
    }
    std::reverse(triangles.begin(), triangles.end());
    return triangles;
}
} // namespace Tovan::Scripts::Tool::MeshGenerator::_2D

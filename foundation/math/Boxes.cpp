#include "foundation/math/Boxes.h"

#include <algorithm>
#include <limits>

#include "engine/objects/Time.h"
#include "engine/objects/Transform.h"
#include "foundation/math/Math3DUtils.h"
#include "foundation/math/Numerics.h"
#include "foundation/math/Vectors.h"

namespace Tovan {
bool Bounds::Contains(Vec3 point) const {
    return glm::all(glm::lessThanEqual(glm::abs(point - center), extents));
}
std::optional<float> Plane::Hit(Ray ray) const {
    float approach = glm::dot(ray.direction, normal);
    if (MathExtensions::AreClose(approach, 0)) return {};
    float way = -(glm::dot(ray.from, normal) + distance) / approach;
    return way > 0 ? std::optional(way) : std::nullopt;
}
} // namespace Tovan

namespace Tovan::MathExtensions {
using Engine::Random;

bool AreClose(float a, float b) {
    constexpr float least = 8 * std::numeric_limits<float>::denorm_min();
    return std::abs(b - a) < std::max(0.000001f * std::max(std::abs(a), std::abs(b)), least);
}
// A share of the way, 0 where there is no way.
static float ShareOf(float from, float to, float place) {
    return from == to ? 0 : std::clamp((place - from) / (to - from), 0.f, 1.f);
}

// ---- rectangles ----
static Rect RectBetween(Vec2 min, Vec2 max) {
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}
static Vec2 UpperRight(Rect r) {
    return r.Min() + r.Size();
}
bool Overlaps(RectInt r1, RectInt r2, bool includeTouch) {
    IVec2 shared = glm::min(r1.Max(), r2.Max()) - glm::max(r1.Min(), r2.Min());
    return includeTouch ? shared.x >= 0 && shared.y >= 0 : shared.x > 0 && shared.y > 0;
}
RectInt Encapsulate(RectInt r, IVec2 v) {
    return RectInt::Between(glm::min(r.Min(), v), glm::max(r.Max(), v));
}
RectInt Encapsulate(RectInt r, int x, int y) {
    return Encapsulate(r, IVec2(x, y));
}
RectInt Encapsulate(RectInt r, RectInt r2) {
    return Encapsulate(Encapsulate(r, r2.Min()), r2.Max());
}

std::array<Vec2, 4> GetCorners(Rect r) {
    Vec2 min = r.Min(), max = UpperRight(r);
    return {min, Vec2(min.x, max.y), max, Vec2(max.x, min.y)};
}
bool Contains(Rect r, Rect smaller) {
    return r.Contains(smaller.Min()) && r.Contains(UpperRight(smaller));
}
Rect Encapsulate(Rect r, Vec2 v) {
    return RectBetween(glm::min(r.Min(), v), glm::max(UpperRight(r), v));
}
Rect Encapsulate(Rect r, Rect r2) {
    return Encapsulate(Encapsulate(r, r2.Min()), UpperRight(r2));
}
Rect Union(Rect r, Rect other) {
    return RectBetween(glm::min(r.Min(), other.Min()), glm::max(UpperRight(r), UpperRight(other)));
}
Vec2 Clamp(Rect r, Vec2 v) {
    return Clamp<2>(v, r.Min(), UpperRight(r));
}
Vec2 InnerLerp(Rect r, Vec2 rv) {
    return r.Min() + r.Size() * rv;
}
Vec2 InnerInverseLerp(Rect r, Vec2 v) {
    Vec2 max = UpperRight(r);
    return {ShareOf(r.x, max.x, v.x), ShareOf(r.y, max.y, v.y)};
}
Rect InnerLerp(Rect r, float xMin, float yMin, float xMax, float yMax) {
    return RectBetween(InnerLerp(r, xMin, yMin), InnerLerp(r, xMax, yMax));
}
Vec2 RandomPosition(Rect r) {
    float x = Random::Value(), y = Random::Value();
    return InnerLerp(r, x, y);
}
Rect FromCenter(Vec2 center, Vec2 size) {
    return RectBetween(center - size / 2.f, center + size / 2.f);
}
Rect ToPositive(Rect r) {
    return RectBetween(glm::min(r.Min(), UpperRight(r)), glm::max(r.Min(), UpperRight(r)));
}
Rect Offset(Rect r, Vec2 v) {
    return {r.x + v.x, r.y + v.y, r.width, r.height};
}
Rect Scale(Rect r, float fx, float fy) {
    return FromCenter(r.Center(), r.Size() * Vec2(fx, fy));
}
Rect Normalized(Rect r, float fx, float fy) {
    return {r.x / fx, r.y / fy, r.width / fx, r.height / fy};
}
Rect Grown(Rect r, float left, float right, float top, float bottom) {
    return RectBetween(r.Min() - Vec2(left, bottom), UpperRight(r) + Vec2(right, top));
}
std::vector<std::vector<Rect>> Split2D(Rect rect, int cols, int rows) {
    cols = std::max(cols, 1), rows = std::max(rows, 1);
    Vec2 cell = rect.Size() / Vec2(cols, rows);
    std::vector<std::vector<Rect>> cells{std::size_t(cols)};
    for (int x = 0; x < cols; ++x)
        for (int y = 0; y < rows; ++y)
            cells[std::size_t(x)].push_back({rect.x + cell.x * float(x), rect.y + cell.y * float(y), cell.x, cell.y});
    return cells;
}
std::vector<Rect> Split(Rect rect, int cols, int rows) {
    auto columns = Split2D(rect, cols, rows);
    std::vector<Rect> cells;
    for (std::size_t row = 0; row < columns[0].size(); ++row)
        for (auto& column : columns) cells.push_back(column[row]);
    return cells;
}

// ---- boxes ----
Bounds Grown(Bounds bounds, Vec3 half) {
    return {bounds.center, bounds.extents + half};
}
Bounds Offset(Bounds bounds, Vec3 v) {
    return {bounds.center + v, bounds.extents};
}
Bounds Extract(Bounds bounds, Vec3 from, Vec3 to, bool clamped) {
    if (clamped) from = Clamp<3>(from, Vec3(0), Vec3(1)), to = Clamp<3>(to, Vec3(0), Vec3(1));
    return Bounds::Between(bounds.Min() + bounds.Size() * from, bounds.Min() + bounds.Size() * to);
}
Rect AsRect(Bounds bound) {
    return {bound.Min().x, bound.Min().y, bound.Size().x, bound.Size().y};
}
Rect AsRectTopDown(Bounds bound) {
    return {bound.Min().x, bound.Min().z, bound.Size().x, bound.Size().z};
}
Vec3 InnerLerpUnclamped(Bounds r, float x, float y, float z) {
    return r.Min() + r.Size() * Vec3(x, y, z);
}
Vec3 InnerLerp(Bounds r, float x, float y, float z) {
    return InnerLerpUnclamped(r, std::clamp(x, 0.f, 1.f), std::clamp(y, 0.f, 1.f), std::clamp(z, 0.f, 1.f));
}
Vec3 InnerInverseLerp(Bounds r, Vec3 pos, bool clamped) {
    Vec3 min = r.Min(), max = r.Max(), shares;
    for (int i = 0; i < 3; ++i)
        shares[i] = clamped ? ShareOf(min[i], max[i], pos[i]) : Numerics::InverseLerpUnclamped(min[i], max[i], pos[i]);
    return shares;
}
Vec3 RandomPosition(Bounds r) {
    float x = Random::Value(), y = Random::Value(), z = Random::Value();
    return InnerLerp(r, x, y, z);
}
Vec3 Clamp(Bounds b, Vec3 v) {
    return Clamp<3>(v, b.Min(), b.Max());
}
bool Contains(Bounds b, Bounds another) {
    return b.Contains(another.Min()) && b.Contains(another.Max());
}
template <class Map> static Bounds Enveloped(Bounds bounds, Map map) {
    auto corners = GetCorners(bounds);
    for (Vec3& corner : corners) corner = map(corner);
    return Math3DUtils::GetBounds(corners);
}
Bounds ToEnvelopedWorld(Bounds bounds, const Engine::Transform& transform) {
    return Enveloped(bounds, [&transform](Vec3 corner) { return transform.ToWorld(corner); });
}
Bounds ToEnvelopedLocal(Bounds bounds, const Engine::Transform& transform) {
    return Enveloped(bounds, [&transform](Vec3 corner) { return transform.ToLocal(corner); });
}
std::array<Plane, 6> GetPlanes(Bounds b, bool normalsInside) {
    float way = normalsInside ? -1 : 1;
    Vec3 min = b.Min(), max = b.Max();
    return {Plane({-way, 0, 0}, min), Plane({0, 0, -way}, min), Plane({0, -way, 0}, min),
            Plane({way, 0, 0}, max),  Plane({0, 0, way}, max),  Plane({0, way, 0}, max)};
}
std::optional<float> IntersectRayFromInside(Bounds b, Ray ray) {
    if (!b.Contains(ray.from)) return {};
    std::optional<float> nearest;
    for (const Plane& plane : GetPlanes(b, true))
        if (auto hit = plane.Hit(ray); hit && (!nearest || *hit < *nearest)) nearest = hit;
    return nearest.value_or(0);
}
template <class V> static std::array<V, 8> CornersBetween(V min, V max) {
    std::array<V, 8> corners;
    for (std::size_t i = 0; i < 8; ++i)
        corners[i] = {i & 4 ? max.x : min.x, i & 2 ? max.y : min.y, i & 1 ? max.z : min.z};
    return corners;
}
std::array<Vec3, 8> GetCorners(Bounds b) {
    return CornersBetween(b.Min(), b.Max());
}
std::array<std::pair<Vec3, Vec3>, 12> GetEdges(Bounds b) {
    static constexpr std::pair<int, int> ends[] = {{0, 1}, {0, 2}, {0, 4}, {3, 1}, {3, 2}, {3, 7},
                                                   {6, 2}, {6, 4}, {6, 7}, {5, 1}, {5, 4}, {5, 7}};
    auto corners = GetCorners(b);
    std::array<std::pair<Vec3, Vec3>, 12> edges;
    for (std::size_t i = 0; i < edges.size(); ++i)
        edges[i] = {corners[std::size_t(ends[i].first)], corners[std::size_t(ends[i].second)]};
    return edges;
}
float InsideDistance(Bounds b, Vec3 pos) {
    Vec3 nearest = glm::min(glm::abs(pos - b.Min()), glm::abs(pos - b.Max()));
    return std::min({nearest.x, nearest.y, nearest.z});
}

BoundsInt Encapsulate(BoundsInt b, IVec3 v) {
    return BoundsInt::Between(glm::min(b.Min(), v), glm::max(b.Max(), v));
}
BoundsInt Grown(BoundsInt b, IVec3 i) {
    return BoundsInt::Between(b.Min() - i, b.Max() + i);
}
std::array<IVec3, 8> GetCorners(BoundsInt b) {
    return CornersBetween(b.Min(), b.Max());
}
} // namespace Tovan::MathExtensions

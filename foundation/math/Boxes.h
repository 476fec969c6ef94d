#pragma once
#include <array>
#include <optional>
#include <span>
#include <vector>

#include "engine/types/Math.h"

namespace Engine {
class Transform;
}

namespace Tovan {
using Engine::Mat4, Engine::Ray, Engine::Rect, Engine::Vec2, Engine::Vec3;
using IVec2 = glm::ivec2;
using IVec3 = glm::ivec3;

struct RectInt {
    int x = 0, y = 0, width = 0, height = 0;
    IVec2 Min() const { return {x, y}; }
    IVec2 Max() const { return {x + width, y + height}; }
    static RectInt Between(IVec2 min, IVec2 max) { return {min.x, min.y, max.x - min.x, max.y - min.y}; }
    bool operator==(const RectInt&) const = default;
};
struct Bounds { // a box along the axes
    Vec3 center{0}, extents{0};
    Vec3 Min() const { return center - extents; }
    Vec3 Max() const { return center + extents; }
    Vec3 Size() const { return extents * 2.f; }
    static Bounds Between(Vec3 min, Vec3 max) { return {(min + max) / 2.f, (max - min) / 2.f}; }
    bool Contains(Vec3 point) const; // its faces included
    bool operator==(const Bounds&) const = default;
};
struct BoundsInt {
    IVec3 position{0}, size{0};
    IVec3 Min() const { return position; }
    IVec3 Max() const { return position + size; }
    static BoundsInt Between(IVec3 min, IVec3 max) { return {min, max - min}; }
    bool operator==(const BoundsInt&) const = default;
};
struct Plane {
    Vec3 normal{0, 1, 0};
    float distance = 0; // of the origin, along the normal
    Plane(Vec3 normal, Vec3 point) : normal(Engine::Normalized(normal)), distance(-glm::dot(this->normal, point)) {}
    std::optional<float> Hit(Ray ray) const; // how far along the ray; none behind it or beside it
};
} // namespace Tovan

namespace Tovan::MathExtensions {
bool AreClose(float a, float b); // but for rounding

// ---- rectangles ----
bool Overlaps(RectInt r1, RectInt r2, bool includeTouch);
RectInt Encapsulate(RectInt r, int x, int y), Encapsulate(RectInt r, IVec2 v), Encapsulate(RectInt r, RectInt r2);

std::array<Vec2, 4> GetCorners(Rect r); // lower left, upper left, upper right, lower right
bool Contains(Rect r, Rect smaller);    // a rectangle doesn't contain itself: its upper and right edges are outside
Rect Encapsulate(Rect r, Vec2 v), Encapsulate(Rect r, Rect r2);
Rect Union(Rect r, Rect other);
Vec2 Clamp(Rect r, Vec2 v);
Vec2 InnerLerp(Rect r, Vec2 rv); // from shares to a point, and back
Vec2 InnerInverseLerp(Rect r, Vec2 v);
Rect InnerLerp(Rect r, float xMin, float yMin, float xMax, float yMax);
inline Vec2 InnerLerp(Rect r, float rx, float ry) {
    return InnerLerp(r, Vec2(rx, ry));
}
inline Vec2 InnerInverseLerp(Rect r, float x, float y) {
    return InnerInverseLerp(r, Vec2(x, y));
}
Vec2 RandomPosition(Rect r);
Rect FromCenter(Vec2 center, Vec2 size);
Rect ToPositive(Rect r); // the same area, with a size that isn't negative
Rect Offset(Rect r, Vec2 v);
inline Rect Offset(Rect r, float vx, float vy) {
    return Offset(r, Vec2(vx, vy));
}
Rect Scale(Rect r, float fx, float fy); // about its centre
inline Rect Scale(Rect r, float f) {
    return Scale(r, f, f);
}
Rect Normalized(Rect r, float fx, float fy);
Rect Grown(Rect r, float left, float right, float top, float bottom);
inline Rect Grown(Rect r, Vec2 half) {
    return Grown(r, half.x, half.x, half.y, half.y);
}
inline Rect Grown(Rect r, float x, float y) {
    return Grown(r, Vec2(x, y));
}
inline Rect Grown(Rect r, float f) {
    return Grown(r, Vec2(f));
}
std::vector<Rect> Split(Rect rect, int cols, int rows);                // row by row
std::vector<std::vector<Rect>> Split2D(Rect rect, int cols, int rows); // [column][row]

// ---- boxes ----
Bounds Grown(Bounds bounds, Vec3 half);
inline Bounds Grown(Bounds bounds, float h) {
    return Grown(bounds, Vec3(h));
}
Bounds Offset(Bounds bounds, Vec3 v);
Bounds Extract(Bounds bounds, Vec3 from, Vec3 to, bool clamped); // the part between two places, given as shares
Rect AsRect(Bounds bound), AsRectTopDown(Bounds bound);          // seen along z, from above
Vec3 InnerLerp(Bounds r, float x, float y, float z), InnerLerpUnclamped(Bounds r, float x, float y, float z);
Vec3 InnerInverseLerp(Bounds r, Vec3 pos, bool clamped);
Vec3 RandomPosition(Bounds r);
Vec3 Clamp(Bounds b, Vec3 v);
bool Contains(Bounds b, Bounds another);
Bounds ToEnvelopedWorld(Bounds bounds, const Engine::Transform& transform); // around the turned box
Bounds ToEnvelopedLocal(Bounds bounds, const Engine::Transform& transform);
// How far it is to the wall from a place inside; none from outside. A ray without a direction hits nothing: 0.
std::optional<float> IntersectRayFromInside(Bounds b, Ray ray);
std::array<Plane, 6> GetPlanes(Bounds b, bool normalsInside); // left, back, down, right, forward, up
std::array<Vec3, 8> GetCorners(Bounds b);                     // x changes last, z first
std::array<std::pair<Vec3, Vec3>, 12> GetEdges(Bounds b);
float InsideDistance(Bounds b, Vec3 pos);             // to the nearest face
inline Vec3 ClosestPointToOutside(Bounds, Vec3 pos) { // as given: nobody has needed more yet
    return pos;
}

BoundsInt Encapsulate(BoundsInt b, IVec3 v);
BoundsInt Grown(BoundsInt b, IVec3 i);
inline BoundsInt Grown(BoundsInt b, int i) {
    return Grown(b, IVec3(i));
}
std::array<IVec3, 8> GetCorners(BoundsInt b);
} // namespace Tovan::MathExtensions

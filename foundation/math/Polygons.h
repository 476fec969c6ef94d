#pragma once
#include <span>
#include <vector>

#include "engine/types/Math.h"

namespace Tovan::Algorithm {
using Engine::Vec3;
// On the ground: heights don't count.
struct ConvexHull {
    // Which way p, q, r turn: 1 clockwise from above, 2 the other way, 0 straight on.
    static int Orientation(Vec3 p, Vec3 q, Vec3 r);
    // The corners of the tightest fence around the points, counter-clockwise from the leftmost; none for fewer than 3.
    static std::vector<Vec3> Compute(std::span<const Vec3> points);
};
} // namespace Tovan::Algorithm

namespace Tovan::Scripts::Tool::MeshGenerator::_2D {
using Engine::Vec2, Engine::Vec3;
// Cuts a polygon into triangles by taking off one ear after the other.
class Triangulator {
public:
    explicit Triangulator(std::vector<Vec2> points) : _points(std::move(points)) {}
    explicit Triangulator(std::span<const Vec3> points); // x and z
    // Three corners each. Of a polygon that crosses itself only those found before it gets stuck.
    std::vector<int> Triangulate() const;

private:
    bool IsEar(int a, int b, int c, const std::vector<int>& inward) const;
    std::vector<Vec2> _points;
};
} // namespace Tovan::Scripts::Tool::MeshGenerator::_2D

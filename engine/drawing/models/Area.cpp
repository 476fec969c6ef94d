#include "engine/drawing/models/Area.h"

#include <cmath>

#include "engine/drawing/models/Pen.h"

namespace Engine {
// What lies to the right of a line, seen from above along it: the inner side of a clockwise outline.
static void CutAt(Area& shape, Vec2 from, Vec2 to) {
    Vec2 way = to - from;
    auto outside = [&](Vec2 p) { return way.x * (p.y - from.y) - way.y * (p.x - from.x); };
    Area rest;
    for (std::size_t i = 0; i < shape.size(); ++i) {
        Vec2 a = shape[i], b = shape[(i + 1) % shape.size()];
        float far = outside(a), farNext = outside(b);
        if (far <= 1e-4f) rest.push_back(a);
        if ((far <= 1e-4f) != (farNext <= 1e-4f)) rest.push_back(a + (b - a) * (far / (far - farNext)));
    }
    shape = std::move(rest);
}
void CutArea(const Area& outline, float size, float gap, const std::function<void(const Area&, int, int)>& take) {
    if (outline.size() < 3) return;
    Vec2 low(INFINITY), high(-INFINITY);
    for (Vec2 point : outline) {
        low = glm::min(low, point);
        high = glm::max(high, point);
    }
    for (int x = int(std::floor(low.x / size)); float(x) * size < high.x; ++x)
        for (int z = int(std::floor(low.y / size)); float(z) * size < high.y; ++z) {
            Vec2 from = Vec2(x, z) * size + gap, to = Vec2(x + 1, z + 1) * size - gap;
            Area tile{from, {from.x, to.y}, to, {to.x, from.y}};
            for (std::size_t i = 0; i < outline.size() && tile.size() >= 3; ++i)
                CutAt(tile, outline[i], outline[(i + 1) % outline.size()]);
            if (tile.size() >= 3) take(tile, x, z);
        }
}
void DrawArea(Pen& pen, const Area& outline, float height) {
    auto at = [&](std::size_t i) { return Vec3(outline[i].x, height, outline[i].y); };
    for (std::size_t i = 1; i + 1 < outline.size(); ++i) pen.Triangle(at(0), at(i), at(i + 1));
}
void DrawPlane(Pen& pen, const Area& outline, float height) {
    constexpr float largest = 4; // fog is reckoned at the corners
    CutArea(outline, largest, 0, [&](const Area& piece, int, int) { DrawArea(pen, piece, height); });
}
} // namespace Engine

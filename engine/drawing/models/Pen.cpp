#include "engine/drawing/models/Pen.h"

#include <algorithm>
#include <glm/gtc/constants.hpp>

namespace Engine {
Color Shaded(Color color, float brightness) {
    auto part = [brightness](float value) { return std::clamp(value * brightness, 0.f, 1.f); };
    return {part(color.r), part(color.g), part(color.b), color.a};
}
float Chance(int seed) {
    auto n = std::uint32_t(seed);
    n = (n << 13) ^ n;
    n = n * (n * n * 15731 + 789221) + 1376312589;
    return float(n & 0xfffffff) / float(0xfffffff);
}
Mat4 PlacedAt(Vec3 at, Vec3 turn, float scale) {
    Mat4 place = turn == Vec3(0) ? Mat4(1) : glm::mat4_cast(QuatFromEuler(turn));
    for (int axis = 0; axis < 3; ++axis) place[axis] *= scale;
    place[3] = Vec4(at, 1);
    return place;
}
void Join(Solid& whole, const Solid& part) {
    auto first = std::uint32_t(whole.corners.size());
    whole.corners.insert(whole.corners.end(), part.corners.begin(), part.corners.end());
    for (std::uint32_t index : part.triangles) whole.triangles.push_back(first + index);
}
bool BoundsOf(const Solid& solid, Vec3& low, Vec3& high, float below) {
    low = Vec3(INFINITY);
    high = Vec3(-INFINITY);
    for (const Corner& corner : solid.corners) {
        if (corner.position.y >= below) continue;
        low = glm::min(low, corner.position);
        high = glm::max(high, corner.position);
    }
    return low.x <= high.x;
}

void Pen::MoveTo(const Mat4& newPlace) {
    place = newPlace;
    isMirrored = glm::determinant(glm::mat3(place)) < 0;
}
std::uint32_t Pen::Put(Vec3 position, Vec3 normal, float shade) {
    auto byte = [](float value) { return std::uint8_t(std::clamp(value, 0.f, 1.f) * 255); };
    Corner& corner = solid->corners.emplace_back();
    corner.position = position;
    for (int axis = 0; axis < 3; ++axis) corner.normal[std::size_t(axis)] = std::int8_t(normal[axis] * 127);
    corner.color = {byte(color.r * shade), byte(color.g * shade), byte(color.b * shade), byte(color.a)};
    corner.bone = bone;
    corner.tint = tint;
    corner.glow = glow;
    corner.shade = byte(shade);
    return std::uint32_t(solid->corners.size() - 1);
}
void Pen::Face(std::uint32_t a, std::uint32_t b, std::uint32_t last) {
    if (isMirrored) std::swap(a, b);
    for (std::uint32_t corner : {a, b, last}) solid->triangles.push_back(corner);
}
Vec3 Pen::Normal(Vec3 a, Vec3 b, Vec3 c) const {
    Vec3 normal = glm::cross(b - a, c - a);
    float length = glm::length(normal);
    if (length <= 1e-10f) return {0, isMirrored ? -1 : 1, 0};
    return normal / (isMirrored ? -length : length);
}

// ---- single faces ----
void Pen::Triangle(Vec3 a, Vec3 b, Vec3 c, float shade) {
    a = In(a), b = In(b), c = In(c);
    if (glm::length(glm::cross(b - a, c - a)) < 1e-10f) return;
    Vec3 normal = Normal(a, b, c);
    std::uint32_t first = Put(a, normal, shade), second = Put(b, normal, shade);
    Face(first, second, Put(c, normal, shade));
}
void Pen::Quad(Vec3 a, Vec3 b, Vec3 c, Vec3 d, float shade) {
    a = In(a), b = In(b), c = In(c), d = In(d);
    Vec3 normal = glm::length(b - a) < 1e-5f ? Normal(a, c, d) : Normal(a, b, c);
    std::uint32_t first = Put(a, normal, shade);
    for (Vec3 corner : {b, c, d}) Put(corner, normal, shade);
    Face(first + 1, first + 2, first);
    Face(first + 2, first + 3, first);
}

// ---- rings ----
static bool IsPoint(span<const Vec3> ring) {
    return glm::length(ring[0] - ring[ring.size() / 2]) < 2e-4f;
}
void Pen::Skin(span<const Vec3> corners, std::size_t sides, bool caps) {
    static vector<Vec3> placed;
    if (sides < 3 || corners.size() < 2 * sides) return;
    float foot = INFINITY, top = -INFINITY;
    placed.clear();
    for (Vec3 corner : corners) {
        placed.push_back(In(corner));
        foot = std::min(foot, corner.y);
        top = std::max(top, corner.y);
    }
    auto shadeAt = [&](float y) {
        if (low >= 1) return 1.f;
        return glm::mix(low, 1.f, std::clamp((y - foot) / std::max(top - foot, 1e-4f) * 1.6f, 0.f, 1.f));
    };
    auto first = std::uint32_t(solid->corners.size());
    std::size_t rings = corners.size() / sides;
    for (std::size_t ring = 0; ring < rings; ++ring)
        for (std::size_t side = 0; side < sides; ++side) {
            std::size_t here = ring * sides + side, next = ring * sides + (side + 1) % sides;
            if (ring + 1 == rings) {
                Put(placed[here], Normal(placed[here - side], placed[here - side + 1], placed[here - side + 2]),
                    shadeAt(corners[here].y));
                continue;
            }
            Vec3 a = placed[here], above = placed[next + sides], beside = placed[here + sides];
            bool isPointed = glm::length(glm::cross(above - a, beside - a)) < 1e-9f;
            Vec3 normal = isPointed ? Normal(a, placed[next], above) : Normal(a, above, beside);
            Put(a, normal, shadeAt((corners[here].y + corners[next + sides].y) / 2));
        }
    SkinSides(corners, sides, first);
    if (caps) SkinCaps(corners, sides, first, shadeAt(corners[0].y));
}
void Pen::SkinSides(span<const Vec3> corners, std::size_t sides, std::uint32_t first) {
    auto count = std::uint32_t(sides);
    for (std::size_t ring = 0; ring + 1 < corners.size() / sides; ++ring) {
        bool isPoint = IsPoint(corners.subspan(ring * sides, sides));
        bool endsInPoint = IsPoint(corners.subspan((ring + 1) * sides, sides));
        for (std::uint32_t side = 0; side < count; ++side) {
            std::uint32_t here = first + std::uint32_t(ring) * count + side;
            std::uint32_t next = here - side + (side + 1) % count;
            if (!isPoint) Face(next, next + count, here);
            if (!endsInPoint) Face(next + count, here + count, here);
        }
    }
}
void Pen::SkinCaps(span<const Vec3> corners, std::size_t sides, std::uint32_t first, float footShade) {
    auto count = std::uint32_t(sides);
    std::uint32_t last = first + std::uint32_t(corners.size()) - count;
    if (!IsPoint(corners.last(sides)))
        for (std::uint32_t side = 1; side + 1 < count; ++side) Face(last + side, last + side + 1, last);
    if (IsPoint(corners.first(sides))) return;
    std::uint32_t foot = Put(In(corners[0]), Normal(In(corners[0]), In(corners[2]), In(corners[1])), footShade);
    for (std::uint32_t side = 1; side + 1 < count; ++side) Face(first + side + 1, first + side, foot);
}
void Pen::Loft(span<const Ring> rings, const LoftStyle& style) {
    static vector<Vec2> outline;
    static vector<Vec3> corners;
    bool isBox = style.sides == 4 && style.turn < 0; // its corners lie on the rectangle of the half sizes
    float start = style.turn >= 0 ? style.turn : glm::pi<float>() / float(style.sides);
    outline.clear();
    for (int side = 0; side < style.sides; ++side) {
        float angle = start + float(side) * glm::two_pi<float>() / float(style.sides);
        Vec2 corner = Vec2(std::cos(angle), std::sin(angle)) * (isBox ? glm::root_two<float>() : 1);
        if (style.square < 1) corner = glm::sign(corner) * glm::pow(glm::abs(corner), Vec2(style.square));
        outline.push_back(corner);
    }
    corners.clear();
    for (const Ring& ring : rings)
        for (Vec2 corner : outline) corners.push_back(ring.at + ring.side * corner.x + ring.up * corner.y);
    Skin(corners, std::size_t(style.sides), style.caps);
}
void Pen::Tube(span<const Vec3> points, span<const float> radii, const TubeStyle& style) {
    static vector<Ring> rings;
    rings.clear();
    Vec3 up = style.up;
    for (std::size_t i = 0; i < points.size(); ++i) {
        Vec3 ahead = Normalized(points[std::min(i + 1, points.size() - 1)] - points[i ? i - 1 : 0]);
        Vec3 side = glm::cross(up, ahead);
        if (glm::length(side) < 0.05f) side = glm::cross(Vec3(0.1f, 0.2f, 1), ahead);
        side = Normalized(side);
        up = Normalized(glm::cross(ahead, side));
        float radius = radii[std::min(i, radii.size() - 1)];
        rings.push_back({points[i], side * radius, up * radius * style.flat});
    }
    Loft(rings, {.sides = style.sides});
}

// ---- solids ----
void Pen::Box(Vec3 middle, Vec3 size, float bevel) {
    Vec3 half = size * 0.5f, foot = middle - Vec3(0, half.y, 0), top = middle + Vec3(0, half.y, 0);
    auto ring = [half](Vec3 at, float inside) { return Ring{at, {0, 0, half.z - inside}, {half.x - inside, 0, 0}}; };
    if (bevel > 0)
        Loft({ring(foot, 0), ring(top - Vec3(0, bevel, 0), 0), ring(top, bevel)}, {.sides = 4});
    else
        Loft({ring(foot, 0), ring(top, 0)}, {.sides = 4});
}
void Pen::Ball(Vec3 middle, Vec3 radii, int sides, int rows) {
    vector<Ring> rings;
    for (int row = 0; row <= rows; ++row) {
        float angle = float(row) * glm::pi<float>() / float(rows);
        float wide = row == 0 || row == rows ? 0 : std::sin(angle);
        rings.push_back(
            {middle - Vec3(0, std::cos(angle) * radii.y, 0), {0, 0, radii.z * wide}, {radii.x * wide, 0, 0}});
    }
    Loft(rings, {.sides = sides, .caps = false});
}
void Pen::Bone(Vec3 from, Vec3 to, float fromRadius, float toRadius, int sides) {
    Vec3 way = to - from, ahead = way / std::max(glm::length(way), 1e-5f);
    auto at = [&](float share) { return from + way * share; };
    Tube({from - ahead * fromRadius * 0.55f, at(0.07f), at(0.3f), at(0.72f), at(0.93f), to + ahead * toRadius * 0.55f},
         {fromRadius * 0.8f, fromRadius * 1.3f, fromRadius * 0.78f, toRadius * 0.78f, toRadius * 1.3f, toRadius * 0.8f},
         {.sides = sides, .up = {0.2f, 0, 1}});
}
} // namespace Engine

#include <gtest/gtest.h>

#include "foundation/math/Math2DUtils.h"
#include "foundation/math/Math3DUtils.h"
#include "foundation/math/Polygons.h"
#include "foundation/math/Vectors.h"
#include "tests/support/TestWorld.h"

using namespace Tovan;
using namespace Tovan::MathExtensions;
using Math2DUtils::Polygon;

static void ExpectNear(Vec2 a, Vec2 b) {
    EXPECT_LT(glm::length(a - b), 1e-4f) << a.x << " " << a.y << ", not " << b.x << " " << b.y;
}
static void ExpectNear(Vec3 a, Vec3 b) {
    EXPECT_LT(glm::length(a - b), 1e-4f) << a.x << " " << a.y << " " << a.z << ", not " << b.x << " " << b.y << " "
                                         << b.z;
}
static double AreaOf(const Polygon& poly) {
    double area = 0;
    for (std::size_t i = 0, j = poly.size() - 1; i < poly.size(); j = i++)
        area += double(poly[j].x) * poly[i].y - double(poly[i].x) * poly[j].y;
    return area / 2;
}

TEST(Vectors, ExtendGlm) {
    EXPECT_EQ(Rounded(Vec3(0.5f, 1.5f, -2.5f)), IVec3(0, 2, -2));
    EXPECT_EQ(Floored(Vec2(-0.5f, INFINITY)), IVec2(-1, std::numeric_limits<int>::max()));
    EXPECT_TRUE(IsZero<2>({0.000009f, 0}));
    EXPECT_FALSE(IsZero<2>({0.00001f, 0}));
    EXPECT_EQ(Set<3>({1, 2, 3}, Axis::X | Axis::Z, 7), Vec3(7, 2, 7));
    EXPECT_EQ(Clamp<2>({5, 5}, {3, 0}, {1, 9}), Vec2(1, 5));
    ExpectNear(Rotate({1, 0}, 90), Vec2(0, 1));
    EXPECT_EQ(Scale(Mat4({3, 4, 0, 0}, {0, 1, 0, 0}, {0, 0, 2, 0}, {7, 8, 9, 1})), Vec3(5, 1, 2));
    EXPECT_EQ(Multiply("-10", "0.15"), "-1");
    EXPECT_EQ(Multiply("1" + std::string(40, '0'), "-0.5"), "-5" + std::string(39, '0'));
    EXPECT_EQ(LerpTo("100", "200", "0.5"), "150");
    EXPECT_THROW(Multiply("ten", "1"), std::invalid_argument);
}

TEST(Rectangles, GrowSplitAndContain) {
    Rect unit{0, 0, 1, 1};
    EXPECT_FALSE(Contains(unit, unit)) << "its far edges are outside";
    EXPECT_TRUE(Overlaps({0, 0, 2, 2}, {2, 0, 2, 2}, true));
    EXPECT_FALSE(Overlaps({0, 0, 2, 2}, {2, 0, 2, 2}, false));
    EXPECT_EQ(Encapsulate(RectInt{0, 0, 2, 2}, 5, -1), (RectInt{0, -1, 5, 3}));
    EXPECT_EQ(Split({0, 0, 10, 4}, 0, 2), (std::vector<Rect>{{0, 0, 10, 2}, {0, 2, 10, 2}}));
    EXPECT_EQ(Split2D({0, 0, 4, 4}, 2, 2)[1][0], (Rect{2, 0, 2, 2}));
    EXPECT_EQ(ToPositive({5, 0, -3, 1}), (Rect{2, 0, 3, 1}));
    EXPECT_EQ(Grown(unit, 1, 2, 3, 4), (Rect{-1, -4, 4, 8}));
    EXPECT_EQ(InnerInverseLerp(Rect{3, 0, 0, 2}, 9, 1), Vec2(0, 0.5f));
}
TEST(Boxes, KnowTheirWalls) {
    Bounds unit{Vec3(0), Vec3(0.5f)};
    EXPECT_EQ(IntersectRayFromInside(unit, {Vec3(0), {1, 0, 0}}), 0.5f);
    EXPECT_EQ(IntersectRayFromInside(unit, {Vec3(0), Vec3(0)}), 0.f);
    EXPECT_FALSE(IntersectRayFromInside(unit, {Vec3(3), {1, 0, 0}}));
    EXPECT_EQ(InsideDistance(unit, {0.25f, 0, 0}), 0.25f);
    for (auto& [a, b] : GetEdges(unit)) EXPECT_EQ(glm::length(a - b), 1);
    EXPECT_EQ(Encapsulate(BoundsInt{IVec3(0), IVec3(2)}, {5, -1, 1}), (BoundsInt{{0, -1, 0}, {5, 3, 2}}));
    EXPECT_EQ(Extract(unit, Vec3(-9), Vec3(0.5f), true), (Bounds{Vec3(-0.25f), Vec3(0.25f)}));
}

TEST(Plane, LinesAndSegments) {
    using namespace Math2DUtils;
    struct Case {
        Vec2 a, b, c, d;
        std::optional<Vec2> crossing;
        float squared;
    };
    const Case cases[] = {{{0, 0}, {2, 2}, {0, 2}, {2, 0}, Vec2(1, 1), 0},
                          {{2, 1}, {7, 10}, {0, 6}, {9, 6}, Vec2(4.7777777f, 6), 0}, // level: its height is exact
                          {{1, -1}, {1, 5}, {0, 0.1f}, {3, 0.1f}, Vec2(1, 0.1f), 0},
                          {{0, 0}, {1, 0}, {2, 0}, {3, 0}, {}, 1}, // on one line, with a gap
                          {{0, 0}, {2, 0}, {1, 0}, {3, 0}, {}, 0},
                          {{0, 0}, {1, 0}, {0, 2}, {1, 2}, {}, 4},
                          {{0, 0}, {0, 0}, {3, 4}, {3, 9}, {}, 25}};
    for (auto& [a, b, c, d, crossing, squared] : cases) {
        auto found = SegmentsIntersect(a, b, c, d).intersect;
        EXPECT_EQ(found.has_value(), crossing.has_value());
        if (found && crossing) ExpectNear(*found, *crossing);
        EXPECT_EQ(SegmentToSegmentSquared(a, b, c, d), squared);
    }
    for (auto [point, isOn] : {std::pair(Vec2(1, 0), true), {Vec2(3, 0), false}, {Vec2(1, 0.1f), false}})
        EXPECT_EQ(IsPointOnSegment(point, {0, 0}, {2, 0}), isOn);
    EXPECT_TRUE(IsPointOnSegment({1, 1}, {0, 0}, {2, 2}));
    EXPECT_FALSE(AreParallel(glm::ivec2(2, 1), glm::ivec2(1, 0)));
    EXPECT_EQ(ClosestPointOnSegment({5, 5}, {0, 0}, {0, 2}), Vec2(0, 2));
    Utilities::LineEquation line{Vec3(0), {1, 2, 0}};
    EXPECT_EQ(line.EvaluateAt({}, 4.f, {}), Vec3(2, 4, 0));
    EXPECT_FALSE(line.EvaluateAt({}, {}, 1.f));
    EXPECT_EQ(line.ToString(), "l : (0, 0, 0) + k(1, 2, 0)");
}
TEST(Plane, Polygons) {
    using namespace Math2DUtils;
    Polygon square{{0, 0}, {0, 1}, {1, 1}, {1, 0}}, reversed(square.rbegin(), square.rend());
    EXPECT_TRUE(IsPolyClockwise(square));
    EXPECT_FALSE(IsPolyClockwise(reversed));
    EXPECT_EQ(GetPolyOutwards(square).size(), 4u);
    for (std::size_t i = 0; i < 4; ++i) {
        ExpectNear(GetPolyOutwards(square)[i], square[i] * 2.f - Vec2(1));
        ExpectNear(GetPolyOutwards(reversed)[i], reversed[i] * 2.f - Vec2(1));
    }
    EXPECT_TRUE(IsPointInPoly({0.5f, 0.5f}, square));
    EXPECT_FALSE(IsPointInPoly({1.5f, 0.5f}, square, true));
    EXPECT_FALSE(IsPointInPoly({0, 0}, Polygon()));
    EXPECT_EQ(SegmentPolyIntersect({-1, 0.5f}, {2, 0.5f}, square).size(), 2u);
    EXPECT_NEAR(std::abs(AreaOf(ExpandPolyline(Polygon{{0, 0}, {4, 0}}, 0.5f))), 4, 1e-4);

    Polygon bowTie{{0, 0}, {4, 4}, {4, 0}, {0, 4}}, clean = RemovePolygonIntersections(bowTie);
    EXPECT_EQ(clean.size(), 3u);
    EXPECT_GT(std::abs(AreaOf(clean)), 1);
    EXPECT_EQ(RemovePolygonIntersections(square), square);

    for (Vec2 off : {Vec2(2, 1), Vec2(2, 0), Vec2(2, -1), Vec2(0, 3), Vec2(0), Vec2(0, -3), Vec2(-1, 0), Vec2(-1, 2)}) {
        double swept = 1 + std::abs(off.x) + std::abs(off.y); // of a unit square
        EXPECT_NEAR(-AreaOf(RectOffsetIntoPolygon({0, 0, 1, 1}, off)), swept, 1e-4) << off.x << " " << off.y;
    }
}
TEST(Plane, HullsHoldAllPoints) {
    using Algorithm::ConvexHull;
    std::vector<Vec3> edge{{0, 0, 1}, {0, 0, 2}, {0, 5, 0}, {1, 0, 0}, {0, 9, 0}}; // begins in the middle of a side
    EXPECT_EQ(ConvexHull::Compute(edge), (std::vector<Vec3>{{0, 5, 0}, {1, 0, 0}, {0, 0, 2}}));
    EXPECT_EQ(ConvexHull::Compute(std::vector<Vec3>{{0, 0, 0}, {1, 0, 1}, {2, 0, 2}}).size(), 2u);
    EXPECT_TRUE(ConvexHull::Compute(std::vector<Vec3>(2)).empty());
    std::vector<Vec3> points;
    for (int i = 0; i < 500; ++i) points.emplace_back(Engine::Random::Range(0, 20), 0, Engine::Random::Range(0, 20));
    auto hull = ConvexHull::Compute(points);
    for (std::size_t i = 0; i < hull.size(); ++i)
        for (Vec3 point : points) EXPECT_NE(ConvexHull::Orientation(hull[i], hull[(i + 1) % hull.size()], point), 1);
}
TEST(Plane, TrianglesFillTheirPolygon) {
    using Scripts::Tool::MeshGenerator::_2D::Triangulator;
    auto check = [](Polygon poly) {
        for (int turned = 0; turned < 2; ++turned) {
            auto corners = Triangulator(poly).Triangulate();
            ASSERT_EQ(corners.size(), 3 * (poly.size() - 2));
            double area = 0;
            for (std::size_t i = 0; i < corners.size(); i += 3) {
                double one = AreaOf({poly[std::size_t(corners[i])], poly[std::size_t(corners[i + 1])],
                                     poly[std::size_t(corners[i + 2])]});
                EXPECT_LT(one, 0) << "all turn the same way";
                area += one;
            }
            EXPECT_NEAR(-area, std::abs(AreaOf(poly)), 1e-3);
            std::reverse(poly.begin(), poly.end());
        }
    };
    check({{0, 0}, {1, 0}, {1, 1}, {0, 1}});
    check({{0, 0}, {4, 0}, {4, 4}, {2, 1}, {0, 4}});
    Polygon star;
    for (int i = 0; i < 60; ++i) star.push_back(Rotate({i % 2 ? 3.f : 1.f, 0}, float(i) * 6));
    check(star);
    EXPECT_TRUE(Triangulator(Polygon{{0, 0}, {1, 1}, {2, 2}}).Triangulate().empty());
    EXPECT_LT(Triangulator(Polygon{{0, 0}, {4, 4}, {4, 0}, {0, 4}}).Triangulate().size(), 7u)
        << "ends, though it crosses itself";
}

TEST(Space, SegmentsAreAsFarApartAsTheyAre) {
    using namespace Math3DUtils;
    auto path = SegmentsShortestPath({0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {1, 1, 0});
    EXPECT_EQ(path.squared, 1);
    EXPECT_EQ(path.r1 + path.r2, 0);
    Engine::Random::Seed(3);
    auto anywhere = [] {
        return Vec3(Engine::Random::Range(-5.f, 5.f), Engine::Random::Range(-5.f, 5.f),
                    Engine::Random::Range(-5.f, 5.f));
    };
    for (int i = 0; i < 400; ++i) { // every other pair is parallel
        Vec3 a = anywhere(), b = anywhere(), c = anywhere(),
             d = i % 2 ? anywhere() : c + (b - a) * Engine::Random::Range(-2.f, 2.f);
        float least = INFINITY;
        for (int step = 0; step <= 400; ++step) {
            Vec3 point = glm::mix(a, b, float(step) / 400), way = point - ClosestPointOnSegment(point, c, d).point;
            least = std::min(least, glm::dot(way, way));
        }
        EXPECT_NEAR(std::sqrt(SegmentsShortestPath(a, b, c, d).squared), std::sqrt(least), 0.05f);
    }
    EXPECT_EQ(SegmentsApproxIntersect({0, 0, 0}, {2, 0, 0}, {1, -1, 1}, {1, 1, 1}), Vec3(1, 0, 0.5f));
    EXPECT_FALSE(SegmentsApproxIntersect({0, 0, 0}, {1, 0, 0}, {0, 1, 0}, {1, 1, 0}));
    ExpectNear(ProjectForward({1, 1, 0}, {3, 0, 0}), Vec3(1, 0, 0));
    EXPECT_EQ(ProjectForward({-1, 0, 0}, {1, 0, 0}), Vec3(0));
}
TEST(Space, PointsBoxesAndMatrices) {
    using namespace Math3DUtils;
    for (int i = 0; i < 200; ++i) { // an upright triangle: seen from above it is a line
        Vec3 point = RandomPointInTriangle({0, 0, 0}, {1, 0, 0}, {0, 1, 0});
        EXPECT_TRUE(point.x >= 0 && point.y >= 0 && point.x + point.y < 1.0001f);
    }
    EXPECT_EQ(UnionBounds({}), Bounds());
    EXPECT_EQ(GetBounds(std::array{IVec3(0), IVec3(2, 3, 4)}).size, IVec3(2, 3, 4));
    std::vector<int> rows{0, 1, 2};
    auto nearest = GetNearestPositionOnSegments<Vec3>(
        {1, 0.5f, 0}, rows, [](int row) { return std::array{std::pair(Vec3(0, row, 0), Vec3(4, row, 0))}; },
        [](Vec3 end) { return end; });
    EXPECT_EQ(nearest.pos, Vec3(1, 1, 0)) << "of two equally near ones the last";
    EXPECT_EQ(nearest.factor, 0.25f);

    TestWorld test;
    auto *top = Engine::Create("top"), *middle = Engine::Create("middle", top->transform),
         *low = Engine::Create("low", middle->transform);
    top->transform->SetLocalPosition({9, 9, 9});
    middle->transform->SetLocalScale(Vec3(2));
    middle->transform->SetLocalEuler({0, 90, 0});
    low->transform->SetLocalPosition({1, 0, 0});
    Vec3 expected = top->transform->ToLocal(low->transform->ToWorld({0, 0, 1}));
    ExpectNear(Vec3(ChildToParentMatrix(*low->transform, *top->transform) * Engine::Vec4(0, 0, 1, 1)), expected);
    EXPECT_EQ(ChildToParentMatrix(*low->transform, *middle->transform, false), Mat4(1));
}

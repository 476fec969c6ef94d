#include <gtest/gtest.h>

#include <numeric>

#include "foundation/math/Numerics.h"
#include "foundation/math/Pathfindings.h"
#include "foundation/math/Sides.h"

using namespace Tovan;

TEST(Numerics, WrapAndBounce) {
    using namespace Numerics;
    EXPECT_EQ(Repeat(-1, 5), 4);
    EXPECT_EQ(Repeat(3, 0), 0);
    EXPECT_EQ(PingPong(4.f, 3), 2);
    EXPECT_EQ(PingPong(-1.f, 3), 1);
    struct Case {
        double place, repeated, bounced;
    };
    for (auto [place, repeated, bounced] :
         {Case{2.25, 0.25, 0.25}, {-2, 1, 0}, {-1, 1, 1}, {-0.75, 0.25, 0.75}, {1.25, 0.25, 0.75}, {3, 0, 1}}) {
        EXPECT_EQ(Repeat(place, 0., 1.), repeated) << place;
        EXPECT_EQ(PingPong(place, 0., 1.), bounced) << place;
    }
    EXPECT_EQ(StepSnap(0, 10, 6.3f, 5), 7.5f);
    EXPECT_EQ(PositiveIntPow(2, 3), 8);
    EXPECT_EQ(PositiveIntPow(2.5, 0), 1);
    EXPECT_EQ(InverseLerp(2, 2, 3), 1);
    EXPECT_EQ(Clamp(5, 7, 3), 3);
}
TEST(Numerics, FitAndShare) {
    using namespace Numerics;
    auto fits = CalculateIdealCount(100, 10, 30, 5), tooMany = CalculateIdealCount(100, 10, 30, 20);
    EXPECT_TRUE(fits.count == 5 && fits.size == 20 && fits.isDefault);
    EXPECT_TRUE(tooMany.count == 10 && !tooMany.isDefault);
    EXPECT_EQ(CalculateIdealCount(100, 0, NAN, 7).count, 7);
    EXPECT_EQ(CalculateIdealCount(10, 1.5f, 2), Coords(5, 3));
    EXPECT_GE(CalculateIdealCount(7, 1.2345f, 1.2346f).x, 1) << "ends, though no shape fits";
    auto values = CalculateBasicStatistics(std::array{1.f, 3.f});
    EXPECT_TRUE(values.mean == 2 && values.variance == 1 && values.stdDev == 1);

    std::string walk;
    Recoords1D1D(4, {1, 1, 2, 2},
                 [&walk](int whole, int own) { walk += std::to_string(whole) + ":" + std::to_string(own) + " "; });
    EXPECT_EQ(walk, "5:0 9:2 6:1 10:3 ");

    Engine::OrderedMap<char, float> having;
    having['B'] = 4, having['A'] = 0, having['C'] = 10;
    auto shares = EquityDistribute(10, having);
    EXPECT_EQ(shares['A'], 7);
    EXPECT_EQ(shares['B'], 3);
    EXPECT_EQ(shares['C'], 0);
    EXPECT_TRUE(EquityDistribute(NAN, having).empty());
    std::vector<char> people{'A', 'B', 'C'};
    auto most = [](const char& who) { return who == 'A' ? 1 : 9; };
    auto turns = OrderedDistribute<char>(people, 5, most);
    EXPECT_TRUE(turns['A'] == 1 && turns['B'] == 2 && turns['C'] == 2);
    EXPECT_EQ(OrderedDistribute<char>(people, 99, [](const char&) { return 1; })['C'], 1);
}
TEST(Numerics, RangesTakeTheirEndsInAnyOrder) {
    using namespace Common;
    EXPECT_EQ((RangeInteger{{10, 0}}.Lerp(0.5f)), 5);
    EXPECT_EQ((RangeInteger{{0, 10}}.Lerp(0.25f)), 2);
    EXPECT_EQ((RangeFloat{{2, 2}}.InverseLerp(3)), 0);
    EXPECT_EQ((RangeDouble{{2, 2}}.InverseLerp(3)), 1);
    EXPECT_EQ((RangeDouble{{1.5, 3}}.ToString()), "1.50 - 3.00");
    std::set<int> picked;
    for (int i = 0; i < 200; ++i) picked.insert(RangeInteger{{3, 1}}.Rnd());
    EXPECT_EQ(picked, (std::set{1, 2, 3}));
}

TEST(Sides, TurnAndName) {
    using namespace Common;
    using namespace Side3DExtensions;
    for (Side3D side : AllSides) {
        EXPECT_EQ(Dir(Flip(side)), -Dir(side));
        EXPECT_EQ(FromDirExact(Dir(side)), side);
        EXPECT_EQ(FromDir(Vec3(Dir(side)) + Vec3(0.1f)), side);
        EXPECT_EQ(XZCW(XZCW(XZCW(XZCW(side)))), side);
        EXPECT_EQ(glm::abs(Dir(side)), AxisUtils::Dir(GetAxis(side)));
    }
    EXPECT_EQ(XZCW(Side3D::Front), Side3D::Right);
    EXPECT_EQ(FromDir({1, 1, 0}), Side3D::None);
    EXPECT_EQ(Flip(Side3D(9)), Side3D::None);
    EXPECT_EQ(GetAxisExact(Side3D::Left), Axis(0));
    EXPECT_TRUE(IsDir(Side3D::Top, {0, 1, 1}, 45.01f));
    EXPECT_EQ(AxisUtils::Separate(Axis::Z | Axis::X), (std::vector{Axis::X, Axis::Z}));
    EXPECT_EQ(AxisUtils::GetValue(Axis::X | Axis::Y, Vec3(1)), 0);
}

// A 4 x 4 field with a wall; nodes are 0 to 15.
TEST(Pathfindings, FindTheCheapestWay) {
    using Utilities::Pathfindings;
    auto neighbors = [](int node) {
        std::vector<int> next;
        for (int way : {1, 4, -1, -4}) {
            int to = node + way;
            bool leaves = to < 0 || to > 15 || (std::abs(way) == 1 && to / 4 != node / 4);
            if (!leaves && to != 5 && to != 9 && to != 13) next.push_back(to);
        }
        return next;
    };
    EXPECT_EQ(Pathfindings::AStar(12, 14, neighbors), (std::vector{12, 8, 4, 0, 1, 2, 6, 10, 14}));
    EXPECT_EQ(Pathfindings::AStar(3, 3, neighbors), (std::vector{3}));
    EXPECT_TRUE(Pathfindings::AStar(0, 5, neighbors).empty());
    auto dear = [](int, int to) { return to == 2 ? 9.f : 1.f; };
    auto apart = [](int a, int b) { return float(std::abs(a / 4 - b / 4) + std::abs(a % 4 - b % 4)); };
    EXPECT_EQ(Pathfindings::AStar(1, 6, neighbors, dear, apart).size(), 3u) << "there is no other way";
    EXPECT_EQ(Pathfindings::ShortestPath(
                  0, [](int node) { return node % 4 == 3; }, neighbors)
                  .back(),
              3);
}

#include "app/TimerHandler.h"

#include <gtest/gtest.h>

#include "foundation/TimeUtils.h"
#include "tests/support/TestWorld.h"

using namespace Tovan;

TEST(Timers, PeriodsFollowEachOther) {
    TestWorld test;
    double now = TimeUtils::CurrentSeconds(), today = now - TimeUtils::DayOffset(Engine::Time::LocalTicks());
    TimerHandler daily(false, true, 86400);
    EXPECT_EQ(daily.CheckPoint, today);
    EXPECT_NEAR(daily.Remaining(), TimeUtils::TillMidnightTime(), 1e-3);

    struct Case {
        double begun, expected; // seconds before now
    };
    for (auto [begun, expected] : {Case{25, 5}, {20, 10}, {5, 5}, {0, 10}, {1e6 + 3, 3}}) {
        TimerHandler handler(false, false, 10, now - begun);
        handler.UpdateCheckPoint(false);
        EXPECT_NEAR(now - *handler.CheckPoint, expected, 1e-3) << begun;
    }
    TimerHandler trusted(true, false, 10);
    EXPECT_FALSE(trusted.CheckPoint) << "it waits for a trusted clock";
    trusted.Clock.CurrentState = TimeController::State::Synced;
    trusted.Clock.Changed(trusted.Clock);
    EXPECT_TRUE(trusted.CheckPoint);
    trusted.Clock.CurrentState = TimeController::State::None;
}

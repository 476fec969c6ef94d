#include "engine/input/Input.h"

#include <gtest/gtest.h>

#include "engine/drawing/Screen.h"
#include "tests/support/TestWorld.h"

using namespace Engine;

namespace {
struct FingerLog : Component { // hears of fingers from its OnCreate on
    string told;
    void OnCreate() override {
        Input::onDown.Add(this, &FingerLog::Down);
        Input::onMove.Add(this, &FingerLog::Move);
        Input::onUp.Add(this, &FingerLog::Up);
        Input::onTap.Add(this, &FingerLog::Tap);
    }
    void OnUpdate() override { told += '|'; }
    void Down(const Finger&) { told += 'D'; }
    void Move(const Finger&) { told += 'm'; }
    void Up(const Finger& finger) { told += finger.cancelled ? 'X' : 'U'; }
    void Tap(const Finger&) { told += 'T'; }
    static void Describe(TypeBuilder<FingerLog>& type) { type.Base<Component>(); }
};
REGISTER_TYPE(FingerLog);
} // namespace

TEST(Input, EachDownGetsOneUp) {
    TestWorld test;
    auto* log = Create("log")->Add<FingerLog>();
    test.Frames(1);
    log->told.clear();

    Input::PutTouch(0, true, {5, 5}); // shorter than a frame
    Input::PutTouch(0, false, {5, 5});
    test.Frames(3);
    EXPECT_EQ(log->told, "Dm|UT||");

    log->told.clear();
    Input::PutTouch(0, true, {5, 5});
    test.Frames(2); // without a movement
    Input::PutTouch(0, true, {900, 5});
    Input::PutTouch(0, false, {900, 5});
    test.Frames(2);
    EXPECT_EQ(log->told, "Dm|m|U||") << "a swipe is no tap";

    log->told.clear();
    Input::PutTouch(0, true, {5, 5});
    test.Frames(1);
    Input::ReleaseAll();
    Input::ReleaseAll();
    Input::PutTouch(0, false, {5, 5}); // the window sends it late
    test.Frames(1);
    EXPECT_EQ(log->told, "Dm|X|");

    log->told.clear();
    Input::SetMultiTouch(false);
    Input::PutTouch(0, true, {5, 5});
    Input::PutTouch(1, true, {5, 5});
    test.Frames(1);
    EXPECT_EQ(Input::FingerCount(), 1);
    Input::PutTouch(0, false, {5, 5});
    Input::PutTouch(1, true, {6, 5}); // still no finger of the game's
    test.Frames(1);
    Input::PutTouch(1, false, {5, 5});
    test.Frames(1);
    EXPECT_EQ(log->told, "Dm|UT||");
}
TEST(Input, KeysAndButtonsForOneFrame) {
    TestWorld test;
    Input::PutKey(keyBack, true);
    Input::PutKey(keyBack, true); // a held key repeats
    Input::PutKey(keyBack, false);
    Input::PutTouch(mouseFinger, true, {7, 8});
    test.Frames(1);
    EXPECT_TRUE(Input::Key(keyBack) && Input::KeyDown(keyBack) && !Input::KeyUp(keyBack));
    EXPECT_TRUE(Input::MouseDown() && !Input::TouchBegan() && !Input::FingerCount());
    test.Frames(1);
    EXPECT_TRUE(!Input::Key(keyBack) && !Input::KeyDown(keyBack) && Input::KeyUp(keyBack));
    EXPECT_FALSE(Input::MouseDown());
    test.Frames(1);
    EXPECT_FALSE(Input::KeyUp(keyBack));
}
TEST(Input, DeltaFitsTheReferenceScreen) {
    TestWorld test;
    Screen::Set({540, 960});
    struct Mover {
        Vec2 way{0};
    } mover;
    Input::onMove.Add(&mover, [&mover](const Finger& finger) { mover.way += finger.delta; });
    Input::PutTouch(0, true, {0, 0});
    test.Frames(1);
    Input::PutTouch(0, true, {10, 0});
    test.Frames(3);
    EXPECT_EQ(mover.way, Vec2(20, 0));
    Screen::Set({1080, 1920});
}

#include "tests/support/TestWorld.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {
string told;
int alive = 0;
struct Trace { // a local of a routine: freed exactly once
    Trace() { ++alive; }
    Trace(const Trace&) { ++alive; }
    ~Trace() { --alive; }
    string pad = "some text that does not fit into a short string";
};
struct Teller : Component {
    bool flag = false;
    string text;
    Routine Simple() {
        Trace trace;
        told += "a";
        co_await Seconds(0.5f);
        told += "b";
    }
    Routine Inner(string what) {
        Trace trace;
        told += "<" + what;
        co_await NextFrame();
        told += ">";
    }
    Routine Outer() {
        Trace trace;
        co_await Inner("x");
        co_await Inner("y");
        told += "!";
    }
    Routine Hold(std::shared_ptr<void> held) {
        co_await Seconds(100);
        held = nullptr;
    }
    Routine HideItself() {
        Trace trace;
        object->SetActive(false);
        told += "2";
        co_await Seconds(0);
        told += "BAD";
    }
    Routine HideAndShow() {
        Trace trace;
        co_await NextFrame();
        object->SetActive(false);
        object->SetActive(true);
        told += "2";
        co_await Until([] { return true; });
        told += "BAD";
    }
    Routine DestroyItself() {
        Trace trace;
        co_await NextFrame();
        DestroyNow(object);
        text += "still valid memory, also for a longer text";
        told += "k";
        co_await NextFrame();
        told += "BAD";
    }
    Routine StopItself() {
        Trace trace;
        co_await NextFrame();
        StopRoutines();
        told += "s";
        co_await Inner("BAD");
    }
    Routine Zero() {
        for (;;) {
            co_await Seconds(0);
            told += "z";
        }
    }
    Routine Throw() {
        Trace trace;
        co_await NextFrame();
        throw std::runtime_error("boom");
    }
    Routine Catch() {
        try {
            co_await Throw();
        } catch (const std::exception& error) {
            told += error.what();
        }
    }
    Routine Ends() {
        co_await EndOfFrame();
        told += "e";
        co_await EndOfFrame();
        told += "E";
    }
    Routine Nothing() { co_return; }
    Routine Deep() {
        for (int i = 0; i < 1'000'000; ++i) co_await Nothing();
        told += "deep";
    }
    Routine ForFlag() {
        co_await Until([this] { return flag; });
        told += "u";
    }
    Routine ByFrames() {
        co_await Frames(0);
        told += "0";
        co_await Frames(2);
        told += "2";
    }
    Routine InRealTime() {
        co_await RealSeconds(0.1f);
        told += "r";
    }
};
struct Routines : testing::Test, TestWorld {
    Teller* teller = Create("Teller")->Add<Teller>();
    string Told(int frames = 0) {
        Frames(frames);
        return std::exchange(told, "");
    }
    ~Routines() override { told.clear(); }
};
} // namespace

TEST_F(Routines, WaitAsLongAsTheySay) {
    auto handle = teller->StartRoutine(teller->Simple());
    EXPECT_EQ(Told(), "a") << "the first step runs inside the call";
    EXPECT_EQ(Told(29), "");
    EXPECT_EQ(Told(1), "b");
    EXPECT_FALSE(handle.IsRunning());
    handle.Stop(); // a late stop does nothing
    teller->StartRoutine(teller->Outer());
    EXPECT_EQ(Told(), "<x");
    EXPECT_EQ(Told(1), "><y");
    EXPECT_EQ(Told(1), ">!");
    handle = teller->StartRoutine(teller->Zero(), "press");
    EXPECT_EQ(Told(3), "zzz") << "a wait of 0 s gives up the frame";
    teller->StopRoutines("other");
    EXPECT_EQ(Told(1), "z");
    teller->StopRoutines("press");
    EXPECT_EQ(Told(1), "");
    teller->StartRoutine(teller->Ends());
    EXPECT_EQ(Told(), "");
    EXPECT_EQ(Told(1), "e");
    EXPECT_EQ(Told(1), "E");
    teller->StartRoutine(teller->ForFlag());
    EXPECT_EQ(Told(2), "");
    teller->flag = true;
    EXPECT_EQ(Told(1), "u");
    teller->StartRoutine(teller->ForFlag());
    EXPECT_EQ(Told(), "u") << "true at once goes on inside the call";
    teller->StartRoutine(teller->ByFrames());
    EXPECT_EQ(Told(1), "0");
    EXPECT_EQ(Told(1), "2");
    teller->StartRoutine(teller->Deep());
    EXPECT_EQ(Told(), "deep");
    Time::SetScale(0);
    handle = teller->StartRoutine(teller->Simple());
    teller->StartRoutine(teller->InRealTime());
    EXPECT_EQ(Told(60), "ar") << "game delays stand still, popups go on";
    EXPECT_TRUE(handle.IsRunning());
}
TEST_F(Routines, EndWithTheirObject) {
    teller->StartRoutine(teller->HideItself());
    EXPECT_EQ(Told(), "2");
    EXPECT_FALSE(teller->StartRoutine(teller->Simple()).IsRunning()) << "the object is hidden";
    EXPECT_EQ(errors.size(), 1u);
    teller->object->SetActive(true);
    EXPECT_EQ(Told(3), "");
    teller->StartRoutine(teller->HideAndShow());
    EXPECT_EQ(Told(5), "2") << "over for good, although the object is active again";
    teller->StartRoutine(teller->StopItself());
    EXPECT_EQ(Told(5), "s");
    teller->StartRoutine(teller->Simple());
    teller->SetEnabled(false);
    EXPECT_EQ(Told(31), "ab") << "disabling the component doesn't end it";
    teller->StartRoutine(teller->DestroyItself());
    EXPECT_EQ(Told(3), "k");
    auto* other = Create("Other")->Add<Teller>();
    auto handle = other->StartRoutine(other->Outer());
    Destroy(other->object);
    EXPECT_FALSE(handle.IsRunning());
    EXPECT_EQ(Told(2), "<x");
    EXPECT_EQ(alive, 0);
}
TEST_F(Routines, MayStartOthersWithWhatTheyHeld) {
    vector<RoutineHandle> holding;
    for (int i = 0; i < 20; ++i) {
        std::shared_ptr<void> held(&told, [this](void*) { teller->StartRoutine(teller->Simple()); });
        holding.push_back(teller->StartRoutine(teller->Hold(std::move(held))));
    }
    for (auto& handle : holding) handle.Stop();
    EXPECT_EQ(Told(32), string(20, 'a') + string(20, 'b'));
    EXPECT_EQ(alive, 0);
}

TEST_F(Routines, ReportWhatGoesWrong) {
    teller->StartRoutine(teller->Throw());
    Frames(2);
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("boom"), string::npos);
    teller->StartRoutine(teller->Catch());
    EXPECT_EQ(Told(2), "boom");
    EXPECT_EQ(errors.size(), 1u);
}

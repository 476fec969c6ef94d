#include <thread>

#include <gtest/gtest.h>

#include "foundation/CoroutineUtils.h"
#include "foundation/Executor.h"
#include "foundation/LazyValue.h"
#include "tests/support/TestWorld.h"

using namespace Tovan;
using std::string;

namespace {
struct LaterTest : testing::Test {
    LaterTest() {
        executor = Engine::Create("Executor")->Add<Executor>();
        test.Frames(1);
    }
    auto Tell(char letter) {
        return [this, letter](auto...) { told += letter; };
    }
    TestWorld test;
    Executor* executor;
    string told;
};
} // namespace

TEST_F(LaterTest, WaitsEndInTheirFrame) {
    CoroutineUtils::WaitForFrames(*executor, 0, Tell('0'));
    CoroutineUtils::WaitForFrames(*executor, 2, Tell('2'));
    CoroutineUtils::WaitForNextFrame(*executor, Tell('1'));
    executor->WaitUntil([] { return true; }, Tell('u'));
    executor->WaitUntil([this] { return told.ends_with('2'); }, Tell('U'));
    EXPECT_EQ(told, "0u");
    test.Frames(1);
    EXPECT_EQ(told, "0u1");
    test.Frames(2);
    EXPECT_EQ(told, "0u12U");
}
TEST_F(LaterTest, GameTimeStandsStillAndRealTimeDoesNot) {
    Engine::Time::SetScale(0);
    executor->Delay(0.2f, Tell('g'));
    executor->Delay(0.2f, Tell('r'), true);
    executor->Delay(0.1f, {}, true);
    test.Run(0.5f);
    EXPECT_EQ(told, "r");
    Engine::Time::SetScale(1);
    test.Run(0.5f);
    EXPECT_EQ(told, "rg");
}
TEST_F(LaterTest, RepeatsBeginAtOnce) {
    auto endless = executor->RunUpdate(Tell('.'), 0.1f);
    auto withPeriod = executor->ScheduleRepeat([this](float period) { told += period == 0.4f ? 'p' : '?'; }, 0.4f);
    EXPECT_EQ(told, ".p");
    test.Run(0.35f);
    endless.Stop();
    test.Run(0.15f);
    withPeriod.Stop();
    EXPECT_EQ(told, ".p...p");

    told.clear();
    executor->ScheduleRepeat(Tell('x'), 1, 0.1f, false, Tell('!')); // the eleventh begins at the very end
    test.Run(2);
    EXPECT_EQ(told, "xxxxxxxxxxx!");

    told.clear();
    Engine::Time::SetScale(0);
    executor->ScheduleRepeat([this] { told += 'r'; }, 0.5f, true);
    test.Run(1.1f);
    EXPECT_EQ(told, "rrr") << "every half second of real time";
}
TEST_F(LaterTest, ProgressNeverPassesOne) {
    std::vector<float> steps;
    executor->Run([&steps](float progress) { steps.push_back(progress); }, 0.1f, false, Tell('!'));
    test.Run(0.5f);
    EXPECT_EQ(steps.front(), 0);
    EXPECT_EQ(steps.size(), 6 + (steps.back() > 0.99f));
    EXPECT_LE(steps.back(), 1);
    EXPECT_EQ(told, "!");
}
TEST_F(LaterTest, OtherThreadsReachTheMainThread) {
    auto throws = [] { throw std::runtime_error("one action fails"); };
    std::thread worker([&] {
        MainThreadExecutor::Queue([this] {
            told += 'a';
            std::thread([this] { MainThreadExecutor::Queue(Tell('d')); }).join(); // waits for a thread that queues
        });
        MainThreadExecutor::Queue(throws);
        MainThreadExecutor::Queue(Tell('c'));
    });
    worker.join();
    test.Frames(3);
    EXPECT_EQ(told, "") << "there is no queue in the scene yet";
    auto* queue = Engine::Create("Queue")->Add<MainThreadExecutor>();
    for (const char* now : {"a", "a", "ac", "acd"}) {
        test.Frames(1);
        EXPECT_EQ(told, now);
    }
    EXPECT_EQ(test.errors.size(), 1u);
    Engine::Destroy(queue->object);
    test.Frames(1);
    EXPECT_FALSE(MainThreadExecutor::Instance());
}

TEST(LazyValue, AsksItsStoreOnce) {
    std::map<string, int, std::less<>> store;
    int reads = 0, changes = 0;
    Common::PlayerPrefsValue<int> level(
        "level",
        [&](std::string_view key, int otherwise) {
            ++reads;
            return store.contains(key) ? store.find(key)->second : otherwise;
        },
        [&](std::string_view key, int value) { store[string(key)] = value; }, 3);
    level.Changed.Add(&level, [&](int now) { changes += now == level.Value(); });
    EXPECT_EQ(level + level, 6);
    store["level"] = 8;
    EXPECT_EQ(level, 3);
    level.Reset();
    EXPECT_EQ(level, 8);
    EXPECT_EQ(reads, 2);
    level.SetValue(9);
    level.SetValue(9);
    EXPECT_EQ(store["level"], 9);
    EXPECT_EQ(changes, 2);
}

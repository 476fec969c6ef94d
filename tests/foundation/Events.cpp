#include "foundation/EventDispatcher.h"

#include <gtest/gtest.h>

#include "tests/support/TestWorld.h"

using namespace Tovan;

namespace {
string heard;
struct Ear : Engine::Component {
    string word;
    void Hear() { heard += word; }
    void HearOnce() {
        heard += word;
        EventDispatcher::Instance().RemoveListener(EventType::GoldChanged, this, &Ear::HearOnce);
    }
    void Throw() { throw std::runtime_error("no"); }
    void DestroyOthers() {
        for (Ear* other : Engine::FindAll<Ear>())
            if (other != this) Engine::DestroyNow(other);
    }
};
struct EventTest : testing::Test {
    EventTest() {
        heard.clear();
        events.RemoveAllListeners();
    }
    ~EventTest() override { events.RemoveAllListeners(); }
    Ear* NewEar(const char* word) {
        Ear* ear = Engine::Create(word)->Add<Ear>();
        ear->word = word;
        return ear;
    }
    TestWorld test;
    EventDispatcher& events = EventDispatcher::Instance();
};
} // namespace

TEST_F(EventTest, ComeByPriorityThenNewestFirst) {
    Ear *a = NewEar("a"), *b = NewEar("b"), *c = NewEar("c");
    events.AddListener(EventType::GoldChanged, a, &Ear::Hear, 2'000'000'000);
    events.AddListener(EventType::GoldChanged, b, &Ear::Hear, -2'000'000'000);
    events.AddListener(EventType::GoldChanged, c, &Ear::HearOnce, -2'000'000'000);
    events.AddListener(EventType::GoldChanged, a, &Ear::Hear);
    EXPECT_TRUE(test.lines.back().ends_with(" already added"));
    events.Dispatch(EventType::GoldChanged);
    events.Dispatch(EventType::XpChanged);
    EXPECT_EQ(heard, "cba");
    events.Paused = true;
    events.Dispatch(EventType::GoldChanged);
    events.Paused = false;
    events.Dispatch(EventType::GoldChanged);
    EXPECT_EQ(heard, "cbaba");
}
TEST_F(EventTest, LambdasThatHoldSomethingElseAreOthers) {
    Ear* ear = NewEar("");
    auto tell = [](char letter) { return [letter](EventType, const Value&) { heard += letter; }; };
    for (char letter : {'c', 'b', 'a'}) events.AddListener(EventType::GoldChanged, ear, tell(letter));
    for (string word : {"y", "x"})
        events.AddListener(EventType::GoldChanged, ear, [word](EventType, const Value&) { heard += word; });
    events.Dispatch(EventType::GoldChanged);
    EXPECT_EQ(heard, "xyabc");
    events.RemoveListener(EventType::GoldChanged, ear, tell('b'));
    events.Dispatch(EventType::GoldChanged);
    EXPECT_EQ(heard, "xyabcxyac");
}
TEST_F(EventTest, ErrorsReachTheSenderAndTheDeadHearNothing) {
    Ear *a = NewEar("a"), *b = NewEar("b");
    events.AddListener(EventType::GoldChanged, a, &Ear::Hear);
    events.AddListener(EventType::GoldChanged, b, &Ear::DestroyOthers);
    events.Dispatch(EventType::GoldChanged);
    EXPECT_EQ(heard, "");
    events.AddListener(EventType::XpChanged, b, &Ear::Hear, 1);
    events.AddListener(EventType::XpChanged, b, &Ear::Throw);
    EXPECT_THROW(events.Dispatch(EventType::XpChanged), std::runtime_error);
    EXPECT_EQ(heard, "");
}
TEST_F(EventTest, DesignersWireThemByName) {
    auto* listener = Engine::Create("wired")->Add<EventListener>();
    listener->handler.Add(listener, [](EventType, const Value& data) { heard += data.As<string>(); });
    events.Dispatch(EventType::PurchaseSuccess, "no name yet");
    listener->SetEnabled(false);
    listener->eventName = "PurchaseSuccess";
    listener->SetEnabled(true);
    events.Dispatch(EventType::PurchaseSuccess, "gems");
    listener->SetEnabled(false);
    events.Dispatch(EventType::PurchaseSuccess, "hidden");
    EXPECT_EQ(heard, "gems");
}
// A bought product must be handed over once, whatever the first attempt runs into.
TEST_F(EventTest, QueuedItemsAreDeliveredOnce) {
    EventQueue<int> queue;
    for (int item : {1, 2, 3}) queue.Queue(item);
    auto hear = [](int item) { heard += std::to_string(item); };
    EXPECT_THROW(queue.SetHandler([hear](int item) {
        if (item == 2) throw std::runtime_error("no room");
        hear(item);
    }),
                 std::runtime_error);
    EXPECT_EQ(heard, "1");
    queue.SetHandler([&](int item) {
        hear(item);
        if (item == 2) queue.SetHandler(hear); // another one takes over
    });
    queue.Queue(4);
    EXPECT_EQ(heard, "1234");
}

TEST_F(EventTest, PriorityContainersBreakTies) {
    struct Item {
        int rank;
        char name;
        bool operator<(const Item& other) const { return rank < other.rank; }
    };
    Common::PriorityList<Item> list;
    string order;
    for (Item item : {Item{7, 'a'}, {1, 'b'}, {3, 'c'}, {3, 'd'}, {7, 'e'}, {1, 'f'}, {3, 'g'}}) list.Add(item);
    for (const Item& item : list) order += item.name;
    EXPECT_EQ(order, "fbgdcae");
    EXPECT_TRUE(list.CheckConsistent());
    EXPECT_THROW(list.RemoveAt(7), std::out_of_range);

    Common::PriorityLinkedList<int> falling;
    for (int item : {5, 9, 1, 5}) falling.Add(item);
    EXPECT_EQ(falling.Description(), "9,5,5,1,");

    Utilities::PriorityQueue<char> queue;
    for (auto [item, priority] : {std::pair('a', 2.f), {'b', 1.f}, {'c', 2.f}, {'d', 1.f}})
        queue.Enqueue(item, priority);
    order.clear();
    while (!queue.IsEmpty()) order += queue.Dequeue();
    EXPECT_EQ(order, "bdac");
    EXPECT_EQ(queue.Dequeue(), '\0');
}

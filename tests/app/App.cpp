#include "app/ActionService.h"
#include "app/Launcher.h"
#include "app/Singleton.h"
#include "engine/sound/Sound.h"
#include "tests/support/TestWorld.h"

using namespace Tovan;
using namespace Tovan::Kz;

namespace {
vector<string> calls;
vector<string> TakeCalls() {
    return std::exchange(calls, {});
}
struct Service : IManager {
    string name;
    IManager** looked = nullptr;
    void Init(IApp&) override { calls.push_back(name + ".Init"); }
    void StartUp() override { calls.push_back(name + ".StartUp"); }
    void Cleanup() override { calls.push_back(name + ".Cleanup"); }
};
struct IFirst : virtual IManager {};
struct ISecond : virtual IManager {
    virtual int Answer() = 0;
};
struct IThird : virtual IManager {};
template <class I> struct Named : I {
    explicit Named(string name) : name(std::move(name)) {}
    string name;
    bool fails = false;
    void Init(IApp&) override {
        calls.push_back(name + ".Init");
        if (fails) throw std::runtime_error("broken");
    }
    void StartUp() override { calls.push_back(name + ".StartUp"); }
    void Cleanup() override { calls.push_back(name + ".Cleanup"); }
};
struct Second : Named<ISecond> {
    Second() : Named("second") {}
    int Answer() override { return 42; }
};

struct TestApp : BaseApp {
    Named<IFirst> first{"first"};
    Named<IThird> third{"third"};
    void ShowLoading(bool) override {}
    void ConfigApp() override { calls.push_back("config"); }
    void SetAllServices() override {
        BaseApp::SetAllServices();
        Set<IFirst>(&first);
        Set<ISecond, Second>();
        Set<IThird>(&third);
    }
    void StartApp() override { calls.push_back("start"); }
    Engine::Routine FetchFBRemoteConfig() override { co_return; }
    static void Describe(Engine::TypeBuilder<TestApp>& type) { type.Base<BaseApp>(); }
};
REGISTER_TYPE(TestApp);

struct App : testing::Test {
    TestWorld world;
    TestApp* app = Engine::Create("app")->Add<TestApp>();
    KzMono* part = Engine::Create("part")->Add<KzMono>();
    App() { TakeCalls(); }
};

struct CoinAction : IAction {
    int amount = 0;
    float share = 0.5f;
};
struct Hearer : Engine::Component {
    IActionService* actions = nullptr;
    function<void()> then;
    void OnCoin(const CoinAction& action) {
        calls.push_back(name + std::to_string(action.amount));
        if (then) then();
    }
    void OnAny(const IAction&) { calls.push_back(name + "any"); }
    void OnNothing() { calls.push_back(name); }
};
struct Bus : testing::Test {
    TestWorld world;
    ActionService service;
    IActionService& actions = service;
    Engine::SceneObject* object = Engine::Create("hearers");
    Hearer* Make(const string& name) {
        auto* hearer = object->Add<Hearer>();
        hearer->name = name;
        return hearer;
    }
    Bus() { TakeCalls(); }
};
} // namespace

TEST_F(App, ServicesStartInOrderAndAreFoundUnderTheirInterface) {
    EXPECT_EQ(part->Get<ISecond>(), nullptr);
    app->InitApp();
    EXPECT_EQ(TakeCalls(), (vector<string>{"first.Init", "second.Init", "third.Init", "first.StartUp", "second.StartUp",
                                           "third.StartUp", "start"}));
    EXPECT_TRUE(app->IsInitialized());
    EXPECT_EQ(part->Get<ISecond>()->Answer(), 42);
    EXPECT_EQ(part->Get<Second>(), nullptr);
    EXPECT_TRUE(part->Get<IActionService>());
    EXPECT_EQ(part->Get(Engine::RecordOf<IFirst>()), static_cast<IManager*>(&app->first));

    Named<IFirst> other("other");
    app->Set<IFirst>(&other);
    app->Remove<IThird>();
    app->Remove<IThird>();
    EXPECT_EQ(TakeCalls(), (vector<string>{"first.Cleanup", "third.Cleanup"}));
    EXPECT_EQ(std::count(world.lines.begin(), world.lines.end(), "Cleanup T"), 2);
    EXPECT_EQ(part->Get<IFirst>(), &other);
    EXPECT_EQ(part->Get<IThird>(), nullptr);
}
TEST_F(App, ABrokenServiceStopsTheStart) {
    app->third.fails = true;
    EXPECT_THROW(app->InitApp(), std::runtime_error);
    EXPECT_EQ(TakeCalls().back(), "third.Init");
    EXPECT_FALSE(app->IsInitialized());
    app->Set<IFirst>(static_cast<IFirst*>(nullptr));
    EXPECT_EQ(part->Get<IFirst>(), nullptr);
}
TEST_F(App, TheFirstAppWins) {
    auto* second = Engine::Create("second app");
    second->Add<TestApp>();
    EXPECT_EQ(TakeCalls(), vector<string>()) << "no ConfigApp";
    world.Frames(1);
    EXPECT_EQ(Engine::FindAll<TestApp>(), vector<TestApp*>{app});
    EXPECT_EQ(part->app(), app);
}
TEST_F(App, DelaysAndWaits) {
    part->CallInDelay(0, [] { calls.push_back("late"); });
    part->WaitUntil([] { return true; }, [] { calls.push_back("at once"); });
    bool ready = false;
    part->WaitUntil([&] { return ready; }, [] { calls.push_back("ready"); });
    EXPECT_EQ(TakeCalls(), vector<string>{"at once"});
    world.Frames(2);
    EXPECT_EQ(TakeCalls(), vector<string>{"late"});
    ready = true;
    world.Frames(2);
    EXPECT_EQ(TakeCalls(), vector<string>{"ready"});
    part->CallInDelay(0.1f, [] { calls.push_back("never"); });
    Engine::Destroy(part->object);
    world.Run(1);
    EXPECT_EQ(TakeCalls(), vector<string>());
}
TEST_F(App, SoundFadesOutAndIn) {
    auto* source = part->object->Add<Engine::AudioSource>();
    source->SetVolume(0.8f);
    part->FadeSound(source, 0.5f, [&] { calls.push_back(std::to_string(source->Volume())); });
    world.Run(0.25f);
    EXPECT_NEAR(source->Volume(), 0.4f, 0.03f);
    world.Run(0.5f);
    EXPECT_EQ(TakeCalls(), vector<string>{"0.800000"}) << "silent by pause, not by volume";
    part->IncreaseSound(source, 0.2f, 1, [] { calls.push_back("up"); });
    world.Run(0.1f);
    EXPECT_NEAR(source->Volume(), 0.5f, 0.1f);
    world.Run(0.2f);
    EXPECT_EQ(source->Volume(), 1);
    EXPECT_EQ(TakeCalls(), vector<string>{"up"});
}

TEST_F(Bus, PrioritiesThenOrderAndTheLastData) {
    actions.Subscribe<CoinAction>(Make("low"), &Hearer::OnCoin, ListenerPriority::LOWEST);
    actions.Subscribe<CoinAction>(Make("a"), &Hearer::OnCoin);
    actions.Subscribe<CoinAction>(Make("b"), &Hearer::OnAny);
    actions.Subscribe<CoinAction>(Make("high"), &Hearer::OnNothing, ListenerPriority::HIGHEST);
    actions.Dispatch<CoinAction>(7);
    EXPECT_EQ(TakeCalls(), (vector<string>{"high", "a7", "bany", "low7"}));
    actions.Dispatch<CoinAction>();
    EXPECT_EQ(TakeCalls(), (vector<string>{"high", "a7", "bany", "low7"}));
}
TEST_F(Bus, OwnersHearOnlyTheirOwn) {
    Hearer *everybody = Make("all"), *one = Make("one"), *other = Make("other");
    actions.Subscribe<CoinAction>(everybody, &Hearer::OnNothing);
    actions.Subscribe<CoinAction>(one, &Hearer::OnNothing, one);
    actions.Subscribe<CoinAction>(other, &Hearer::OnNothing, other);
    actions.ObjectDispatch<CoinAction>(one, 1);
    EXPECT_EQ(TakeCalls(), (vector<string>{"all", "one"}));
    actions.ObjectDispatch<CoinAction>(nullptr, 1);
    EXPECT_EQ(TakeCalls(), vector<string>());
    actions.Unsubscribe<CoinAction>(one, &Hearer::OnNothing, one);
    actions.ObjectDispatch<CoinAction>(one);
    EXPECT_EQ(TakeCalls(), vector<string>{"all"});
    const void* nobody = nullptr;
    EXPECT_THROW(actions.Subscribe<CoinAction>(one, &Hearer::OnNothing, nobody), std::invalid_argument);
    EXPECT_THROW(actions.Unsubscribe<CoinAction>(one, &Hearer::OnNothing, nobody), std::invalid_argument);
}
TEST_F(Bus, ChangesDuringADispatch) {
    Hearer *first = Make("first"), *second = Make("second"), *low = Make("low"), *fresh = Make("fresh");
    actions.Subscribe<CoinAction>(first, &Hearer::OnCoin);
    actions.Subscribe<CoinAction>(second, &Hearer::OnCoin);
    actions.Subscribe<CoinAction>(low, &Hearer::OnCoin, ListenerPriority::LOW);
    first->then = [&] {
        actions.Unsubscribe<CoinAction>(second, &Hearer::OnCoin);                        // same priority: next time
        actions.Unsubscribe<CoinAction>(low, &Hearer::OnCoin);                           // to come: not called
        actions.Subscribe<CoinAction>(fresh, &Hearer::OnCoin, ListenerPriority::LOWEST); // a new priority: next time
        first->then = {};
    };
    actions.Dispatch<CoinAction>(1);
    EXPECT_EQ(TakeCalls(), (vector<string>{"first1", "second1"}));
    actions.Dispatch<CoinAction>(2);
    EXPECT_EQ(TakeCalls(), (vector<string>{"first2", "fresh2"}));
    first->then = [&] {
        first->then = {};
        actions.Dispatch<CoinAction>(9);
    };
    actions.Dispatch<CoinAction>(3);
    EXPECT_EQ(TakeCalls(), (vector<string>{"first3", "first9", "fresh9", "fresh9"})) << "one object for all";
}
TEST_F(Bus, WhatAListenerReadsOutlivesADispatchInsideIt) {
    struct HaulAction : IAction {
        vector<string> finds;
    };
    Hearer* hearer = Make("");
    actions.Subscribe<HaulAction>(hearer, [this](const HaulAction& action) {
        for (const string& find : action.finds) {
            calls.push_back(find);
            if (find.size() > 20) actions.Dispatch<HaulAction>(vector<string>{"a small bone"});
        }
    });
    actions.Dispatch<HaulAction>(vector<string>{"a skull as long as a boat", "a rib as long as a broom"});
    EXPECT_EQ(TakeCalls(), (vector<string>{"a skull as long as a boat", "a small bone", "a rib as long as a broom",
                                           "a small bone"}));
}
TEST_F(Bus, ErrorsReachTheSenderAndTheDeadAreSkipped) {
    Hearer *first = Make("first"), *twice = Make("twice");
    actions.Subscribe<CoinAction>(first, &Hearer::OnCoin);
    for (int i = 0; i < 2; ++i) actions.Subscribe<CoinAction>(twice, &Hearer::OnCoin);
    actions.Unsubscribe<CoinAction>(twice, &Hearer::OnCoin);
    first->then = [] { throw std::runtime_error("no"); };
    EXPECT_THROW(actions.Dispatch<CoinAction>(1), std::runtime_error);
    EXPECT_EQ(TakeCalls(), vector<string>{"first1"});
    Engine::DestroyNow(first);
    actions.Dispatch<CoinAction>(2);
    EXPECT_EQ(TakeCalls(), vector<string>{"twice2"});
}

namespace {
struct Crowd : Singleton<Crowd> {
    static void Describe(Engine::TypeBuilder<Crowd>& type) { type.Base<KzMono>(); }
};
REGISTER_TYPE(Crowd);
} // namespace
TEST(Singletons, OneIsKeptOrMade) {
    TestWorld world;
    Crowd* made = Crowd::Instance();
    ASSERT_TRUE(made);
    EXPECT_EQ(Crowd::Instance(), made);
    Engine::DestroyNow(made->object);
    auto* first = Engine::Create("first")->Add<Crowd>();
    Engine::Create("second")->Add<Crowd>();
    EXPECT_EQ(Crowd::Instance(), first);
    world.Frames(1);
    EXPECT_EQ(Engine::FindAll<Crowd>().size(), 1u);
    world.world.Quit();
    EXPECT_EQ(Crowd::Instance(), nullptr);
}
TEST(Launcher, StateWaitsForAllThatIsRequired) {
    Launcher::LoadingState state(LoadingFlag::StoreReady | LoadingFlag::TimeSynced);
    EXPECT_FALSE(state.Loaded(LoadingFlag::All));
    EXPECT_FALSE(state.Update(LoadingFlag::StoreReady));
    EXPECT_TRUE(state.Update(LoadingFlag::TimeSynced));
    EXPECT_TRUE(state.Require(LoadingFlag::All));
    EXPECT_FALSE(state.Require(LoadingFlag::Gdpr));
    EXPECT_EQ(int(LoadingFlag::NoServerTime), 669);
}

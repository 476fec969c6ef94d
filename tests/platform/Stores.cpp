// The stand-ins for other companies' services behave like these: late, once, and failing on command.
#include <fstream>
#include <mutex>
#include <thread>

#include "platform/Device.h"
#include "platform/Files.h"
#include "platform/Preferences.h"
#include "platform/Screen.h"
#include "platform/local/Ads.h"
#include "platform/local/Analytics.h"
#include "platform/local/Device.h"
#include "platform/local/Purchasing.h"
#include "tests/support/TestServices.h"

using namespace Platform;

namespace {
struct Shopper : IStoreListener {
    std::vector<std::string> heard;
    std::string broken; // the game fails when it gets this one
    Delivery answer = Delivery::Complete;
    void OnReady() override { heard.push_back("ready"); }
    void OnInitFailed(string_view reason, string_view) override { heard.push_back(string(reason)); }
    Delivery OnPurchased(const Product& product) override {
        heard.push_back("bought " + product.id);
        if (product.id == broken) throw std::runtime_error("no room for it");
        return answer;
    }
    void OnPurchaseFailed(const Product& product, string_view reason) override {
        heard.push_back(string(reason) + " " + product.id);
    }
    std::vector<std::string> Take() { return std::exchange(heard, {}); }
};
using Heard = std::vector<std::string>;
const ProductSetup products[] = {{"gems", ProductKind::Consumable, {}, 0.99},
                                 {"vip", ProductKind::Subscription, {}, 4.99, "", 0, 604'800},
                                 {"hat", ProductKind::NonConsumable, {}, 0.99},
                                 {"boat", ProductKind::NonConsumable, {}, 9.99}};

struct FakeScreen : IScreen {
    function<void(bool)> over;
    function<void(int)> paid;
    std::vector<std::string> buttons;
    bool hasBanner = false;
    void ShowToast(string_view) override {}
    void ShowAlert(string_view, string_view, span<const string> shown) override {
        buttons.assign(shown.begin(), shown.end());
    }
    void ShowPurchase(string_view, span<const string>, function<void(int)> done) override { paid = done; }
    void ShowAd(AdKind, function<void(bool)> done) override { over = done; }
    void SetBanner(bool shown) override { hasBanner = shown; }
    void ShowShare(string_view, string_view) override {}
};

struct Phone : testing::Test {
    TestWorld world;
    TestServices services;
};
} // namespace

TEST_F(Phone, PurchaseEndsOnceAndLater) {
    LocalPurchasing shop;
    Shopper shopper;
    shop.Start(shopper, products, "");
    EXPECT_EQ(shopper.Take(), Heard());
    world.Run(1);
    EXPECT_EQ(shopper.Take(), Heard{"ready"});
    EXPECT_EQ(shop.Products()[0].priceText, "$0.99");
    shop.Buy("gems");
    EXPECT_EQ(shopper.Take(), Heard());
    world.Run(3);
    EXPECT_EQ(shopper.Take(), Heard{"bought gems"});
    auto screen = std::make_shared<FakeScreen>();
    services.screen = screen;
    shop.Buy("nothing");
    shop.Buy("gems");
    world.Run(3);
    screen->paid(-1);
    world.Run(3);
    EXPECT_EQ(shopper.Take(), (Heard{"ProductUnavailable nothing", "UserCancelled gems"}));
}
TEST_F(Phone, PendingPurchaseComesAgainAtTheNextStart) {
    Shopper shopper;
    {
        LocalPurchasing shop;
        shop.Start(shopper, products, "");
        shopper.answer = Delivery::Pending;
        shop.Buy("vip");
        world.Run(3);
        EXPECT_EQ(shopper.Take(), (Heard{"ready", "bought vip"}));
    }
    for (Heard expected : {Heard{"ready", "bought vip"}, Heard{"ready"}}) {
        LocalPurchasing shop;
        shopper.answer = Delivery::Complete;
        shop.Start(shopper, products, "");
        world.Run(1);
        EXPECT_EQ(shopper.Take(), expected);
        ASSERT_TRUE(shop.SubscriptionOf(shop.Products()[1]));
        EXPECT_TRUE(shop.SubscriptionOf(shop.Products()[1])->subscribed);
        EXPECT_FALSE(shop.SubscriptionOf(shop.Products()[0]));
    }
    LocalPurchasing newPhone;
    newPhone.Start(shopper, products, "");
    for (const char* id : {"hat", "boat", "hat", "vip", "nothing"}) newPhone.Restore(id);
    world.Run(1);
    EXPECT_EQ(shopper.Take(), (Heard{"ready", "bought hat", "bought boat"})) << "each once, and what it didn't know";
    LocalPurchasing closed;
    closed.startFails = true;
    closed.Start(shopper, products, "");
    world.Run(1);
    EXPECT_EQ(shopper.Take(), Heard{"PurchasingUnavailable"});
}

TEST_F(Phone, AnAccountKeepsWhatIsDamagedInIt) {
    const string whole = "hat first 0 0 0 1\n", damaged = "boat seco";
    services.files->Write(services.folder / "store account", AsBytes(whole + damaged));
    LocalPurchasing shop;
    Shopper shopper;
    shop.Start(shopper, products, "");
    shop.Buy("vip");
    world.Run(3);
    EXPECT_EQ(shopper.Take(), (Heard{"ready", "bought hat", "bought vip"}));
    EXPECT_EQ(std::exchange(world.errors, {}).size(), 1u);
    string account = AsText(services.files->Read(services.folder / "store account"));
    for (const string& line : {whole, damaged + "\n"}) EXPECT_NE(account.find(line), string::npos) << account;
}

TEST_F(Phone, ADeliveryThatFailsHoldsUpNoOther) {
    Shopper shopper;
    shopper.answer = Delivery::Pending;
    LocalPurchasing shop;
    shop.Start(shopper, products, "");
    shop.Buy("hat");
    shop.Buy("boat");
    world.Run(3);
    shopper.Take();
    shopper.answer = Delivery::Complete;
    for (auto [broken, expected] : {std::pair("hat", Heard{"ready", "bought hat", "bought boat"}),
                                    {"", Heard{"ready", "bought hat"}},
                                    {"", Heard{"ready"}}}) {
        LocalPurchasing again;
        shopper.broken = broken;
        again.Start(shopper, products, "");
        world.Run(1);
        EXPECT_EQ(shopper.Take(), expected);
    }
    EXPECT_EQ(std::exchange(world.errors, {}).size(), 1u);
}

TEST_F(Phone, EveryAdEndsOnce) {
    LocalAds ads;
    std::vector<AdReport::Event> heard;
    auto take = [&] {
        world.Run(3);
        return std::exchange(heard, {});
    };
    using Events = std::vector<AdReport::Event>;
    ads.Start("key", [&](const AdReport& report) { heard.push_back(report.event); });
    ads.Show(AdKind::Rewarded, "unit", "place", 1);
    EXPECT_EQ(take(), (Events{AdReport::Started, AdReport::DisplayFailed})) << "nothing was loaded";
    ads.Load(AdKind::Rewarded, "unit");
    EXPECT_FALSE(ads.IsReady(AdKind::Rewarded, "unit"));
    EXPECT_EQ(take(), Events{AdReport::Loaded});
    EXPECT_TRUE(ads.IsReady(AdKind::Rewarded, "unit"));
    ads.Show(AdKind::Rewarded, "unit", "place", 1);
    EXPECT_EQ(take(), Events{AdReport::DisplayFailed}) << "no screen";
    auto screen = std::make_shared<FakeScreen>();
    services.screen = screen;
    for (bool watched : {true, false}) {
        ads.Load(AdKind::Rewarded, "unit");
        take();
        ads.Show(AdKind::Rewarded, "unit", "place", 1);
        EXPECT_EQ(take(), Events{AdReport::Displayed});
        screen->over(watched);
        screen->over(watched);
        EXPECT_EQ(take(),
                  watched ? (Events{AdReport::Reward, AdReport::Revenue, AdReport::Hidden}) : Events{AdReport::Hidden});
        EXPECT_FALSE(ads.IsReady(AdKind::Rewarded, "unit"));
    }
    ads.failsEvery = 1;
    ads.Load(AdKind::Interstitial, "other");
    EXPECT_EQ(take(), Events{AdReport::LoadFailed});
}
TEST(PhoneThreads, ReportsComeFromElsewhereUntilTheEnd) {
    std::mutex lock;
    std::vector<std::thread::id> threads;
    {
        TestServices services(false);
        services.ads->Start("key", [&](const AdReport&) {
            std::lock_guard guard(lock);
            threads.push_back(std::this_thread::get_id());
        });
        services.generalAnalytics->Start([](bool) { FAIL() << "called after the end"; });
        for (int i = 0; i < 100 && (lock.lock(), threads.empty()); ++i) {
            lock.unlock();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        lock.unlock();
    }
    ASSERT_EQ(threads.size(), 1u);
    EXPECT_NE(threads[0], std::this_thread::get_id());
}

TEST_F(Phone, EventsAreRecordedWhateverTheFileIs) {
    auto read = [](const Path& file) {
        std::ifstream stream(file);
        return string(std::istreambuf_iterator<char>(stream), {});
    };
    const Path file = services.folder / "events.txt";
    std::ofstream(file) << string(1 << 20, 'x'); // long, and nothing of ours
    {
        EventFile events(file);
        events.Add("game", "two\nlines", {{"a\tkey", string("b")}, {"number", 2.5}});
    }
    string line = read(file);
    EXPECT_EQ(line.substr(line.find('\t')), "\tgame\ttwo lines\ta key=b\tnumber=2.5\n");
    {
        EventFile events(services.folder); // nothing can be written there
        for (int i = 0; i < 3; ++i) events.Add("game", "lost"), events.Flush();
    }
    EXPECT_EQ(std::exchange(world.errors, {}).size(), 1u);
}

TEST_F(Phone, RemoteValuesCountOnceActivated) {
    LocalRemoteValues values;
    services.options.settings = {{"remote interval", "90"}, {"remote pass", "no"}, {"interval", "1"}};
    values.remote = {{"pass", true}, {"name", string("x")}};
    values.SetDefaults({{"interval", 60}, {"tickets", true}});
    auto fetched = values.Fetch();
    EXPECT_FALSE(IsReady(fetched));
    world.Run(1);
    ASSERT_TRUE(IsReady(fetched));
    EXPECT_EQ(values.GetInteger("interval"), 60);
    EXPECT_FALSE(values.Has("pass"));
    values.Activate();
    EXPECT_EQ(values.GetInteger("interval"), 90);
    EXPECT_TRUE(values.GetFlag("pass") && values.GetFlag("tickets"));
    EXPECT_EQ(values.GetText("name"), "x");
    EXPECT_FALSE(values.Has("skan_schema"));
    values.fetchFails = true;
    auto failed = values.Fetch();
    values.fetchHangs = true;
    auto hanging = values.Fetch();
    world.Run(20);
    EXPECT_ANY_THROW(failed.get());
    EXPECT_FALSE(IsReady(hanging));
}

TEST_F(Phone, NativeCallsAnswerByName) {
    auto call = [&](const char* type, const char* method, std::vector<Value> arguments = {}) {
        return services.native->Call("com.brendlow.plimb." + string(type), method, arguments);
    };
    EXPECT_EQ(std::get<int>(call("utils.Utils", "getAppVersionCode")), services.device->VersionCode());
    EXPECT_EQ(std::get<string>(call("utils.FileUtils", "getTemporaryDirectory")), services.folder / "progress");
    EXPECT_ANY_THROW(call("utils.Utils", "fly"));
    EXPECT_ANY_THROW(services.native->Call("utils.Utils", "isTablet"));

    std::vector<std::string> messages;
    services.native->onMessage = [&](const string& message) { messages.push_back(message); };
    auto alert = [&] {
        call("utils.Utils", "showAlertDialog",
             {string("Title"), string("Text"), string("OK"), Value(), string("More")});
    };
    alert();
    EXPECT_EQ(messages, Heard()) << "never within the call";
    world.Frames(1);
    EXPECT_EQ(messages, Heard{"dialog:0"}) << "nobody sees it";
    auto screen = std::make_shared<FakeScreen>();
    services.screen = screen;
    alert();
    EXPECT_EQ(screen->buttons, (Heard{"OK", "More"})) << "a missing button is none";
}
TEST(Device, LanguagesByTheGamesTable) {
    std::pair<const char*, int> cases[] = {{"en-US", 10}, {"de", 15},    {"fr-CA", 14}, {"vi", 39}, {"zh-CN", 40},
                                           {"zh-TW", 41}, {"nb-NO", 26}, {"xx", 42},    {"", 42},   {"af", 0}};
    for (auto& [code, number] : cases) EXPECT_EQ(LanguageNumber(code), number) << code;
}

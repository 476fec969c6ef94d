#include "monetisation/Analytics.h"

#include <gtest/gtest.h>

#include "app/Settings.h"
#include "monetisation/AnalyticsClients.h"
#include "monetisation/Mediation.h"
#include "platform/Purchasing.h"
#include "tests/support/SentEvents.h"
#include "tests/support/TestServices.h"

// What reaches the analytics services, in the form that each of them wants.
using namespace Tovan::Analytics;
using Hub = Tovan::Analytics::Analytics;
using Tovan::Ads::RewardType;
using Texts = std::vector<std::string>;

namespace {
struct Studio : testing::Test {
    Studio() {
        if (!Hub::IsInitialized()) Hub::Initialize();
        world.Run(1);
        known = Count();
    }
    std::array<std::size_t, 3> Count() {
        return {SentEvents(services, "general").size(), SentEvents(services, "game").size(),
                SentEvents(services, "attribution").size()};
    }
    Texts Take(int service) { // what is new
        static constexpr std::string_view names[] = {"general", "game", "attribution"};
        auto all = SentEvents(services, names[service]);
        Texts news(all.begin() + long(known[service]), all.end());
        known[service] = all.size();
        return news;
    }
    TestWorld world;
    TestServices services;
    std::array<std::size_t, 3> known{};
};
struct Chapter : IProgress {
    std::optional<std::string> Progress01() const override { return "museum"; }
    std::optional<std::string> Progress03() const override { return "stand"; }
};
} // namespace

TEST_F(Studio, HearsEveryEventInEachServicesForm) {
    struct Case {
        std::function<void()> call;
        Texts general, game, attribution;
    };
    const Case cases[] = {
        {[] { Hub::LogEvent("Level Started", "level", "3"); },
         {"level_started level=3"},
         {"Level Started value=1"},
         {"Level Started level=3"}},
        {[] { Hub::LogEvent("dig", 2.5f); }, {"dig value=2.5"}, {"dig value=2.5"}, {"dig value=2.5"}},
        {[] { Hub::LogEvent(ClientFlags::GameAnalytics, "only here"); }, {}, {"only here value=1"}, {}},
        {[] { Hub::LogSpendCurrency("Gold", 10, "stand", "7"); },
         {"spend_gold value=10 source=stand id=7 amount=10"},
         {"sink currency=Gold amount=10 type=stand id=7"},
         {"Spend Gold source=stand id=7 amount=10 value=10"}},
        {[] { Hub::LogProgress(ProgressStatus::Complete, Chapter(), 4); },
         {},
         {"progress status=3 name=museum name= name=stand score=4"},
         {}},
        {[] { Hub::LogEventUnique(ClientFlags::Firebase, "once"), Hub::LogEventUnique(ClientFlags::Firebase, "once"); },
         {"once"},
         {},
         {}},
    };
    for (auto& [call, general, game, attribution] : cases) {
        call();
        EXPECT_EQ(Take(0), general);
        EXPECT_EQ(Take(1), game);
        EXPECT_EQ(Take(2), attribution);
    }
}

TEST_F(Studio, LearnsWhatAdsAreWatchedFor) {
    Tovan::Settings::InstallTimeTicks.SetValue(Tovan::TimeUtils::CurrentTicks());
    Hub::OnVideoShown(RewardType::worker_UI);
    EXPECT_EQ(Take(0), (Texts{"rewarded_worker_ui_started", "rewarded_started", "rewarded_worker_started"}));
    Hub::OnVideoCompleted(RewardType::money_site, 5);
    EXPECT_EQ(Take(0), (Texts{"rewarded_money_site_completed", "rewarded_money_completed", "rewarded_completed",
                              "watch_5_rv", "watch_5_rv_24", "5th_rewarded", "5th_rv_24"}));
    Hub::OnVideoCompleted(RewardType::bus, 6);
    EXPECT_EQ(Take(0), (Texts{"rewarded_bus_completed", "rewarded_completed"}));
    Hub::OnFreeVideoRewarded(RewardType::worker_UI, true);
    EXPECT_EQ(Take(0), Texts{"rewarded_worker_ui_get"});
    Hub::OnInterstitialStarted({}, true);
    EXPECT_EQ(Take(0), (Texts{"interstitial_started", "rewarded_inters_started", "rewarded_user_demand"}));
}

TEST_F(Studio, LearnsWhatWasPaidAndHowFarThePlayerIs) {
    Hub::Levels = [] { return std::vector<Hub::Level>{{"diggingsite", 4}, {"tutorial", 7}}; };
    Platform::Product product{.id = "gems", .storeId = "store.gems", .transactionId = "t1", .currency = "EUR"};
    product.price = 1.99;
    Hub::LogPurchasedCostCenter(product);
    Hub::Levels = nullptr;
    EXPECT_EQ(Take(0), (Texts{"iap_sdk level=4 level_mode=diggingsite value=1.99 currency=EUR",
                              "iap_sdk level=7 level_mode=tutorial value=1.99 currency=EUR"}));
    Hub::LogPurchased(ClientFlags::All, "", product, {{"from", "shop"}});
    EXPECT_EQ(Take(2), Texts{"af_purchase af_currency=EUR af_revenue=1.99 af_quantity=1 SKU=store.gems "
                             "PRODUCT_ID=store.gems TRANSACTION_ID=t1 from=shop"});
}

TEST_F(Studio, CountsOnlyTimeThatWasPlayed) {
    Hub::OnApplicationResume();
    world.Run(90);
    Hub::OnApplicationPause();
    EXPECT_NEAR(Hub::TimePlayedSeconds(), 90, 0.1);
    world.Run(500);
    Hub::OnApplicationResume();
    world.clock.start -= 3600 * Engine::ticksPerSecond; // somebody sets the clock back
    Hub::OnApplicationPause();
    EXPECT_NEAR(Hub::TimePlayedSeconds(), 90, 0.1);
}

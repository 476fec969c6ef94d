// Ads by hand, and an ad service that does what its settings say.
#include "platform/local/Ads.h"
#include "developer/DebugCanvas.h"
#include "developer/EditorMediation.h"
#include "engine/assets/TreeReader.h"
#include "engine/ui/Graphics.h"
#include "monetisation/Mediation.h"
#include "tests/support/TestGame.h"
#include "ui/phone/EditorAd.h"

using namespace Tovan;
using Ads::Mediation, EditorMock::EditorMediation, EditorMock::EditorAd;
using std::string, std::vector;

TEST(AdTest, ShowsHowEachAdFares) {
    TestPlayer().Play([](TestGame& game) {
        auto& canvas = DebugCanvas::Open();
        canvas.Show();
        auto& popup = *Engine::FindNear(*canvas.object, "MediationPopup");
        auto shown = [&](const char* button) { return Engine::FindNear(popup, button)->ActiveInHierarchy(); };
        auto press = [&](const char* operation, float seconds) {
            canvas.Call(string("MediationPopup.") + operation);
            game.Run(seconds);
        };
        press("Open()", 1);
        for (int round = 0; round < 2; ++round) { // closed in between
            EXPECT_TRUE(shown("LoadButton"));
            press("LoadInterstitial()", 0.5f);
            EXPECT_TRUE(shown("LoadingButton") && !shown("LoadButton"));
            game.Run(3);
            EXPECT_TRUE(shown("ShowButton") && !shown("LoadingButton"));
            press("ShowInterstitial()", 1);
            EXPECT_TRUE(Engine::FindFirst<EditorAd>());
            game.Run(6);
            EXPECT_FALSE(Engine::FindFirst<EditorAd>());
            press("Close()", 1);
            EXPECT_FALSE(popup.ActiveSelf());
            press("Open()", 1);
        }
        static_cast<Platform::LocalAds&>(*game.services.ads).failsEvery = 1;
        press("LoadInterstitial()", 3);
        EXPECT_TRUE(shown("LoadButton"));
        EXPECT_EQ(Engine::FindNear(popup, "LoadError")->Get<Engine::Text>()->text, "Error load Interstitial no fill");
        game.errors.clear();
    });
}

TEST(AdTest, DevelopersSeeWhatNobodyElseIsForcedTo) {
    TestPlayer().Play([](TestGame& game) {
        auto& canvas = DebugCanvas::Open();
        game.Run(3);
        EXPECT_FALSE(Mediation::IsInterstitialAvailable());
        canvas.Call("DevUI.FastInter()");
        canvas.Call("DevUI.ShowBanner()");
        game.Run(3);
        EXPECT_TRUE(Mediation::ShouldShowInterstitial() && Mediation::IsInterstitialAvailable());
        EXPECT_GT(Engine::Screen::SafeArea().y, 0);
        canvas.Call("DevUI.HideBanner()");
        EXPECT_EQ(Engine::Screen::SafeArea().y, 0);
    });
}

TEST(EditorMediation, ReportsEachAdInOrder) {
    TestPlayer().Launch([](TestGame& game) {
        Mediation::makeClient = [] { return std::make_unique<EditorMediation>(); };
        game.Start();
        game.Run(6);
        auto& client = dynamic_cast<EditorMediation&>(*Mediation::Client());
        ASSERT_TRUE(Mediation::IsRewardedAvailable());
        vector<string> heard;
        auto note = [&](auto& event, const char* name) {
            event.Add(&heard, [&heard, name](const Ads::AdUnit&, auto&...) { heard.push_back(name); });
        };
        note(client.OnRewardedAdDisplayedEvent, "displayed");
        note(client.OnRewardedAdReceivedRewardEvent, "reward");
        note(client.OnRewardedAdDismissedEvent, "dismissed");
        note(client.OnInterstitialLoadedEvent, "loaded");
        note(client.OnInterstitialLoadFailedEvent, "failed");
        for (bool whole : {true, false}) {
            string paid;
            Mediation::ShowRewardedVideo(
                Ads::RewardType::bus, [&] { paid += "reward "; }, [&] { paid += "over"; }, false);
            game.Run(1);
            if (!whole) Engine::FindFirst<EditorAd>()->OnClickInterrupt();
            game.Run(12); // the next one loads
            EXPECT_EQ(paid, whole ? "reward over" : "over");
            EXPECT_EQ(std::exchange(heard, {}), whole ? (vector<string>{"displayed", "reward", "dismissed"})
                                                      : (vector<string>{"displayed", "dismissed"}));
        }
        auto& chances = EditorMediation::Settings();
        chances.interstitialLatencyMin = chances.interstitialLatencyMax = 2;
        for (auto [hit, report] : {std::pair(1.f, "loaded"), {0.f, "failed"}}) {
            chances.interstitialHit = hit;
            client.LoadInterstitial();
            game.Run(1.9f);
            EXPECT_EQ(heard, vector<string>());
            game.Run(0.2f);
            EXPECT_EQ(std::exchange(heard, {}), vector<string>{report});
            EXPECT_EQ(Mediation::IsInterstitialAvailable(), hit > 0);
        }
        game.errors.clear();
    });
}

#include <unistd.h>

#include "app/Settings.h"
#include "app/storage/GameSettings.h"
#include "developer/DebugCanvas.h"
#include "developer/DevUI.h"
#include "game/core/ICurrencyService.h"
#include "game/core/IUpgradableAttributes.h"
#include "game/digging/IRegionManager.h"
#include "game/digging/SiteTypes.h"
#include "game/equipment/IClothesManager.h"
#include "game/museum/IDisplayItems.h"
#include "game/offers/IAdsManager.h"
#include "game/offers/IShopManager.h"
#include "tests/support/TestGame.h"

using namespace Tovan;
using namespace Tovan::Kz;

static void Do(const string& call) {
    DebugCanvas::Open().Call(call);
}
static void Write(const char* entry, const string& text) {
    Engine::FindObject(entry)->Get<Engine::InputField>()->text = text;
}

TEST(Cheats, GiveWhatTheCallSays) {
    TestPlayer().Play([](TestGame& game) {
        auto& wallet = game.Get<ICurrencyService>();
        Do("DevUI.SetCurrency(DIAMOND, 70)");
        Do("DevUI.AddCurrency(DIAMOND, 7)");
        EXPECT_EQ(wallet.Get(Currency::DIAMOND), 77);
        for (const char* debt : {"DevUI.AddCurrency(DIAMOND, -500)", "DevUI.SetCurrency(DIAMOND, -500)"}) {
            wallet.Set(Currency::DIAMOND, 77);
            Do(debt);
            EXPECT_EQ(wallet.Get(Currency::DIAMOND), 0) << debt;
        }

        auto level = [&] { return game.Get<IUpgradableAttributes>().GetLevel(UpgradableAttribute::CHARACTER_POWER); };
        Do("DevUI.SetLevelUpgrade(CHARACTER_POWER, 7)");
        EXPECT_EQ(level(), 7);
        Do("DevUI.SetLevelUpgrade(CHARACTER_POWER, -5)");
        EXPECT_EQ(level(), 7);
        EXPECT_EQ(std::exchange(game.errors, {}).size(), 1);

        auto& clothes = game.Get<IClothesManager>();
        Do("DevUI.AddAllEquipments(25)");
        EXPECT_EQ(clothes.PlayerCloths().size(), Names(ClothType{}).size());
        for (const Cloth& cloth : clothes.PlayerCloths()) EXPECT_EQ(cloth.Level, 20);

        Do("DevUI.AddPremiumPassBox()");
        EXPECT_EQ(game.Get<IShopManager>().BoxOpenables().at(BoxEnum::PremiumPass), 1);
        for (auto [call, seconds] : {std::pair("DevUI.FastInter()", 5), std::pair("DevUI.NormalInter()", 60)}) {
            Do(call);
            EXPECT_EQ(game.Get<IAdsManager>().Element(AdsType::InterstitialAds)->Cycle, seconds);
        }
        Do("DevUI.AddAllPieces()");
        EXPECT_GT(game.Get<IDisplayItems>().PiecesHoldNumber(), 200);
        game.Run(3); // the hall begins anew
        EXPECT_EQ(Engine::Scenes::ActiveName(), "SceneGallery");

        for (const char* wrong : {"DevUI.SetCurrency(GOLD, much)", "DevUI.SetCurrency(GOLD)", "DevUI.Fly()"})
            EXPECT_THROW(Do(wrong), std::exception) << wrong;
        Do("DevUI.ResetSite()"); // before there is one
        ASSERT_EQ(game.errors.size(), 1);
        game.errors.clear();
        game.Get<IRegionManager>().GoToRegion(Region::FirstDino); // whoever has just travelled was in no site yet
        game.Run(2);
        Do("DevUI.LoadScene(SceneDiggingSite)");
        game.Run(2);
        EXPECT_EQ(Engine::Scenes::ActiveName(), "SceneDiggingSite");
    });
}
TEST(Cheats, ThePanelTakesWhatItsEntriesSay) {
    TestPlayer().Play([](TestGame& game) {
        DebugCanvas::Open().Show();
        Do("DebugCanvas.ToggleDebugPanel()");
        game.Frames(2);
        auto& wallet = game.Get<ICurrencyService>();
        Write("AmountEntry", "4321");
        Do("DevUI.SetCurrency");
        EXPECT_EQ(wallet.Get(Currency::GOLD), 4321);
        for (const char* senseless : {"much", "1.5", "99999999999999999999"}) {
            Write("AmountEntry", senseless);
            EXPECT_THROW(Do("DevUI.AddCurrency"), std::exception) << senseless;
        }
        EXPECT_EQ(wallet.Get(Currency::GOLD), 4321);

        auto& upgrades = game.Get<IUpgradableAttributes>();
        int most = upgrades.GetMaxLevel(UpgradableAttribute::CHARACTER_POWER);
        for (auto [power, distance] : {std::pair(std::min(80, most), 100.f), std::pair(1, 0.1f)}) {
            Do("DevUI.GodMode");
            EXPECT_EQ(upgrades.GetLevel(UpgradableAttribute::CHARACTER_POWER), power);
            EXPECT_EQ(MapConstance::FINDABLE_DISTANCE, distance);
        }
    });
}
TEST(Cheats, AnErasedSaveLeavesANewPlayer) {
    TestPlayer player;
    player.Play([](TestGame& game) {
        DevUI::beginAnew = [] { _exit(0); };
        Do("DevUI.SetCurrency(GOLD, 777000)");
        Settings::UniversalSettings().Set("gifts", 3);
        game.Run(20); // the game saves in the background, too
        Do("DevUI.ClearCache()");
        ADD_FAILURE() << "the game went on";
    });
    player.Play([](TestGame& game) {
        EXPECT_EQ(game.Get<ICurrencyService>().Get(Currency::GOLD), 100);
        EXPECT_EQ(Settings::UniversalSettings().Get("gifts", 0), 0);
    });
}

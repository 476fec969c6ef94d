#include <gtest/gtest.h>

#include <fstream>

#include "economy/Universe.h"
#include "economy/Upgradable.h"
#include "economy/samples/SampleEconomy.h"
#include "tests/support/TestGame.h"

using namespace Tovan;
using Core::Universe;

namespace {
// Buys the cheapest line that it can pay, each second, and begins anew as soon as that is worth it.
void PlayFor(TestGame& game, int seconds) {
    for (int i = 0; i < seconds; ++i) {
        game.Run(1);
        auto& world = *Universe::CurrentWorld();
        Engine::FindFirst<Sample::SampleEconomy>()->Prestige();
        for (auto* lines : world.Companions<Core::UpgradableManager>())
            for (Core::Upgradable* line : lines->Upgradables())
                while (line->CanUpgrade(world.Gold())) {
                    SecuredDouble price = line->Upgrade();
                    if (price <= 0) break; // a gate
                    world.SpendGold(price);
                }
    }
}
std::string Levels() {
    auto& world = *Universe::CurrentWorld();
    std::string outcome = Engine::Format("rung {0}", world.PrestigeIndex);
    for (auto* lines : world.Companions<Core::UpgradableManager>())
        for (Core::Upgradable* line : lines->Upgradables())
            outcome += Engine::Format(", {0} {1}", line->DisplayName(), int(line->CurrentLevel));
    return outcome;
}
} // namespace

TEST(SampleEconomy, IsWorthTheSameInOneSittingAndInMany) {
    constexpr int visits = 28, sitting = 600;
    constexpr double away = 6 * 3600 - sitting;
    std::string levels[2];
    double gold[2], earning = 0; // a second
    for (bool quits : {false, true}) {
        TestPlayer player;
        player.scene = "SampleEconomy";
        auto visit = [&](TestGame& game) {
            for (int i = 0; i < 600 && !Universe::CurrentWorld(); ++i) game.Frames(1);
            PlayFor(game, sitting);
            auto& world = *Universe::CurrentWorld();
            std::ofstream(player.data.Path("outcome"))
                << std::fixed << double(world.Gold()) << ' ' << double(world.Parameters().Earning->Value()) << ' '
                << Levels();
        };
        if (quits)
            for (int i = 0; i < visits; ++i) player.Launch(visit, 6 * 3600);
        else
            player.Launch([&](TestGame& game) {
                for (int i = 0; i < visits; ++i) {
                    if (i > 0) game.StayAway(away);
                    visit(game);
                }
            });
        std::ifstream outcome(player.data.Path("outcome"));
        std::getline(outcome >> gold[quits] >> earning >> std::ws, levels[quits]);
    }
    EXPECT_EQ(levels[0], levels[1]);
    EXPECT_TRUE(levels[0].starts_with("rung 1")) << levels[0];
    EXPECT_NEAR(gold[0], gold[1], visits * earning) << "a restart may cost the second in which it falls";
}

#include <gtest/gtest.h>

#include <fstream>

#include "engine/drawing/Drawing.h"
#include "engine/drawing/Effect.h"
#include "game/core/GetStats.h"
#include "tests/support/TestGame.h"

using namespace Tovan;

static void ForEachFile(const string& folder, const function<void(const string& path)>& call) {
    std::filesystem::path assets = "assets";
    for (auto& file : std::filesystem::recursive_directory_iterator(assets / folder))
        if (file.path().extension() == ".json")
            call(file.path().lexically_relative(assets).replace_extension().string());
}

// Every mistake in the designers' files is an error line, and each of those fails a test.
TEST(Content, FitsTheCode) {
    TestPlayer().Play([](TestGame&) {
        for (const char* folder : {"Developer", "Galleries", "Hud", "Museum", "People", "Popups", "Props", "Rows",
                                   "Sites", "Widgets", "World"})
            ForEachFile(folder, [](const string& name) { Engine::Assets::Template(name); });
        ForEachFile("Effects", [](const string& name) { Engine::Assets::Load<Engine::Effect>(name); });
        ForEachFile("Materials", [](const string& name) { Engine::Assets::Load<Engine::Material>(name); });
    });
}

static void GiveRewards(const Engine::Node& node, bool isReward, Kz::GetStats& stats) {
    if (!node.key.empty()) isReward = node.key.ends_with("eward") || node.key.ends_with("ewards"); // else of a list
    bool isCount = node.text.find_first_not_of("0123456789") == string::npos; // points and spins, which events give
    if (isReward && !isCount) EXPECT_NO_THROW(stats.ReceiveRewards(node.text)) << node.text;
    for (const Engine::Node& part : node.items) GiveRewards(part, isReward, stats);
}
TEST(Content, PromisesOnlyRewardsThatThereAre) {
    TestPlayer().Play([](TestGame& game) {
        ForEachFile("Configs", [&](const string& path) {
            SCOPED_TRACE(path);
            GiveRewards(Engine::Assets::ReadTree(path), false, game.Get<Kz::GetStats>());
        });
    });
}

TEST(Content, LeavesForLaterOnlyWhatTheGameLacks) {
    std::ifstream list("assets/Later.txt");
    for (std::string name; list >> name;) EXPECT_FALSE(Engine::TypeRecord::Find(name)) << name << " is built by now";
}

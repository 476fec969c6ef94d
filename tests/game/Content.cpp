#include <gtest/gtest.h>

#include <fstream>

#include "engine/drawing/Drawing.h"
#include "engine/drawing/Effect.h"
#include "tests/support/TestGame.h"

using namespace Tovan;

// Every mistake in the designers' files is an error line, and each of those fails a test.
TEST(Content, FitsTheCode) {
    TestPlayer().Play([](TestGame&) {
        auto each = [](const char* folder, auto call) {
            std::filesystem::path assets = "assets";
            for (auto& file : std::filesystem::recursive_directory_iterator(assets / folder))
                if (file.path().extension() == ".json")
                    call(file.path().lexically_relative(assets).replace_extension().string());
        };
        for (const char* folder : {"Developer", "Galleries", "Hud", "Museum", "People", "Popups", "Props", "Rows",
                                   "Sites", "Widgets", "World"})
            each(folder, [](const string& name) { Engine::Assets::Template(name); });
        each("Effects", [](const string& name) { Engine::Assets::Load<Engine::Effect>(name); });
        each("Materials", [](const string& name) { Engine::Assets::Load<Engine::Material>(name); });
    });
}

TEST(Content, LeavesForLaterOnlyWhatTheGameLacks) {
    std::ifstream list("assets/Later.txt");
    for (std::string name; list >> name;) EXPECT_FALSE(Engine::TypeRecord::Find(name)) << name << " is built by now";
}

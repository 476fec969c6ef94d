#include <gtest/gtest.h>

#include <fstream>
#include <set>

#include "engine/assets/TreeReader.h"
#include "engine/drawing/Drawing.h"
#include "engine/drawing/Effect.h"
#include "tests/support/TestGame.h"

using namespace Tovan;

// What a file names but doesn't hold is looked for where its copy hangs. Somebody must have it.
static bool IsSomewhere(const Engine::LooseEnds::End& end, const std::set<std::string>& names) {
    std::string_view wanted = end.wanted;
    if (end.part->Type().Find(end.field, Engine::Member::Field)->type->shape != Engine::TypeRecord::Calls)
        return names.contains(std::string(wanted.substr(wanted.rfind('/') + 1)));
    std::string_view call = wanted.substr(0, wanted.find('('));
    auto dot = call.rfind('.');
    if (dot != call.npos && !names.contains(std::string(call.substr(0, dot)))) return false;
    return std::ranges::any_of(Engine::TypeRecord::All(), [&](auto* type) {
        return Engine::RecordOf<Engine::Component>().Accepts(*type) &&
               type->Find(call.substr(dot + 1), Engine::Member::Operation);
    });
}
static void NoteNames(const Engine::Node& node, std::set<std::string>& names) {
    if (const Engine::Node* name = node.Find("name")) names.insert(name->text);
    for (const Engine::Node& item : node.items) NoteNames(item, names);
}

// Every mistake in the designers' files is an error line, and each of those fails a test.
TEST(Content, FitsTheCode) {
    TestPlayer().Play([](TestGame&) {
        auto each = [](const char* folder, auto call) {
            std::filesystem::path assets = "assets";
            for (auto& file : std::filesystem::recursive_directory_iterator(assets / folder))
                if (file.path().extension() == ".json")
                    call(file.path().lexically_relative(assets).replace_extension().string());
        };
        std::set<std::string> names;
        each(".", [&](const string& name) {
            names.insert(name.substr(name.rfind('/') + 1)); // of a template without a name
            NoteNames(Engine::Assets::ReadTree(name), names);
        });
        for (const char* folder : {"Developer", "Galleries", "Hud", "Museum", "People", "Popups", "Props", "Rows",
                                   "Sites", "Widgets", "World"})
            each(folder, [&](const string& name) {
                auto* file = Engine::Assets::Template(name);
                auto* open = file ? file->Get<Engine::LooseEnds>() : nullptr;
                if (!open) return;
                for (auto& end : open->ends) EXPECT_TRUE(IsSomewhere(end, names)) << end.where << end.wanted;
            });
        each("Effects", [](const string& name) { Engine::Assets::Load<Engine::Effect>(name); });
        each("Materials", [](const string& name) { Engine::Assets::Load<Engine::Material>(name); });
    });
}

TEST(Content, LeavesForLaterOnlyWhatTheGameLacks) {
    std::ifstream list("assets/Later.txt");
    for (std::string name; list >> name;) EXPECT_FALSE(Engine::TypeRecord::Find(name)) << name << " is built by now";
}

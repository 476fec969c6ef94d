// What typing errors, bad disks and interrupted downloads do to designers' files.
#include <gtest/gtest.h>

#include "engine/drawing/Particles.h"
#include "engine/drawing/Raster.h"
#include "engine/drawing/models/Model.h"
#include "engine/motion/Animator.h"
#include "engine/sound/Sound.h"
#include "tests/support/TestWorld.h"

using namespace Engine;

namespace {
void ShowModel(const string& path) {
    auto* model = Create("model")->Add<Model>();
    model->Show(path);
    model->Piece("lid");
}
void PlayStates(const string& path) {
    auto* actor = Create("actor");
    actor->SetActive(false);
    actor->Add<Model>()->model = "Models/Figures/Player";
    actor->Add<Animator>()->controller = path;
    actor->SetActive(true);
    for (const Node& state : Assets::ReadTree(path).items) {
        actor->Get<Animator>()->Play(state.key);
        World::now->Frame(0.4f);
    }
}
void PlayEffect(const string& path) {
    auto* particles = Create("effect")->Add<Particles>();
    particles->effect = Assets::Load<Effect>(path);
    particles->Play();
    for (int i = 0; i < 5; ++i) {
        World::now->Frame(0.2f);
        particles->Each([](const Speck&) {});
    }
}
void ShowPicture(const string& path) {
    if (auto sprite = Assets::Load<Sprite>(path)) PixelsOf(*sprite->texture, 64, 64);
}
struct Kind {
    const char* folder;
    void (*use)(const string& path);
};
const Kind kinds[] = {
    {"Models/Props", &ShowModel},
    {"Models/Figures", &ShowModel},
    {"Models/Fossils", &ShowModel},
    {"Models/Equipment", &ShowModel},
    {"Animations", &PlayStates},
    {"Effects", &PlayEffect},
    {"Materials", [](const string& path) { Assets::Load<Material>(path); }},
    {"Textures/UI", &ShowPicture},
    {"Sound/Effects", [](const string& path) { Assets::Load<AudioClip>(path); }},
    {"Popups", [](const string& path) { Assets::Template(path); }},
    {"Widgets", [](const string& path) { Assets::Template(path); }},
    {"Galleries", [](const string& path) { Assets::Template(path); }},
    {"Scenes", [](const string& path) { HangAll(Assets::ReadObjects(path), World::now->models.get()); }},
};

void Collect(Node& node, vector<Node*>& all) {
    all.push_back(&node);
    for (Node& item : node.items) Collect(item, all);
}
// Another value where one stood.
string Mistyped(const string& file) {
    const Node others = ParseJson(R"([null, true, -1, 0, 1e30, 9999, 0.001, "", "Nobody", "\u0000", [], {}, [[]], [1],
                                      [1e30, -1e30, 0], { "shape": "ball" }])");
    Node tree = ParseJson(file);
    vector<Node*> all;
    Collect(tree, all);
    Node& victim = *all[std::size_t(Random::Range(0, int(all.size())))];
    Node other = others.items[std::size_t(Random::Range(0, int(others.items.size())))];
    other.key = victim.key;
    victim = other;
    return WriteJson(tree);
}
} // namespace

TEST(Damage, TheGameGoesOnWithoutWhatIsWrong) {
    TestFolder folder;
    std::filesystem::copy("assets", folder.folder, std::filesystem::copy_options::recursive);
    Assets::UseFolder("assets/");
    std::map<string, vector<string>> names;
    for (const Kind& kind : kinds) names[kind.folder] = Assets::Names(kind.folder);
    for (std::uint64_t seed = 1; seed <= 200; ++seed) {
        TestWorld test;
        Random::Seed(seed);
        const Kind& kind = kinds[seed % std::size(kinds)];
        auto& paths = names[kind.folder];
        const string& path = paths[std::size_t(Random::Range(0, int(paths.size())))];
        Assets::UseFolder("assets/");
        string file = Assets::File(path).substr(string("assets/").size()), whole = Assets::ReadFile(path);
        bool isCut = !file.ends_with(".json") || Random::Range(0, 4) == 0;
        string damaged =
            isCut ? whole.substr(0, std::size_t(Random::Range(0, int(whole.size()) - 1))) : Mistyped(whole);
        SCOPED_TRACE(path + ", seed " + std::to_string(seed));
        folder.Put(file, damaged);
        Assets::UseFolder(folder.Path() + "/");
        EXPECT_NO_THROW(kind.use(path));
        test.Frames(3);
        EXPECT_TRUE(!isCut || !file.ends_with(".json") || !test.errors.empty());
        for (const string& line : test.errors) EXPECT_LT(line.size(), 1000u);
        folder.Put(file, whole);
    }
    Assets::UseFolder("assets/");
}
TEST(Damage, FilesThatLeadBackToThemselvesEnd) {
    TestWorld test;
    TestFolder folder;
    folder.Put("A.json", R"({ "like": "B" })");
    folder.Put("B.json", R"({ "like": "A" })");
    folder.Put("Hen.json", R"({ "name": "Hen", "children": [ { "template": "Egg" }, { "template": "Egg" } ] })");
    folder.Put("Egg.json", R"({ "name": "Egg", "children": [ { "template": "Hen" }, { "template": "Hen" } ] })");
    folder.Put("Doll.json", R"({ "parts": [ { "shape": "box" }, { "shape": "model", "model": "Doll" },
                                            { "shape": "model", "model": "Doll" } ] })");
    Assets::UseFolder(folder.Path() + "/");
    for (auto use : {+[] { Assets::ReadTree("A"); }, +[] { Assets::Template("Hen"); }, +[] { ShowModel("Doll"); }}) {
        use();
        EXPECT_FALSE(test.errors.empty());
        EXPECT_LT(test.errors.size(), 40u);
        test.errors.clear();
    }
    Assets::UseFolder("assets/");
}

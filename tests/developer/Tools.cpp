#include "developer/Aggregator.h"
#include "developer/DebugCanvas.h"
#include "developer/DebugPanel.h"
#include "developer/ManualValueTrigger.h"
#include "economy/Universe.h"
#include "engine/drawing/Quality.h"
#include "tests/support/TestGame.h"
#include "tests/ui/Screen.h"

using namespace Tovan;
using Engine::Object, Engine::SceneObject;
using std::string, std::vector;

namespace {
struct Lamp : Engine::Component, MasterTool::IToolProvider {
    int pressed = 0, order = 5;
    int Order() const override { return order; }
    string Label() const override { return "Lamp"; }
    void Press() { ++pressed; }
    string Told() const { return std::to_string(pressed) + " x"; }
    static void Describe(Engine::TypeBuilder<Lamp>& type) {
        using Tool = MasterTool::MethodAttribute;
        type.Base<Component>()
            .Method("Late", &Lamp::Press)
            .Mark(Tool{"Late", "", 7})
            .Method("Unmarked", &Lamp::Press)
            .Method("Press", &Lamp::Press)
            .Mark(Tool{"Early", "Do it", 9})
            .Method("Told", &Lamp::Told)
            .Mark(Tool{"Early", "", 1, true});
    }
};
REGISTER_TYPE(Lamp);
struct DarkLamp : Lamp { // its tools are those of its base
    bool HasTarget() const override { return false; }
    static void Describe(Engine::TypeBuilder<DarkLamp>& type) { type.Base<Lamp>(); }
};
REGISTER_TYPE(DarkLamp);

vector<string> GroupsOf(const MasterTool& registry, const Object& provider) {
    vector<string> lines;
    for (const auto& [group, tools] : registry.GetGroups(provider)) {
        lines.push_back(group + ":");
        for (const auto& tool : tools) lines.back() += " " + tool.Label();
    }
    return lines;
}
struct ToolPage : ScreenTest {
    SceneObject& Open() {
        return *Read(R"({ "name": "Page", "ToolList": {}, "children": [{ "name": "Groups", "data": "Groups",
            "Column": {}, "CanvasListView": { "itemTemplate": "Developer/ToolGroup" } }] })");
    }
};
} // namespace

TEST_F(ToolPage, FindsMarkedOperationsEverywhere) {
    auto* outlives = Engine::Create("outlives");
    Engine::KeepAcrossLoads(outlives);
    auto* kept = outlives->Add<Lamp>();
    auto* hidden = Engine::Create("hidden");
    hidden->SetActive(false);
    auto* first = Engine::Create("below", hidden->transform)->Add<DarkLamp>();
    first->order = -1;

    MasterTool registry;
    EXPECT_TRUE(registry.GetGroups(*kept).empty()) << "not looked for yet";
    registry.Setup();
    ASSERT_EQ(registry.Tools.size(), 2);
    EXPECT_EQ(registry.Tools[0].Whole(), first);
    for (auto* lamp : {kept, static_cast<Lamp*>(first)})
        EXPECT_EQ(GroupsOf(registry, *lamp), (vector<string>{"Early: Told Do it", "Late: Late"}));
    registry.GetMethods(*kept).back().Invoke(*kept);
    EXPECT_EQ(kept->pressed, 1);
}
TEST_F(ToolPage, ShowsButtonsAndTexts) {
    auto* lamp = Engine::Create("lamp")->Add<Lamp>();
    Engine::Create("dark")->Add<DarkLamp>();
    auto& page = Open();
    test.Frames(2);
    auto& groups = Below(page, "Groups");
    ASSERT_EQ(groups.children.size(), 2);
    SceneObject &early = *groups.children[0], &late = *groups.children[1];
    EXPECT_EQ(TextOf(early, "GroupName"), "Lamp: Early");
    auto& tools = Below(early, "GroupTools").children;
    EXPECT_EQ(TextOf(*tools[0], "ToldText"), "0 x");
    EXPECT_FALSE(Below(*tools[0], "Press").ActiveSelf());
    Below(*tools[1], "Press").Get<Engine::Button>()->onClick();
    Below(late, "Press").Get<Engine::Button>()->onClick();
    test.Frames(1);
    EXPECT_EQ(TextOf(*tools[0], "ToldText"), "2 x");

    Engine::Create("another")->Add<Lamp>();
    Engine::Destroy(lamp->object);
    test.Frames(2);
    EXPECT_EQ(TextOf(groups, "ToldText"), "0 x") << "the page follows what is there";
}

TEST(ToolPanel, ActsOnTheCurrentWorld) {
    TestPlayer player;
    player.scene = "SampleEconomy";
    player.Launch([](TestGame& game) {
        auto& tools = DebugCanvas::Open();
        auto& panel = *Engine::FindFirst<DebugPanel>();
        EXPECT_FALSE(panel.HasTarget());
        EXPECT_THROW(tools.Call("DebugPanel.AddGold"), std::exception);
        tools.Call("DebugCanvas.ToggleDebugPanel()");
        auto headings = [&] {
            game.Frames(2);
            vector<string> lines;
            for (auto* group : tools.object->GetAllBelow<Engine::Text>())
                if (group->object->name == "GroupName" && group->text.starts_with("Tool Panel"))
                    lines.push_back(group->text);
            return lines;
        };
        EXPECT_EQ(headings(), vector<string>());
        for (int i = 0; i < 600 && !panel.HasTarget(); ++i) game.Frames(1);
        EXPECT_EQ(headings(), (vector<string>{"Tool Panel: Gold", "Tool Panel: Diamond & BizPoint",
                                              "Tool Panel: On Demand Rendering", "Tool Panel: World"}));
        EXPECT_EQ(game.errors.size(), 1) << "a page without a player";
        game.errors.clear();

        auto& world = *Core::Universe::CurrentWorld();
        for (const char* amount : {"1k", "100", "10", "10"}) {
            panel.DecGold();
            EXPECT_EQ(panel.GoldGui(), amount);
        }
        double gold = world.Gold();
        auto adFree = [&] { return std::round(double(world.PowerUpManager()->AdFree()->Remaining())); };
        const struct {
            const char* operation;
            std::function<double()> value;
            double after;
        } cases[]{
            {"AddGold", [&] { return double(world.Gold()); }, gold + 10},
            {"AddBizPoint", [&] { return double(world.BizPoint()); }, 10000},
            {"AddDiamond", [&] { return double(world.Diamond()); }, 1000},
            {"AddReputation", [&] { return double(world.Reputation()); }, double(world.Reputation()) + 1000},
            {"Prestige", [&] { return double(world.PrestigeIndex); }, 1},
            {"ResetPrestige", [&] { return double(world.PrestigeIndex); }, 0},
            {"AdFree", adFree, 1800},
            {"StopAdFree", adFree, 0},
            {"OnDemandRenderingDecInterval", [&] { return std::stod(panel.OnDemandRenderingIntervalGui()); }, -1},
            {"OnDemandRenderingOn", [] { return double(Engine::Quality::frameInterval); }, -1},
            {"OnDemandRenderingOff", [] { return double(Engine::Quality::frameInterval); }, 0},
        };
        for (const auto& [operation, value, after] : cases) {
            tools.Call(string("DebugPanel.") + operation);
            EXPECT_EQ(value(), after) << operation;
        }
    });
}

struct ToolsByHand : ScreenTest {};

TEST_F(ToolsByHand, RaiseValuesOfEachCategory) {
    ManualValueTrigger trigger;
    trigger.values = {{"b", 2}, {"a", 1}, {"b", 3}};
    EXPECT_EQ(trigger.CategoryNames(), (vector<string>{"a", "b"}));
    EXPECT_EQ(trigger.GetDescription(1, 2.5), "Category 1: 2.5");
    EXPECT_THROW(trigger.GetValue(2), std::exception);
    vector<std::pair<int, double>> raised;
    trigger.ValueChanged.Add(&trigger, [&raised](int category, double value) { raised.emplace_back(category, value); });
    MasterTool::FindMethods(trigger).front().Invoke(trigger);
    EXPECT_EQ(raised, (vector<std::pair<int, double>>{{0, 1}, {1, 2}}));
}
TEST_F(ToolsByHand, SumUpTheFirstKindOfNumber) {
    auto* aggregator = Engine::Create("sums")->Add<tils::Aggregator>();
    auto told = [&](const vector<Engine::Value>& values) {
        aggregator->Sum(values);
        return test.lines.back().substr(test.lines.back().find(']') + 2);
    };
    EXPECT_EQ(told({1, 2.5f, 3}), "SUM(int) = 4");
    EXPECT_EQ(told({"one", 2.5f, 3.0}), "SUM(float) = 2.5");
    EXPECT_EQ(told({0.5, 3.0}), "SUM(double) = 3.5");
    told({"one"});
    EXPECT_EQ(test.errors.size(), 1) << "no number at all";
}

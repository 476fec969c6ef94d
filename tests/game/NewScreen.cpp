// The first popup of docs/screens.md, written as a newcomer would, with the slips that he may make.
#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/TreeReader.h"
#include "engine/ui/Widgets.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupBase.h"
#include "game/hud/PopupCanvas.h"
#include "tests/support/TestGame.h"

namespace Tovan::Kz::UI {
class HelloPopup : public PopupBase<string> { // its data: who is greeted
public:
    void Wave() {
        ++waves;
        TriggerChanged(-1); // the bindings read anew
    }
    static void Describe(TypeBuilder<HelloPopup>& type) {
        type.Base<PopupBase>().Field("Waves", &HelloPopup::waves).Method("Wave", &HelloPopup::Wave);
    }

private:
    int waves = 0;
};
REGISTER_TYPE(HelloPopup);
} // namespace Tovan::Kz::UI

using namespace Tovan;
using std::string;

static string LayoutOfTheGuide() {
    std::ifstream file("docs/screens.md");
    string guide(std::istreambuf_iterator<char>(file), {}), fence = "```json\n";
    auto begin = guide.find(fence) + fence.size();
    return guide.substr(begin, guide.find("```", begin) - begin);
}
static Engine::SceneObject* Read(const string& layout) {
    Engine::Node tree = Engine::ParseJson(layout);
    auto objects = Engine::TreeReader("Popups/HelloPopup").ReadObjects(tree);
    return Engine::Hang(std::move(objects.front()), Kz::UI::CanvasUI::Instance->_PopupCanvas()->object);
}

TEST(NewScreen, IsOneLayoutAndOneSmallClass) {
    TestPlayer().Play([](TestGame& game) {
        auto* popup = Read(LayoutOfTheGuide());
        popup->Get<Kz::UI::HelloPopup>()->Setup("Ada");
        auto* greeting = Engine::FindNear(*popup, "Greeting")->Get<Engine::Text>();
        EXPECT_EQ(greeting->text, "Ada, you waved 0 times");
        Engine::FindNear(*popup, "Wave")->Get<Engine::Button>()->onClick();
        EXPECT_EQ(greeting->text, "Ada, you waved 1 times");
        EXPECT_TRUE(game.errors.empty()) << game.errors.front();
    });
}

TEST(NewScreen, TellsEverySlip) {
    TestPlayer().Play([](TestGame& game) {
        const struct {
            const char *right, *wrong, *line;
        } slips[] = {
            {R"("HelloPopup": {})", R"("HeloPopup": {})", "HelloPopup: HeloPopup: no such component"},
            {R"("HelloPopup": {})", R"("HelloPopup": { "wvaes": 1 })", "HelloPopup: HelloPopup.wvaes: no such field"},
            {R"("HelloPopup": {})", R"("HelloPopup": { "Waves": 1.5 })", "HelloPopup: HelloPopup.Waves: 1.5 is no int"},
            {R"("size")", R"("szie")", "HelloPopup/Greeting: szie: no such key"},
            {R"("style": "center")", R"("style": "centre")",
             "HelloPopup/Greeting: Text: style: no text style \"centre\""},
            {R"({Waves})", R"({Wvaes})", "HelloPopup/Greeting: bind.text: Tovan.Kz.UI.HelloPopup has no"},
            {R"("bind": { "text")", R"("bind": { "txet")", "HelloPopup/Greeting: bind: nothing here has \"txet\""},
            {R"("bind": {)", R"("bind": { "on": "Progres",)",
             "HelloPopup/Greeting: bind.on: Tovan.Kz.UI.HelloPopup has no \"Progres\""},
            {R"("click": "Wave")", R"("click": "Wvae")", "HelloPopup/Wave: RippleButton.onClick: nobody has \"Wvae\""},
            {R"("Label": "Wave")", R"("Lable": "Wave")", "Wave: parts: no part \"Lable\""},
            {R"("Widgets/Button")", R"("Widgets/Buton")", "template: no template \"Widgets/Buton\""},
            {R"("Label": "Wave")", R"("Icon": "Textures/UI/Icons/wvae")", "no asset \"Textures/UI/Icons/wvae\""},
        };
        for (auto& [right, wrong, line] : slips) {
            string layout = LayoutOfTheGuide();
            auto place = layout.find(right);
            ASSERT_NE(place, string::npos) << right;
            game.errors.clear();
            Engine::Destroy(Read(layout.replace(place, string(right).size(), wrong)));
            ASSERT_FALSE(game.errors.empty()) << wrong;
            EXPECT_TRUE(game.errors.front().starts_with("Popups/HelloPopup: ")) << game.errors.front();
            EXPECT_NE(game.errors.front().find(line), string::npos) << game.errors.front();
        }
        game.errors.clear();
    });
}

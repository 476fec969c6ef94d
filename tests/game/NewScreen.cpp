// The first popup of docs/screens.md, written as a newcomer would, with the slips that he may make. It has a name of
// its own: his HelloPopup may stand in the game already.
#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/TreeReader.h"
#include "engine/ui/Widgets.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PopupBase.h"
#include "game/hud/PopupCanvas.h"
#include "tests/support/TestGame.h"

namespace Tovan::Kz::UI {
class GuidePopup : public PopupBase<string> { // its data: who is greeted
public:
    void Wave() {
        ++waves;
        TriggerChanged(-1); // the bindings read anew
    }
    static void Describe(TypeBuilder<GuidePopup>& type) {
        type.Base<PopupBase>().Field("Waves", &GuidePopup::waves).Method("Wave", &GuidePopup::Wave);
    }

private:
    int waves = 0;
};
REGISTER_TYPE(GuidePopup);
} // namespace Tovan::Kz::UI

using namespace Tovan;
using std::string;

static string LayoutOfTheGuide() {
    std::ifstream file("docs/screens.md");
    string guide(std::istreambuf_iterator<char>(file), {}), fence = "```json\n";
    auto begin = guide.find(fence) + fence.size();
    string layout = guide.substr(begin, guide.find("```", begin) - begin), hello = "HelloPopup";
    for (auto at = layout.find(hello); at != string::npos; at = layout.find(hello))
        layout.replace(at, hello.size(), "GuidePopup");
    return layout;
}
static Engine::SceneObject* Read(const string& layout) {
    Engine::Node tree = Engine::ParseJson(layout);
    auto objects = Engine::TreeReader("Popups/GuidePopup").ReadObjects(tree);
    return Engine::Hang(std::move(objects.front()), Kz::UI::CanvasUI::Instance->_PopupCanvas()->object);
}

TEST(NewScreen, IsOneLayoutAndOneSmallClass) {
    TestPlayer().Play([](TestGame& game) {
        auto* popup = Read(LayoutOfTheGuide());
        popup->Get<Kz::UI::GuidePopup>()->Setup("Ada");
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
            {R"("GuidePopup": {})", R"("GudePopup": {})", "GuidePopup: GudePopup: no such component"},
            {R"("GuidePopup": {})", R"("GuidePopup": { "wvaes": 1 })", "GuidePopup: GuidePopup.wvaes: no such field"},
            {R"("GuidePopup": {})", R"("GuidePopup": { "Waves": 1.5 })", "GuidePopup: GuidePopup.Waves: 1.5 is no int"},
            {R"("size")", R"("szie")", "GuidePopup/Greeting: szie: no such key"},
            {R"("style": "center")", R"("style": "centre")",
             "GuidePopup/Greeting: Text: style: no text style \"centre\""},
            {R"({Waves})", R"({Wvaes})", "GuidePopup/Greeting: bind.text: Tovan.Kz.UI.GuidePopup has no"},
            {R"("bind": { "text": "{Data}, you waved {Waves} times" })", R"("bind": "Waves")",
             "GuidePopup/Greeting: bind: can't be \"Waves\""},
            {R"("bind": { "text")", R"("bind": { "txet")", "GuidePopup/Greeting: bind: nothing here has \"txet\""},
            {R"("bind": {)", R"("bind": { "on": "Progres",)",
             "GuidePopup/Greeting: bind.on: Tovan.Kz.UI.GuidePopup has no \"Progres\""},
            {R"("click": "Wave")", R"("click": "Wvae")", "GuidePopup/Wave: RippleButton.onClick: nobody has \"Wvae\""},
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
            EXPECT_TRUE(game.errors.front().starts_with("Popups/GuidePopup: ")) << game.errors.front();
            EXPECT_NE(game.errors.front().find(line), string::npos) << game.errors.front();
        }
        game.errors.clear();
    });
}

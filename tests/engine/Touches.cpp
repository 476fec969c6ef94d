#include <gtest/gtest.h>

#include "engine/input/Input.h"
#include "engine/objects/Pace.h"
#include "tests/support/TestScreen.h"

using namespace Engine;

namespace {
string told; // by all that was touched
struct Touchable : Component, IPointerDown, IPointerUp, IPointerClick, IPointerEnter, IPointerLeave {
    std::function<void()> onDown;
    void OnStart() override { told += object->name + "start "; }
    void Say(string_view what) { told += object->name + string(what) + " "; }
    void OnPointerDown(const Pointer&) override {
        Say("down");
        if (onDown) onDown();
    }
    void OnPointerUp(const Pointer&) override { Say("up"); }
    void OnPointerClick(const Pointer&) override { Say("click"); }
    void OnPointerEnter(const Pointer&) override { Say("enter"); }
    void OnPointerLeave(const Pointer&) override { Say("leave"); }
    static void Describe(TypeBuilder<Touchable>& type) { type.Base<Component>(); }
};
REGISTER_TYPE(Touchable);

struct Touches : testing::Test {
    Touches() { told.clear(); }
    string Told() { return std::exchange(told, {}); }
};
constexpr const char* twoButtons = R"(
    { "name": "Low", "dock": "top left", "size": [400, 400], "Image": "Textures/UI/Panels/white", "Touchable": {} },
    { "name": "High", "dock": "top left", "size": [200, 200], "Touchable": {}, "children": [
        { "name": "Face", "dock": "fill", "Text": "Buy" } ] },
    { "name": "Shade", "dock": "top left", "size": [400, 400], "Image": "Textures/UI/Panels/white" })";
} // namespace

TEST_F(Touches, GoToTheTopmostOneThatAnswers) {
    TestScreen screen(twoButtons);
    Told();
    screen.Tap({100, 100});
    EXPECT_EQ(Told(), "Highenter Highdown Highup Highclick Highleave ")
        << "the shade lets it through, nothing below hears";
    screen.Tap({300, 300});
    EXPECT_EQ(Told(), "Lowenter Lowdown Lowup Lowclick Lowleave ");
    screen.Tap({900, 900});
    EXPECT_EQ(Told(), "");
    EXPECT_FALSE(TouchedAt({900, 100}));

    screen.Find<Image>("Shade")->takesTouches = true; // bars the way without an answer
    screen.Tap({100, 100});
    EXPECT_EQ(Told(), "");
    screen.Find("Shade")->SetLocalScale(Vec3(0));
    screen.Tap({100, 100});
    EXPECT_EQ(Told(), "Highenter Highdown Highup Highclick Highleave ") << "nobody hits what has no size";
}
TEST_F(Touches, ClickWhereTheyBegan) {
    TestScreen screen(twoButtons);
    Told();
    screen.Hold({100, 100});
    screen.Hold({300, 300});
    screen.Release();
    EXPECT_EQ(Told(), "Highenter Highdown Highleave Lowenter Highup Lowleave ") << "up goes to the taker of down";
    screen.Hold({100, 100});
    screen.Hold({300, 300});
    screen.Hold({100, 100});
    screen.Release();
    EXPECT_NE(Told().find("Highclick"), string::npos);
    screen.Hold({100, 100});
    Input::ReleaseAll(); // the app goes to the background
    EXPECT_EQ(Told(), "Highenter Highdown Highup Highleave ");
}
TEST_F(Touches, SurviveWhatButtonsDo) {
    TestScreen screen(twoButtons);
    auto* high = screen.Find<Touchable>("High");
    Told();
    screen.Hold({100, 100});
    high->object->SetActive(false); // between down and up
    screen.Release();
    EXPECT_EQ(Told(), "Highenter Highdown ");
    high->object->SetActive(true);
    high->onDown = [&] { DestroyNow(high->object); };
    screen.Tap({100, 100});
    EXPECT_EQ(Told(), "Highenter Highdown Lowenter Lowleave ");
    screen.Find<Touchable>("Low")->onDown = [] { throw std::runtime_error("broken"); };
    screen.Tap({100, 100});
    EXPECT_EQ(Told(), "Lowenter Lowdown Lowup Lowclick Lowleave ");
    EXPECT_EQ(screen.errors.size(), 1u);
    Copy(*screen.Find("Low")->object, screen.canvas->transform)->name = "New";
    Input::PutTouch(0, true, {300, 1620});
    screen.Frames(1);
    EXPECT_EQ(Told(), "Newstart Newenter Newdown ") << "it starts before it is touched";
}
TEST_F(Touches, GroupsSwitchThemOff) {
    TestScreen screen(R"({ "name": "Low", "dock": "fill", "Image": "Textures/UI/Panels/white", "Touchable": {} },
        { "name": "Panel", "dock": "fill", "CanvasGroup": {}, "children": [
            { "name": "High", "dock": "fill", "Image": "Textures/UI/Panels/white", "Touchable": {}, "Button": {} } ] })");
    auto* group = screen.Find<CanvasGroup>("Panel");
    Told();
    group->alpha = 0;
    screen.Tap({100, 100});
    EXPECT_EQ(Told(), "Highenter Highdown Highup Highclick Highleave ") << "invisible ones still take touches";
    group->interactable = false;
    screen.Tap({100, 100});
    EXPECT_EQ(Told(), "") << "covers what lies behind";
    group->blocksTouches = false;
    screen.Tap({100, 100});
    EXPECT_EQ(Told(), "Lowenter Lowdown Lowup Lowclick Lowleave ");
}
TEST_F(Touches, CanvasesCoverEachOtherByOrder) {
    TestScreen screen(R"({ "name": "First", "dock": "fill", "Canvas": { "order": 5 }, "children": [
            { "name": "A", "dock": "fill", "Image": "Textures/UI/Panels/white", "Touchable": {} } ] },
        { "name": "B", "dock": "fill", "Image": "Textures/UI/Panels/white", "Touchable": {} })");
    EXPECT_EQ(TouchedAt({9, 9})->name, "A");
    screen.Find<Canvas>("First")->order = 0;
    EXPECT_EQ(TouchedAt({9, 9})->name, "B");
}

// ---- scrolling ----
namespace {
struct Scrolling : Touches {
    TestScreen screen{
        R"({ "name": "View", "dock": "top left", "size": [400, 500], "ScrollView": "vertical", "children": [
        { "name": "Rows", "dock": "fill top", "Column": {}, "children": [
            { "name": "Row", "size": [400, 300], "Image": "Textures/UI/Panels/white", "Touchable": {} },
            { "name": "Gap", "size": [400, 900] }, { "name": "Last", "size": [400, 300] } ] } ] })"};
    ScrollView& view = *screen.Find<ScrollView>("View");
    float Top() { return screen.Area("Rows").y; }
};
} // namespace

TEST_F(Scrolling, TakesTheDragFromAButton) {
    Told();
    screen.Swipe({200, 290}, {200, 90}, 20);
    EXPECT_EQ(Told(), "Rowenter Rowdown Rowup Rowleave ") << "its up, no click";
    EXPECT_LE(Top(), -199);
    float before = Top();
    screen.Frames(5);
    EXPECT_LT(Top(), before) << "it goes on";
    screen.Run(3);
    before = Top();
    screen.Frames(5);
    EXPECT_EQ(Top(), before) << "and comes to rest";
    screen.Swipe({200, 400}, {200, 405}); // a trembling finger on the gap
    EXPECT_EQ(Top(), before);
    screen.Hold({200, 100});
    screen.Hold({200, 200});
    Input::ReleaseAll(); // the app goes to the background during a drag
    screen.Run(3);
    before = Top();
    screen.Hold({200, 300}); // this finger is still the old one
    EXPECT_EQ(Top(), before);
}
TEST_F(Scrolling, GoesAsFarWhereAPictureTakesLongerThanTheSwipe) {
    constexpr int frames = 12;
    screen.Swipe({200, 290}, {200, 170}, frames);
    screen.Run(3);
    float usual = Top();
    view.SetNormalized({0, 1});
    Told();
    for (int i = 0; i <= frames; ++i) Input::PutTouch(0, true, {200, 1920 - 290 + i * 10});
    Input::PutTouch(0, false, {200, 1920 - 170});
    Pace::Advance(0.25f);
    EXPECT_EQ(Told(), "Rowenter Rowdown Rowup Rowleave ") << "no click";
    screen.Run(3);
    EXPECT_NEAR(Top(), usual, 20);
}
TEST_F(Scrolling, ReturnsFromBeyondItsEnds) {
    screen.Swipe({200, 100}, {200, 400});
    EXPECT_GT(Top(), 10);
    EXPECT_LT(Top(), 300);
    screen.Run(1);
    EXPECT_NEAR(Top(), 0, 1);
    view.SetNormalized({0, 0});
    EXPECT_EQ(Top(), -1000);
    screen.Find("Gap")->SetSize({400, 100}); // the list gets shorter under it
    screen.Run(1);
    EXPECT_NEAR(Top(), -200, 1);
}
TEST_F(Scrolling, IsMovedByCodeWithUpToDateLayout) {
    view.SetEnabled(false);
    screen.Find("Gap")->SetSize({400, 400});
    view.SetNormalized({0, 0});
    EXPECT_EQ(Top(), -500);
    EXPECT_EQ(view.Normalized(), Vec2(0, 0));
    view.SetNormalized({0, 1});
    EXPECT_EQ(Top(), 0);
    view.SetEnabled(true);
    screen.Hold({200, 290});
    screen.Hold({200, 190});
    view.SetEnabled(false); // while it is dragged
    float top = Top();
    screen.Hold({200, 100});
    screen.Release();
    screen.Frames(10);
    EXPECT_EQ(Top(), top);
}
TEST_F(Scrolling, ShowsOnlyWhatLiesInIt) {
    view.SetNormalized({0, 0});
    EXPECT_EQ(TouchedAt({200, 1800}), view.object) << "on its whole area";
    EXPECT_FALSE(TouchedAt({200, 1300})) << "the list goes on, the view doesn't";
}

// ---- widgets ----
TEST_F(Touches, WidgetsKeepWhatTheyAreGiven) {
    TestScreen screen(
        R"({ "name": "Bar", "dock": "top left", "size": [400, 40], "Image": "Textures/UI/Bars/back", "Slider": { "high": 10, "value": 5, "fill": "Fill" },
            "children": [ { "name": "Fill", "dock": "fill", "Image": "Textures/UI/Bars/blue" } ] },
        { "name": "Field", "dock": "bottom", "size": [400, 40], "Text": {}, "InputField": { "limit": 4, "hint": "name" } })");
    auto* slider = screen.Find<Slider>("Bar");
    auto* fill = screen.Find<Image>("Fill");
    EXPECT_EQ(fill->fill, 0.5f);
    for (auto [given, kept] : {std::pair(-3.f, 0.f), {99.f, 10.f}, {NAN, 0.f}, {INFINITY, 10.f}}) {
        slider->Set(given);
        EXPECT_EQ(slider->Get(), kept);
    }
    screen.Tap({100, 20});
    EXPECT_EQ(slider->Get(), 10) << "where nobody listens, it only shows";
    float heard = -1;
    slider->onChange.Add(slider, [&heard](float value) { heard = value; });
    screen.Tap({100, 20});
    EXPECT_NEAR(heard, 2.5f, 0.01f);
    for (float broken : {NAN, -INFINITY, INFINITY, -1.f}) {
        fill->fill = broken;
        fill->Layers(1);
    }

    auto* field = screen.Find<InputField>("Field");
    string events;
    field->onSubmit.Add(field, [&](const string& text) { events += "submit " + text; });
    field->onEnd.Add(field, [&](const string& text) { events += " end " + text; });
    EXPECT_EQ(screen.Find<Text>("Field")->text, "name");
    screen.Tap({540, 1900});
    EXPECT_TRUE(Input::wantsText);
    Input::PutText("Z\xC3\xB6<b>");
    screen.Frames(1);
    EXPECT_EQ(field->text, "Z\xC3\xB6<b") << "four characters";
    for (int key : {keyErase, keyErase, keyErase, keyEnter}) {
        Input::PutKey(key, true);
        Input::PutKey(key, false);
        screen.Frames(2);
    }
    EXPECT_EQ(events, "submit Z end Z");
    EXPECT_FALSE(Input::wantsText);
}

#include "engine/ui/Layout.h"

#include <gtest/gtest.h>

#include "tests/support/TestScreen.h"

using namespace Engine;

namespace {
struct Placed {
    const char* data;
    std::map<string, Rect> areas; // from the upper left
};
void Check(const Placed& wanted) {
    SCOPED_TRACE(wanted.data);
    TestScreen screen(wanted.data);
    EXPECT_TRUE(screen.errors.empty()) << screen.errors.front();
    for (auto& [name, area] : wanted.areas) {
        Rect is = screen.Area(name);
        EXPECT_NEAR(is.x, area.x, 0.01f) << name;
        EXPECT_NEAR(is.y, area.y, 0.01f) << name;
        EXPECT_NEAR(is.width, area.width, 0.01f) << name;
        EXPECT_NEAR(is.height, area.height, 0.01f) << name;
    }
}
} // namespace

TEST(Layout, RectanglesLieWhereTheirKeysSay) {
    const Placed cases[] = {
        {R"({ "name": "A", "size": [100, 60] })", {{"A", {490, 930, 100, 60}}}},
        {R"({ "name": "A", "at": [10, 20], "size": [100, 60] })", {{"A", {500, 950, 100, 60}}}},
        {R"({ "name": "A", "dock": "top left", "at": [10, 20], "size": [100, 60] })", {{"A", {10, 20, 100, 60}}}},
        {R"({ "name": "A", "dock": "bottom right", "at": [10, 20], "size": [100, 60] })",
         {{"A", {970, 1840, 100, 60}}}},
        {R"({ "name": "A", "dock": "left", "at": [10, 20], "size": [100, 60] })", {{"A", {10, 950, 100, 60}}}},
        {R"({ "name": "A", "dock": "fill", "margin": [10, 20, 30, 40] })", {{"A", {10, 20, 1040, 1860}}}},
        {R"({ "name": "A", "dock": "fill bottom", "margin": [10, 20], "at": [0, 30], "size": [0, 60] })",
         {{"A", {10, 1830, 1060, 60}}}},
        {R"({ "name": "A", "dock": "fill right", "margin": 5, "size": [100, 0] })", {{"A", {980, 5, 100, 1910}}}},
        {R"({ "name": "A", "dock": "fill center", "size": [0, 60] })", {{"A", {0, 930, 1080, 60}}}},
        {R"({ "name": "A", "dock": "top", "pivot": [0, 0], "size": [100, 60] })", {{"A", {490, 0, 100, 60}}}},
        {R"({ "name": "A", "dock": "top", "pivot": [0.5, 1], "scale": 0.5, "size": [100, 60] })",
         {{"A", {515, 0, 50, 30}}}},
        {R"({ "name": "A", "turn": 90, "size": [100, 60] })", {{"A", {510, 910, 60, 100}}}},
        // As large as its content, away from the edge it is docked to.
        {R"({ "name": "A", "dock": "bottom", "at": [0, 10], "children": [
                { "name": "B", "size": [100, 60] }, { "name": "C", "active": false, "size": [200, 90] } ] })",
         {{"A", {490, 1850, 100, 60}}, {"B", {490, 1850, 100, 60}}}},
        {R"({ "name": "A", "dock": "top right", "pivot": [0, 0], "Image": "Textures/Currencies/gold" })",
         {{"A", {952, 0, 128, 128}}}},
    };
    for (const Placed& wanted : cases) Check(wanted);
}
TEST(Layout, RowsColumnsAndGridsPlaceTheirChildren) {
    const Placed cases[] = {
        {R"({ "name": "Row", "dock": "top left", "Row": { "pad": [10, 20, 30, 40], "gap": 5 }, "children": [
                { "name": "A", "size": [100, 60] }, { "name": "Off", "active": false, "size": [70, 70] }, { "name": "B", "size": [50, 80] } ] })",
         {{"Row", {0, 0, 195, 140}}, {"A", {10, 30, 100, 60}}, {"B", {115, 20, 50, 80}}}},
        {R"({ "name": "Row", "dock": "top left", "size": [500, 100], "Row": { "align": "center", "gap": 10, "stretch": true }, "children": [
                { "name": "A", "size": [100, 60] }, { "name": "B", "size": [50, 80] } ] })",
         {{"A", {170, 0, 100, 100}}, {"B", {280, 0, 50, 100}}}},
        {R"({ "name": "Row", "dock": "top left", "size": [500, 100], "Row": { "gap": 10 }, "children": [
                { "name": "A", "grow": 1, "size": [0, 60] }, { "name": "B", "size": [90, 80] }, { "name": "C", "grow": 3, "size": [40, 0] } ] })",
         {{"A", {0, 20, 87.5f, 60}}, {"B", {97.5f, 10, 90, 80}}, {"C", {197.5f, 50, 302.5f, 0}}}},
        {R"({ "name": "Column", "dock": "top left", "size": [300, 400], "Column": { "align": "bottom right", "pad": 10 }, "children": [
                { "name": "A", "size": [100, 60] }, { "name": "Loose", "loose": true, "dock": "fill" }, { "name": "B", "size": [50, 80] } ] })",
         {{"A", {190, 250, 100, 60}}, {"B", {240, 310, 50, 80}}, {"Loose", {0, 0, 300, 400}}}},
        {R"({ "name": "Grid", "dock": "fill top", "Grid": { "columns": 3, "cell": [100, 50], "gap": [10, 20], "pad": 5 }, "children": [
                { "name": "A" }, { "name": "B" }, { "name": "C" }, { "name": "D" } ] })",
         {{"Grid", {0, 0, 1080, 130}}, {"A", {380, 5, 100, 50}}, {"C", {600, 5, 100, 50}}, {"D", {380, 75, 100, 50}}}},
        // One content decides on the other, through several levels.
        {R"({ "name": "Column", "dock": "top left", "Column": { "gap": 10, "align": "left" }, "children": [
                { "name": "Row", "Row": {}, "children": [ { "name": "A", "size": [100, 60] }, { "name": "B", "size": [100, 90] } ] },
                { "name": "C", "size": [20, 20] } ] })",
         {{"Column", {0, 0, 200, 120}}, {"Row", {0, 0, 200, 90}}, {"A", {0, 15, 100, 60}}, {"C", {0, 100, 20, 20}}}},
    };
    for (const Placed& wanted : cases) Check(wanted);
}
TEST(Layout, FollowsEveryChangeInTheSameFrame) {
    TestScreen screen(R"({ "name": "List", "dock": "top left", "Column": { "gap": 10, "align": "left" }, "children": [
        { "name": "A", "size": [100, 60], "LayoutElement": {} }, { "name": "B", "size": [0, 40], "Text": "i" }, { "name": "C", "size": [50, 50] } ] })");
    auto placeOfC = [&] {
        screen.Frames(1);
        return screen.Area("C").y;
    };
    EXPECT_EQ(placeOfC(), 120);
    screen.Find("A")->SetSize({100, 80});
    EXPECT_EQ(placeOfC(), 140);
    screen.Find<Column>("List")->gap = 15;
    EXPECT_EQ(placeOfC(), 150);
    screen.Find<Column>("List")->pad.top = 5;
    EXPECT_EQ(placeOfC(), 155);
    screen.Find<Column>("List")->pad = {};
    screen.Find<Column>("List")->gap = 10;
    screen.Find<LayoutElement>("A")->ignored = true;
    EXPECT_EQ(placeOfC(), 50);
    screen.Find<LayoutElement>("A")->ignored = false;
    screen.Find("A")->object->SetActive(false);
    EXPECT_EQ(placeOfC(), 50);
    screen.Find("C")->SetFirstSibling();
    EXPECT_EQ(placeOfC(), 0);
    float narrow = screen.Area("List").width;
    screen.Find<Text>("B")->text = "a much longer line";
    screen.Frames(1);
    EXPECT_GT(screen.Area("List").width, narrow + 100);

    // Cleared and refilled in one call: nobody sees the old ones.
    Destroy(screen.Find("C")->object);
    Create("New", screen.Find("List"));
    screen.Find("New")->SetSize({10, 10});
    screen.Frames(1);
    EXPECT_EQ(screen.Area("New").y, 50);
    screen.Frames(1);
    EXPECT_EQ(screen.Area("New").y, 50);
}
TEST(Layout, RebuildsAtOnceWhenAsked) {
    TestScreen screen(R"({ "name": "List", "dock": "top left", "active": false, "Column": {} })");
    SceneObject* list = screen.Find("List")->object;
    for (int i = 0; i < 3; ++i)
        static_cast<RectTransform*>(Create("row", list->transform)->transform)->SetSize({30, 40});
    Layout::RebuildNow(*screen.Find("List"));
    EXPECT_EQ(screen.Find("List")->Size(), Vec2(30, 120)) << "also while it is hidden";
    list->transform->SetLocalScale(Vec3(0));
    list->SetActive(true);
    screen.Frames(1);
    EXPECT_EQ(screen.Find("List")->Size(), Vec2(30, 120)) << "a popup that opens from nothing";
}
TEST(Layout, CanvasesMeetTheirCameras) {
    TestScreen screen;
    Screen::Set({540, 960});
    Camera* main = Create("MainCamera")->Add<Camera>();
    main->orthographic = true;
    main->halfHeight = 8;
    main->transform->SetPosition({3, 2, -20});
    Camera* eye = Create("UICamera")->Add<Camera>();
    eye->near = -100;
    eye->layers = {"UI"};
    auto canvasOf = [&](Canvas::Mode mode) {
        SceneObject* canvas = Create("Canvas");
        canvas->Add<Canvas>()->mode = mode;
        canvas->Get<Canvas>()->camera = mode == Canvas::OnCamera ? eye : nullptr;
        screen.Frames(1);
        auto* mark = static_cast<RectTransform*>(Create("Mark", canvas->transform)->transform);
        mark->SetSize({84, 42});
        return mark;
    };
    auto areaAt = [&](RectTransform* mark, Vec3 place) {
        mark->SetPosition(place);
        return PixelArea(*mark);
    };
    Rect flat = areaAt(canvasOf(Canvas::Overlay), {100, 200, 0}); // its places are pixels
    EXPECT_NEAR(glm::distance(flat.Center(), Vec2(100, 200)), 0, 0.01f);
    EXPECT_NEAR(flat.width, 42, 0.01f);
    RectTransform* counter = canvasOf(Canvas::OnCamera);
    flat = areaAt(counter, {100, 200, 0}); // units of the reference screen, from its middle
    EXPECT_NEAR(glm::distance(flat.Center(), Vec2(320, 580)), 0, 0.01f);
    EXPECT_NEAR(glm::distance(Vec2(eye->WorldToScreen(counter->Position())), flat.Center()), 0, 0.01f);
    RectTransform* sign = canvasOf(Canvas::World);
    flat = areaAt(sign, {3, 3, 0}); // metres: 60 pixels each
    EXPECT_NEAR(glm::distance(flat.Center(), Vec2(270, 540)), 0, 0.01f);
    EXPECT_NEAR(flat.width, 60, 0.01f);
    sign->SetParent(counter); // its size in the world stays
    EXPECT_NEAR(sign->Scale().x, 1 / unitsPerMetre, 1e-5f);
    Screen::Set({1080, 1920});
}
TEST(Layout, CanvasesFitEveryScreen) {
    struct Case {
        Vec2 pixels;
        float notch, foot;
        Vec2 units;
        Rect safe; // from the lower left
    };
    const Case cases[] = {{{1080, 1920}, 0, 0, {1080, 1920}, {0, 0, 1080, 1920}},
                          {{540, 960}, 0, 0, {1080, 1920}, {0, 0, 540, 960}},
                          {{1080, 2340}, 90, 40, {1080, 2340}, {0, 40, 1080, 2210}},
                          {{1536, 2048}, 0, 0, {1440, 1920}, {0, 0, 1536, 2048}}};
    TestScreen screen(R"({ "name": "Safe", "dock": "safe" })");
    for (const Case& c : cases) {
        Screen::Set(c.pixels, c.notch, c.foot);
        screen.Frames(2);
        EXPECT_NEAR(glm::distance(screen.Find("Canvas")->Size(), c.units), 0, 0.01f) << c.pixels.x;
        Rect safe = PixelArea(*screen.Find("Safe"));
        EXPECT_NEAR(glm::distance(safe.Min(), c.safe.Min()), 0, 0.01f) << c.pixels.x;
        EXPECT_NEAR(glm::distance(safe.Size(), c.safe.Size()), 0, 0.01f) << c.pixels.x;
    }
    Screen::Set({1080, 1920});
}

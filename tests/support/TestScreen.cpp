#include "tests/support/TestScreen.h"

#include "engine/assets/TreeReader.h"
#include "engine/input/Input.h"

using namespace Engine;

static SceneObject* Read(string_view json, SceneObject* parent) {
    return Hang(std::move(TreeReader("test").ReadObjects(ParseJson(json)).front()), parent);
}
TestScreen::TestScreen(string_view children) {
    Screen::Set({1080, 1920});
    string json = R"({ "name": "Canvas", "dock": "fill", "Canvas": {}, "children": [)";
    canvas = Read(json.append(children) + "] }", nullptr);
    Frames(1);
}
SceneObject* TestScreen::Add(string_view object) {
    SceneObject* added = Read(object, canvas);
    Frames(1);
    return added;
}
SceneObject* TestScreen::Named(string_view name) {
    SceneObject* found = FindNear(*canvas, name);
    if (!found) throw std::runtime_error("no object " + string(name));
    return found;
}
Rect TestScreen::Area(string_view name) {
    Rect area = PixelArea(static_cast<RectTransform&>(*Named(name)->transform));
    return {area.x, Screen::Size().y - area.y - area.height, area.width, area.height};
}
void TestScreen::Hold(Vec2 at) {
    finger = {at.x, Screen::Size().y - at.y};
    Input::PutTouch(0, true, finger);
    Frames(1);
}
void TestScreen::Release() {
    Input::PutTouch(0, false, finger);
    Frames(1);
}
void TestScreen::Tap(Vec2 at) {
    Hold(at);
    Release();
}
void TestScreen::Swipe(Vec2 from, Vec2 to, int frames) {
    for (int i = 0; i <= frames; ++i) Hold(from + (to - from) * (float(i) / float(frames)));
    Release();
}

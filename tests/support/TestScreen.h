#pragma once
#include "engine/ui/Widgets.h"
#include "tests/support/TestWorld.h"

// A world with one canvas, 1080 x 1920 pixels, and on it what is written: { ... }, { ... }
struct TestScreen : TestWorld {
    explicit TestScreen(std::string_view children = {});
    Engine::SceneObject* Add(std::string_view object); // to the canvas
    template <class T = Engine::RectTransform> T* Find(std::string_view name) { return Named(name)->GetBelow<T>(true); }
    Engine::Rect Area(std::string_view name); // from the upper left, y downwards: as designers write it

    void Hold(Engine::Vec2 at); // a finger, from the upper left
    void Release();
    void Tap(Engine::Vec2 at);
    void Swipe(Engine::Vec2 from, Engine::Vec2 to, int frames = 10);
    Engine::SceneObject* canvas;

private:
    Engine::SceneObject* Named(std::string_view name);
    Engine::Vec2 finger{0};
};

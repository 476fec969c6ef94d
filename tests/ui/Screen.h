#pragma once
#include <gtest/gtest.h>

#include "engine/assets/TreeReader.h"
#include "engine/ui/Graphics.h"
#include "engine/ui/Widgets.h"
#include "tests/support/TestWorld.h"

// Objects as the files of a screen write them.
struct ScreenTest : testing::Test {
    TestWorld test;
    Engine::SceneObject* Read(std::string_view json) {
        Engine::Node tree = Engine::ParseJson(json);
        return Engine::Hang(std::move(Engine::TreeReader("Test").ReadObjects(tree).front()), nullptr);
    }
    static Engine::SceneObject& Below(Engine::SceneObject& object, std::string_view name) {
        return *Engine::FindNear(object, name);
    }
    static std::string TextOf(Engine::SceneObject& object, std::string_view name) {
        return Below(object, name).Get<Engine::Text>()->text;
    }
};

#include "engine/Engine.h"
#include <gtest/gtest.h>
using namespace Engine;
TEST(Smoke, Frame) {
    World w;
    Create("a");
    w.Frame(0.1f);
}

#pragma once
#include "platform/Services.h"
#include "tests/support/TestWorld.h"

// A phone of its own with an empty data folder. It answers on the main thread, some frames later, unless told to
// behave like the real one.
struct TestServices : TestFolder, Platform::Services {
    explicit TestServices(bool scripted = true) : Services({.data = folder, .scripted = scripted}) {}
};

#pragma once
#include "engine/drawing/Stage.h"

namespace Engine {
// What floats in a region's air: snow, bubbles, fish. Everywhere at once, though only some are drawn: whoever leaves on
// one side of the picture comes in on the other.
class Drift {
public:
    void Show(Stage& stage, const Shot& shot);

private:
    vector<std::shared_ptr<const Solid>> solids;
    string region;
};
} // namespace Engine

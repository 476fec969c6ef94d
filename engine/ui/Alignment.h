#pragma once
#include "engine/types/Node.h"

namespace Engine {
// Where something stands in the room it has: 0 at the left or top, 1 in the middle, 2 at the right or bottom.
struct Alignment {
    int x = 0, y = 0;
    int Code() const { return y * 3 + x; } // 0 upper left, row by row, 8 lower right
    float Share(int axis) const { return float(axis ? y : x) / 2; }
    friend bool operator==(const Alignment&, const Alignment&) = default;
};
// Distances to the edges of a rectangle.
struct Sides {
    float left = 0, top = 0, right = 0, bottom = 0;
    float Start(int axis) const { return axis ? top : left; }
    float Both(int axis) const { return axis ? top + bottom : left + right; }
    friend bool operator==(const Sides&, const Sides&) = default;
};
// Between neighbours, sideways and downwards.
struct Gaps {
    float x = 0, y = 0;
    float Along(int axis) const { return axis ? y : x; }
    friend bool operator==(const Gaps&, const Gaps&) = default;
};
bool ReadData(const Node& node, Alignment& value); // "top left"; one word alone leaves the other axis, "center" is both
bool ReadData(const Node& node, Sides& value);     // a number, [x, y] or [left, top, right, bottom]
bool ReadData(const Node& node, Gaps& value);      // a number or [x, y]
} // namespace Engine

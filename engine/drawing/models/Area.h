#pragma once
#include <functional>

#include "engine/types/Math.h"
#include "engine/types/Object.h"

namespace Engine {
class Pen;
using Area = vector<Vec2>; // convex, clockwise from above; x and z

// Cuts an area along a grid; `take` gets every tile and its place in the grid.
void CutArea(const Area& outline, float size, float gap, const std::function<void(const Area&, int, int)>& take);
void DrawArea(Pen& pen, const Area& outline, float height);
void DrawPlane(Pen& pen, const Area& outline, float height); // in pieces, as large planes must be
} // namespace Engine

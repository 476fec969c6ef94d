#pragma once
#include "engine/drawing/models/Motions.h"

namespace Engine {
constexpr Vec3 figureJoints[figureBones] = { // what each bone turns about, at rest
    {0, .46f, 0},     {0, .54f, 0},       {0, .94f, 0},      {-.235f, .88f, 0}, {-.27f, .68f, 0},
    {.235f, .88f, 0}, {.27f, .68f, 0},    {-.105f, .45f, 0}, {-.11f, .24f, 0},  {.105f, .45f, 0},
    {.11f, .24f, 0},  {.285f, .5f, .02f}, {0, .74f, -.18f},
};
int TintNamed(string_view name); // of "skin", "top" ...; -1: none
// From rest to the pose, in the figure's own frame.
void Solve(const FigurePose& pose, BoneMatrices& matrices);
} // namespace Engine

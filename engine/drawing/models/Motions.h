#pragma once
#include "engine/drawing/Solid.h"

namespace Engine {
enum FigureBone { Hips, Chest, Head, ArmL, ForeL, ArmR, ForeR, LegL, ShinL, LegR, ShinR, Tool, Pack };
int FigureBoneNamed(string_view name); // "hips", "armL" ...; -1: none
using FigurePose = std::array<BonePose, figureBones>;

// How people move: "walk", "dig", "look up" ... at a phase of the cycle, 0 to 1. A name that nobody knows is rest.
FigurePose Motion(string_view name, float phase);
} // namespace Engine

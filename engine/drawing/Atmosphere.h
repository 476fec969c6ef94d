#pragma once
#include <string>
#include <vector>

#include "engine/types/Math.h"

namespace Engine {
// Light and air of a region. Whoever knows the region that is shown says so; the renderer asks for it every frame.
struct Atmosphere {
    std::string region;
    Vec3 sunTo{-0.52f, 0.77f, -0.37f}; // toward the sun
    Vec3 sun{0.98f, 0.84f, 0.6f}, sky{0.47f, 0.45f, 0.56f}, ground{0.46f, 0.34f, 0.33f};
    Color fog{0.8f, 0.9f, 0.91f};                         // also what lies behind everything
    float fogFrom = 1.24f, fogTo = 2.3f, fogMost = 0.85f; // in distances between the camera and what it looks at
    float rim = 0.16f;
    std::vector<std::string> drift; // models that float in the air
    static Atmosphere now;
};
} // namespace Engine

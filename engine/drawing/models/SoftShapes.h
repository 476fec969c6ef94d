#pragma once
#include <memory>

#include "engine/drawing/Solid.h"

namespace Engine {
// A dark patch on the ground that fades outward; between a rectangle and an ellipse.
struct SoftPatch {
    Vec3 middle{0};
    Vec2 half{0.1f}; // of the part that doesn't fade
    float reach = 0.24f, alpha = 0.28f, square = 0.6f, yaw = 0;
    int sides = 12;
};
void AddPatch(Solid& soft, const SoftPatch& patch);
// Around the footprint of what stands there; none for what lies flat.
std::shared_ptr<const Solid> ContactShadow(const Solid& solid);
std::shared_ptr<const Solid> FigureContact(); // all people share it
} // namespace Engine

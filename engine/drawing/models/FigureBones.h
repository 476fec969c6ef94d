#pragma once
#include "engine/drawing/models/Motions.h"

namespace Engine {
struct FigureBoneInfo {
    string_view name;
    int parent;
    Vec3 joint; // what it turns about, at rest
};
extern const std::array<FigureBoneInfo, figureBones> figureSkeleton;
int TintNamed(string_view name); // of "skin", "top" ...; -1: none
// From rest to the pose, in the figure's own frame.
void Solve(span<const BonePose> pose, BoneMatrices& matrices);
Vec3 AnglesOfBone(const glm::mat3& turn); // as a pose has them
} // namespace Engine

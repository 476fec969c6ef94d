#include "engine/drawing/models/FigureBones.h"

#include <algorithm>

namespace Engine {
static constexpr string_view boneNames[] = {"hips", "chest", "head",  "armL", "foreL", "armR", "foreR",
                                            "legL", "shinL", "legR",  "shinR", "tool", "pack"};
static constexpr int boneParents[] = {-1, Hips, Chest, Chest, ArmL, Chest, ArmR, Hips, LegL, Hips, LegR, ForeR, Chest};
static constexpr string_view tintNames[] = {"", "skin", "top", "bottom", "hair", "accent", "shoes", "trim"};

template <std::size_t count> static int IndexOf(const string_view (&names)[count], string_view name) {
    auto found = std::find(names, names + count, name);
    return found == names + count ? -1 : int(found - names);
}
int FigureBoneNamed(string_view name) {
    return IndexOf(boneNames, name);
}
int TintNamed(string_view name) {
    return IndexOf(tintNames, name);
}

// Bones turn by yaw, roll and pitch, pitch first: a raised arm still swings forward.
static glm::mat3 TurnOfBone(Vec3 degrees) {
    Vec3 angle = glm::radians(degrees), s = glm::sin(angle), c = glm::cos(angle);
    return {{c.y * c.z, s.z, -s.y * c.z},
            {-c.y * s.z * c.x + s.y * s.x, c.z * c.x, s.y * s.z * c.x + c.y * s.x},
            {c.y * s.z * s.x + s.y * c.x, -c.z * s.x, -s.y * s.z * s.x + c.y * c.x}};
}
void Solve(const FigurePose& pose, BoneMatrices& matrices) {
    for (std::size_t bone = 0; bone < figureBones; ++bone) {
        const BonePose& own = pose[bone];
        glm::mat3 turn = TurnOfBone(own.turn);
        Vec3 scale = own.active ? own.scale : Vec3(0);
        for (int axis = 0; axis < 3; ++axis) turn[axis] *= scale[axis];
        Vec3 joint = figureJoints[bone];
        Mat4 matrix(turn);
        matrix[3] = Vec4(joint + own.offset - turn * joint, 1);
        int parent = boneParents[bone];
        matrices[bone] = parent < 0 ? matrix : matrices[std::size_t(parent)] * matrix;
    }
}
} // namespace Engine

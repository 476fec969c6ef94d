#include "engine/drawing/models/FigureBones.h"

#include <algorithm>

namespace Engine {
const std::array<FigureBoneInfo, figureBones> figureSkeleton{{
    {"hips", -1, {0, .46f, 0}},
    {"chest", Hips, {0, .54f, 0}},
    {"head", Chest, {0, .94f, 0}},
    {"armL", Chest, {-.235f, .88f, 0}},
    {"foreL", ArmL, {-.27f, .68f, 0}},
    {"armR", Chest, {.235f, .88f, 0}},
    {"foreR", ArmR, {.27f, .68f, 0}},
    {"legL", Hips, {-.105f, .45f, 0}},
    {"shinL", LegL, {-.11f, .24f, 0}},
    {"legR", Hips, {.105f, .45f, 0}},
    {"shinR", LegR, {.11f, .24f, 0}},
    {"tool", ForeR, {.285f, .5f, .02f}},
    {"pack", Chest, {0, .74f, -.18f}},
}};
int FigureBoneNamed(string_view name) {
    for (std::size_t bone = 0; bone < figureBones; ++bone)
        if (figureSkeleton[bone].name == name) return int(bone);
    return -1;
}
int TintNamed(string_view name) {
    static constexpr string_view names[] = {"", "skin", "top", "bottom", "hair", "accent", "shoes", "trim"};
    auto found = std::find(std::begin(names), std::end(names), name);
    return found == std::end(names) ? -1 : int(found - names);
}

// Bones turn by yaw, roll and pitch, pitch first: a raised arm still swings forward.
static glm::mat3 TurnOfBone(Vec3 degrees) {
    Vec3 angle = glm::radians(degrees), s = glm::sin(angle), c = glm::cos(angle);
    return {{c.y * c.z, s.z, -s.y * c.z},
            {-c.y * s.z * c.x + s.y * s.x, c.z * c.x, s.y * s.z * c.x + c.y * s.x},
            {c.y * s.z * s.x + s.y * c.x, -c.z * s.x, -s.y * s.z * s.x + c.y * c.x}};
}
Vec3 AnglesOfBone(const glm::mat3& turn) {
    float pitch = std::atan2(-turn[2].y, turn[1].y), yaw = std::atan2(-turn[0].z, turn[0].x);
    return glm::degrees(Vec3(pitch, yaw, std::asin(std::clamp(turn[0].y, -1.f, 1.f))));
}
void Solve(span<const BonePose> pose, BoneMatrices& matrices) {
    for (std::size_t bone = 0; bone < figureBones; ++bone) {
        const BonePose& own = pose[bone];
        glm::mat3 turn = TurnOfBone(own.turn);
        Vec3 scale = own.active ? own.scale : Vec3(0);
        for (int axis = 0; axis < 3; ++axis) turn[axis] *= scale[axis];
        Vec3 joint = figureSkeleton[bone].joint;
        Mat4 matrix(turn);
        matrix[3] = Vec4(joint + own.offset - turn * joint, 1);
        int parent = figureSkeleton[bone].parent;
        matrices[bone] = parent < 0 ? matrix : matrices[std::size_t(parent)] * matrix;
    }
}
} // namespace Engine

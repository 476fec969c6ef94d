#include "engine/drawing/models/Motions.h"

#include <algorithm>
#include <glm/gtc/constants.hpp>

namespace Engine {
namespace {
// One moment of a cycle: two waves a quarter apart.
struct Moment {
    float phase, s, c;
    explicit Moment(float phase)
        : phase(phase), s(std::sin(phase * glm::two_pi<float>())), c(std::cos(phase * glm::two_pi<float>())) {}
};
void TurnBone(FigurePose& pose, FigureBone bone, Vec3 turn) {
    pose[bone].turn = turn;
}
// Both arms, or both legs: what turns one to its side turns the other to the other.
void TurnPair(FigurePose& pose, FigureBone left, FigureBone right, Vec3 turn) {
    pose[left].turn = turn;
    pose[right].turn = {turn.x, -turn.y, -turn.z};
}
float SmoothStep(float x) {
    x = std::clamp(x, 0.f, 1.f);
    return x * x * (3 - 2 * x);
}

void Walk(const Moment& t, FigurePose& pose) {
    TurnBone(pose, LegL, {-32 * t.s, 0, 0});
    TurnBone(pose, LegR, {32 * t.s, 0, 0});
    TurnBone(pose, ShinL, {8 + 46 * std::max(t.c, 0.f), 0, 0});
    TurnBone(pose, ShinR, {8 + 46 * std::max(-t.c, 0.f), 0, 0});
    TurnBone(pose, ArmL, {30 * t.s, 0, -9});
    TurnBone(pose, ArmR, {-30 * t.s, 0, 9});
    TurnPair(pose, ForeL, ForeR, {-28, 0, 0});
    TurnBone(pose, Chest, {5, -6 * t.s, 0});
    TurnBone(pose, Head, {-3, 6 * t.s, 0});
    TurnBone(pose, Hips, {0, 0, 3 * t.s});
    pose[Hips].offset.y = 0.035f * std::abs(t.c);
}
void Haul(const Moment& t, FigurePose& pose) {
    Walk(t, pose);
    TurnBone(pose, Chest, {13, -6 * t.s, 0});
    TurnBone(pose, Head, {-12, 6 * t.s, 0});
    TurnPair(pose, ArmL, ArmR, {-34 + 5 * t.s, 0, -16});
    TurnPair(pose, ForeL, ForeR, {-98, 0, 0});
    TurnBone(pose, Pack, {0, 0, 3 * t.s});
}
void Hold(const Moment& t, FigurePose& pose) {
    Walk(t, pose);
    TurnBone(pose, ArmR, {-30 + 6 * t.s, 0, 12});
    TurnBone(pose, ForeR, {-82, 0, 0});
    TurnBone(pose, Tool, {71, -148, 56});
}
void Carry(const Moment& t, FigurePose& pose) {
    Walk(t, pose);
    TurnBone(pose, Chest, {-5, -6 * t.s, 0});
    TurnPair(pose, ArmL, ArmR, {-62 + 3 * t.c, 12, -9});
    TurnPair(pose, ForeL, ForeR, {-24, 0, 0});
}
void Idle(const Moment& t, FigurePose& pose) {
    TurnBone(pose, Chest, {1.5f * t.s, 0, 0});
    TurnBone(pose, Head, {-2, 22 * Moment(t.phase + 0.1f).s, 3 * t.s});
    TurnBone(pose, ArmL, {3 * t.s, 0, -8});
    TurnBone(pose, ArmR, {-3 * t.s, 0, 8});
    TurnPair(pose, ForeL, ForeR, {-14, 0, 0});
    pose[Hips].offset.y = 0.006f * t.s;
}
void LookUp(const Moment& t, FigurePose& pose) {
    TurnBone(pose, Chest, {-7, 0, 0});
    TurnBone(pose, Head, {-16, 12 * t.s, 0});
    TurnBone(pose, ArmR, {-48, -26, 10});
    TurnBone(pose, ForeR, {-112 + 4 * t.s, 0, 0});
    TurnBone(pose, ArmL, {12, 0, -8});
    TurnBone(pose, ForeL, {-30, 0, 0});
}
void Photograph(const Moment& t, FigurePose& pose) {
    TurnBone(pose, Head, {-4, 0, 0});
    TurnPair(pose, ArmL, ArmR, {-74, 16, 0});
    TurnPair(pose, ForeL, ForeR, {-34 + 2 * t.s, 0, 0});
}
void Sell(const Moment& t, FigurePose& pose) {
    float reach = std::max(t.s, 0.f);
    TurnBone(pose, ArmR, {-54 - 14 * reach, -10, 0});
    TurnBone(pose, ForeR, {-30 - 20 * reach, 0, 0});
    TurnBone(pose, ArmL, {-40, 10, 0});
    TurnBone(pose, ForeL, {-50, 0, 0});
    TurnBone(pose, Head, {4, 8 * t.s, 0});
}
void Cheer(const Moment& t, FigurePose& pose) {
    float high = std::abs(t.s);
    pose[Hips].offset.y = 0.2f * high;
    TurnBone(pose, ArmL, {-165 + 10 * t.c, 0, 36});
    TurnBone(pose, ArmR, {-165 - 10 * t.c, 0, -36});
    TurnPair(pose, ForeL, ForeR, {-16, 0, 0});
    TurnBone(pose, LegL, {-14 * high, 0, 0});
    TurnBone(pose, LegR, {16 * high, 0, 0});
    TurnBone(pose, ShinL, {30 * high, 0, 0});
    TurnBone(pose, ShinR, {34 * high, 0, 0});
    TurnBone(pose, Head, {-12, 0, 0});
    TurnBone(pose, Chest, {-5, 0, 0});
}
void Dig(const Moment& t, FigurePose& pose) {
    constexpr float top = 0.45f, fall = 0.13f, back = 0.68f;
    float blow = std::clamp((t.phase - top) / fall, 0.f, 1.f);
    float raised = SmoothStep(t.phase / top) * (1 - blow * blow);
    float struck = blow * blow * (1 - SmoothStep((t.phase - back) / (1 - back)));
    TurnBone(pose, Chest, {10 - 16 * raised + 30 * struck, 14 * raised - 8 * struck, 0});
    TurnBone(pose, Head, {4 + 4 * raised - 10 * struck, -10 * raised, 0});
    TurnBone(pose, ArmR, {-38 - 92 * raised - 8 * struck, -14, 6});
    TurnBone(pose, ForeR, {-38 + 2 * raised + 20 * struck, 0, 0});
    TurnBone(pose, ArmL, {-56 - 74 * raised - 10 * struck, 40, 0});
    TurnBone(pose, ForeL, {-34 + 8 * struck, 0, 0});
    TurnBone(pose, LegL, {-16 - 8 * struck, 0, 0});
    TurnBone(pose, ShinL, {16 + 12 * struck, 0, 0});
    TurnBone(pose, LegR, {16, 0, 0});
    TurnBone(pose, ShinR, {10 + 10 * struck, 0, 0});
    TurnBone(pose, Tool, {28 - 22 * raised - 34 * struck, 0, 0});
    pose[Hips].offset.y = -0.02f - 0.05f * struck;
}

struct KnownMotion {
    string_view name;
    void (*move)(const Moment&, FigurePose&);
};
constexpr KnownMotion motions[] = {
    {"walk", Walk},
    {"haul", Haul},
    {"hold", Hold},
    {"carry", Carry},
    {"idle", Idle},
    {"look up", LookUp},
    {"photograph", Photograph},
    {"sell", Sell},
    {"cheer", Cheer},
    {"dig", Dig},
};
const KnownMotion* FindMotion(string_view name) {
    for (const KnownMotion& motion : motions)
        if (motion.name == name) return &motion;
    return nullptr;
}
} // namespace

FigurePose Motion(string_view name, float phase) {
    FigurePose pose;
    if (const KnownMotion* motion = FindMotion(name)) motion->move(Moment(phase - std::floor(phase)), pose);
    return pose;
}
} // namespace Engine

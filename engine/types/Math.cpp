#include "engine/types/Math.h"

#include <algorithm>
#include <cmath>

namespace Engine {
Quat QuatFromEuler(Vec3 degrees) {
    Vec3 r = glm::radians(degrees);
    return glm::angleAxis(r.y, Vec3(0, 1, 0)) * glm::angleAxis(r.x, Vec3(1, 0, 0)) * glm::angleAxis(r.z, Vec3(0, 0, 1));
}
static float FullTurn(float degrees) {
    float turned = std::fmod(degrees, 360.f);
    return turned < 0 ? turned + 360 : turned;
}
Vec3 EulerFromQuat(Quat rotation) {
    Vec3 forward = rotation * Vec3(0, 0, 1);
    float pitch = std::asin(std::clamp(-forward.y, -1.f, 1.f));
    bool vertical = std::abs(forward.y) > 0.99999f;
    Vec3 up = rotation * Vec3(0, 1, 0);
    float yaw = vertical ? std::atan2(forward.y > 0 ? -up.x : up.x, forward.y > 0 ? -up.z : up.z)
                         : std::atan2(forward.x, forward.z);
    Quat facing = glm::angleAxis(yaw, Vec3(0, 1, 0)) * glm::angleAxis(pitch, Vec3(1, 0, 0));
    Quat rest = glm::inverse(facing) * rotation;
    float roll = 2 * std::atan2(rest.z, rest.w);
    return {FullTurn(glm::degrees(pitch)), FullTurn(glm::degrees(yaw)), FullTurn(glm::degrees(roll))};
}
Quat Blend(Quat a, Quat b, float share) {
    if (glm::dot(a, b) < 0) b = -b;
    return glm::normalize(a * (1 - share) + b * share);
}
Quat BlendOnSphere(Quat a, Quat b, float share) {
    return glm::slerp(a, b, share);
}
Vec3 Lerp(Vec3 a, Vec3 b, float share) {
    return a + (b - a) * std::clamp(share, 0.f, 1.f);
}
float Lerp(float a, float b, float share) {
    return a + (b - a) * std::clamp(share, 0.f, 1.f);
}
float DampAngle(float from, float to, float& velocity, float smoothTime, float delta) {
    if (delta <= 0) return from;
    float way = std::remainder(to - from, 360.f), goal = from + way;
    float omega = 2 / std::max(smoothTime, 0.0001f), x = omega * delta;
    float decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
    float change = -way, pull = (velocity + omega * change) * delta;
    velocity = (velocity - omega * pull) * decay;
    float reached = goal + (change + pull) * decay;
    if ((way > 0) != (reached > goal)) return reached;
    velocity = 0; // it would swing past its goal
    return goal;
}
float Angle(Vec2 a, Vec2 b) {
    float lengths = glm::length(a) * glm::length(b);
    return lengths > 0 ? glm::degrees(std::acos(std::clamp(glm::dot(a, b) / lengths, -1.f, 1.f))) : 0;
}
float Distance(Vec3 a, Vec3 b) {
    return glm::length(a - b);
}
float GroundDistance(Vec3 a, Vec3 b) {
    return glm::length(Vec2(a.x - b.x, a.z - b.z));
}
Vec3 Normalized(Vec3 v) {
    float length = glm::length(v);
    return length > 0.00001f ? v / length : Vec3(0);
}
} // namespace Engine

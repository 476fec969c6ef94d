#pragma once
#define GLM_FORCE_LEFT_HANDED
#define GLM_ENABLE_EXPERIMENTAL
#include <glm/glm.hpp>
#include <glm/gtc/quaternion.hpp>

namespace Engine {
using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;
using Quat = glm::quat;
using Mat4 = glm::mat4;

struct Color {
    float r = 1, g = 1, b = 1, a = 1;
    friend bool operator==(const Color&, const Color&) = default;
};
struct Rect {
    float x = 0, y = 0, width = 0, height = 0;
    friend bool operator==(const Rect&, const Rect&) = default;
    Vec2 Min() const { return {x, y}; }
    Vec2 Size() const { return {width, height}; }
    Vec2 Center() const { return {x + width / 2, y + height / 2}; }
    bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
};
struct Ray {
    Vec3 from{0}, direction{0, 0, 1};
};

Quat QuatFromEuler(Vec3 degrees);  // pitch, yaw, roll; roll is applied first
Vec3 EulerFromQuat(Quat rotation); // each 0 to 360
Quat Blend(Quat a, Quat b, float share), BlendOnSphere(Quat a, Quat b, float share);
Vec3 Lerp(Vec3 a, Vec3 b, float share); // the share is held in 0 to 1
float Lerp(float a, float b, float share);
// Critically damped, by the shorter way; the caller keeps the velocity.
float DampAngle(float from, float to, float& velocity, float smoothTime, float delta);
float Angle(Vec2 a, Vec2 b); // degrees; 0 when a side has no length
float Distance(Vec3 a, Vec3 b), GroundDistance(Vec3 a, Vec3 b);
Vec3 Normalized(Vec3 v); // zero when the length is 0.00001 or less
} // namespace Engine

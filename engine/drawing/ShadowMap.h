#pragma once
#include "engine/drawing/Card.h"
#include "engine/drawing/Shot.h"

namespace Engine {
// Seen from the sun. What stands still is drawn once and copied for every picture; what moves is drawn into the copy.
class ShadowMap {
public:
    ShadowMap();
    ~ShadowMap();
    ShadowMap(const ShadowMap&) = delete;
    // Covers the floor that the picture shows, down to the lowest one. True: it looks somewhere else now, so nothing in
    // it holds.
    bool Aim(const Shot& shot, Vec3 sunTo, float lowest);
    void BeginStill() const;
    void BeginMoving() const;
    void End() const;
    GLuint Picture() const { return moving.depth; }
    const Mat4& View() const { return view; }
    Mat4 Lookup() const; // world to the map's own coordinates
    static constexpr int size = 1024;

private:
    struct Half {
        GLuint frame = 0, depth = 0;
    } still, moving;
    Mat4 view{1};
    Vec3 sun{0};
    Vec2 middle{0}, half{0}; // in metres, as the sun sees them
};
} // namespace Engine

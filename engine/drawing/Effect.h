#pragma once
#include "engine/drawing/Solid.h"

namespace Engine {
struct Range { // [least, most]
    float least = 0, most = 0;
    float At(float share) const { return least + (most - least) * share; }
};
struct Curve { // [[part of the life, value], ...]
    vector<Vec2> points;
    float At(float part, float otherwise) const;
};
bool ReadData(const Node& node, Range& value);
bool ReadData(const Node& node, Curve& value);

// Some small things of one kind, flying off together. Metres, seconds, degrees.
struct Burst {
    Node solid;  // a shape as in models, of unit size
    string soft; // or this: "disc" faces the camera, "ring" lies on the ground
    int count = 1;
    float delay = 0, over = 0; // when the first one comes, and how long it takes until the last
    Range life{1, 1}, scale{0.1f, 0.1f}, speed, up{90, 90};
    float gravity = 0, drag = 0, radius = 0, height = 0.1f, glow = 0, spin = 0;
    Curve grow, alpha;
    vector<string> colors;
    static void Describe(TypeBuilder<Burst>& type);
};
struct Effect : Asset {
    float duration = 1, loop = 0; // begins again after so many seconds, until it is stopped
    vector<Burst> bursts;
    static void Describe(TypeBuilder<Effect>& type);
};

// One of them at a moment, around the middle of the effect.
struct Speck {
    const Burst* burst;
    Vec3 place, turn;
    float size, alpha; // alpha: of soft ones
    std::size_t color; // in the burst's list
};
} // namespace Engine

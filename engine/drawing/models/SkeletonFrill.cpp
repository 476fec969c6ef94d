#include "engine/drawing/models/Skeleton.h"

namespace Engine {
// The bony shield behind a horned skull: a bowl that stands up from it.
struct Skeleton::Frill {
    float width, height, tilt, unit; // unit: the length of the skull
    Vec3 Up() const { return {0, std::cos(tilt), -std::sin(tilt)}; }
    Vec3 Front() const { return {0, std::sin(tilt), std::cos(tilt)}; }
    Vec3 Thickness() const { return Front() * (-0.045f * unit); }
    Vec3 At(float angle, float radius) const { // the radius is 1 at its edge
        float cup = 0.18f * unit * radius * radius * (0.35f + 0.65f * std::abs(std::sin(angle)));
        return Vec3(std::sin(angle) * width * radius, 0.12f * unit, 0.1f * unit) +
               Up() * (std::cos(angle) * height * radius) + Front() * cup;
    }
    Vec3 Outward(float angle) const { return Normalized(At(angle, 1.25f) - At(angle, 0.85f)); }
};

void Skeleton::DrawFrill(const Fields& data) {
    Frill frill{data.Number("width", 0.6f) * headLength, data.Number("height", 0.7f) * headLength,
                glm::radians(data.Number("tilt", 40)), headLength};
    float arc = glm::radians(data.Number("arc", 115)), bump = data.Number("bumps", 0.07f) * headLength;
    int scallops = data.Count("scallops", 12, 1);
    bool hasHoles = data.Flag("holes");
    Pen pen = Bone("frill");
    pen.MoveTo(head);
    Color edgeColor = pen.color;
    for (int i = 0; i < scallops; ++i) {
        float from = glm::mix(-arc, arc, float(i) / float(scallops));
        float to = glm::mix(-arc, arc, float(i + 1) / float(scallops)), middle = (from + to) / 2;
        float aside = std::abs(std::sin(middle));
        DrawScallop(pen, frill, from, to, hasHoles && aside > 0.2f && aside < 0.93f && std::cos(middle) > -0.1f);
        Vec3 edge = frill.At(middle, 1) + frill.Thickness() * 0.5f;
        pen.color = edgeColor;
        pen.Ball(edge + frill.Outward(middle) * bump * 0.15f, Vec3(bump * 0.9f), 5, 3);
    }
    if (data.Has("spikes")) DrawFrillSpikes(data.Part("spikes"), frill);
}
// One part of the shield, from its middle to the edge; a hole is a darker stretch.
void Skeleton::DrawScallop(Pen& pen, const Frill& frill, float from, float to, bool hasHole) {
    constexpr int rings = 3;
    constexpr float radii[rings + 1] = {0.12f, 0.5f, 0.84f, 1};
    float shades[rings] = {0.93f, hasHole ? 0.62f : 0.99f, 1.04f};
    Vec3 back = frill.Thickness();
    for (int ring = 0; ring < rings; ++ring) {
        Vec3 a = frill.At(from, radii[ring]), b = frill.At(to, radii[ring]);
        Vec3 c = frill.At(to, radii[ring + 1]), d = frill.At(from, radii[ring + 1]);
        pen.color = Shaded(color, shades[ring]);
        pen.Quad(a, d, c, b);
        pen.color = Shaded(color, 0.85f);
        pen.Quad(a + back, b + back, c + back, d + back);
        if (ring + 1 == rings) pen.Quad(d, d + back, c + back, c);
    }
}
void Skeleton::DrawFrillSpikes(const Fields& spikes, const Frill& frill) {
    int count = spikes.Count("count", 6, 2);
    float arc = glm::radians(spikes.Number("arc", 80)), longest = spikes.Number("length", 0.5f) * headLength;
    Pen pen = Bone("frill spikes");
    pen.MoveTo(head);
    for (int i = 0; i < count; ++i) {
        float angle = glm::mix(-arc, arc, float(i) / float(count - 1));
        float length = longest * (0.65f + 0.35f * std::cos(angle * 0.9f));
        Vec3 root = frill.At(angle, 0.95f) + frill.Thickness() * 0.5f, way = frill.Outward(angle) * length;
        pen.Tube({root, root + way * 0.5f, root + way - frill.Front() * length * 0.12f},
                 {0.055f * headLength, 0.045f * headLength, 0.006f * headLength});
    }
}
} // namespace Engine

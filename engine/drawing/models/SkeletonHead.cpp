#include <algorithm>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/drawing/models/Skeleton.h"

namespace Engine {
// A column of the sections at a place along the skull: 1 half width, 2 top, 3 bottom.
static float SkullAt(const vector<Fields::Row>& sections, float along, std::size_t column) {
    for (std::size_t i = 0; i + 1 < sections.size(); ++i) {
        float from = sections[i][0], to = sections[i + 1][0];
        if (along > to) continue;
        float share = to > from ? std::clamp((along - from) / (to - from), 0.f, 1.f) : 0;
        return glm::mix(sections[i][column], sections[i + 1][column], share);
    }
    return sections.back()[column];
}
static vector<Pen::Ring> SkullRings(const vector<Fields::Row>& sections, float length) {
    vector<Pen::Ring> rings;
    for (auto& row : sections)
        rings.push_back({Vec3(0, (row[2] + row[3]) * 0.5f, row[0]) * length,
                         {row[1] * length, 0, 0},
                         {0, (row[2] - row[3]) * 0.5f * length, 0}});
    return rings;
}

void Skeleton::DrawSkull() {
    Fields skull = plan.Part("skull");
    const Link& end = neck.size() > 1 ? neck.back() : torso.back();
    headLength = skull.Number("length", 1);
    float yaw = glm::degrees(std::atan2(end.ahead.x, end.ahead.z)) + skull.Number("yaw", 0);
    head = PlacedAt(end.at, {skull.Number("pitch", 20), yaw, 0});
    Sections sections = skull.Rows("sections", 2), upper;
    if (sections.empty()) return;
    Pen pen = Bone("skull");
    pen.MoveTo(head);
    pen.Loft(SkullRings(sections, headLength), {.square = skull.Number("square", 0.8f)});
    DrawSockets(skull, sections);
    Fields teeth = skull.Part("teeth");
    if (skull.Has("jaw")) DrawJaw(skull.Part("jaw"), teeth);
    string_view teethPiece = "skull";
    if (skull.Has("upper")) {
        upper = skull.Rows("upper", 2);
        teethPiece = "upper jaw";
        Pen jaw = Bone(teethPiece);
        jaw.MoveTo(head);
        jaw.Loft(SkullRings(upper, headLength), {.sides = 6, .square = 0.8f});
    }
    Pen toothPen = Bone(teethPiece);
    toothPen.MoveTo(head);
    if (skull.Has("teeth")) DrawTeeth(teeth, upper.empty() ? sections : upper, toothPen, true);
    if (skull.Has("frill")) DrawFrill(skull.Part("frill"));
}
void Skeleton::DrawJaw(const Fields& jaw, const Fields& teeth) {
    Sections sections = jaw.Rows("sections", 2);
    if (sections.empty()) return;
    Vec3 hinge = Vec3(0, sections[0][2], sections[0][0]) * headLength;
    Pen pen = Bone(jaw.Text("part", "lower jaw"));
    pen.MoveTo(head * PlacedAt(hinge, {jaw.Number("open", 10), 0, 0}) * PlacedAt(-hinge, Vec3(0)));
    pen.color = Shaded(color, 0.9f);
    pen.Loft(SkullRings(sections, headLength), {.sides = 6, .square = 0.8f});
    if (!teeth.Data().items.empty()) DrawTeeth(teeth, sections, pen, false);
}
// Dark holes lie on the skin of the skull: [along, height, half length, half height].
void Skeleton::DrawSockets(const Fields& skull, const Sections& sections) {
    Pen pen(pieces["skull"], dark);
    pen.MoveTo(head);
    auto draw = [&](float along, float y, float halfLength, float halfHeight) {
        float width = SkullAt(sections, along, 1), top = SkullAt(sections, along, 2),
              bottom = SkullAt(sections, along, 3);
        float share = std::clamp((y - (top + bottom) / 2) / std::max((top - bottom) / 2, 0.01f), -0.95f, 0.95f);
        float x = width * std::pow(1 - std::pow(std::abs(share), 2.6f), 0.385f);
        Vec3 radii(0.16f * std::min(halfLength, halfHeight) + 0.09f * x, halfHeight, halfLength);
        for (float side : {-1.f, 1.f}) pen.Ball(Vec3(side * x * 0.93f, y, along) * headLength, radii * headLength, 7);
    };
    if (skull.Has("eye")) {
        auto eye = skull.List("eye");
        draw(eye[0], eye[1], eye[2], eye[2]);
    }
    for (auto& hole : skull.Rows("holes", 0)) draw(hole[0], hole[1], hole[2], hole[3]);
}
void Skeleton::DrawTeeth(const Fields& teeth, const Sections& sections, Pen pen, bool areUpper) {
    int count = teeth.Count("count", 7, 1);
    float from = teeth.Number("from", 0.45f), to = teeth.Number("to", 0.97f);
    float size = teeth.Number("size", 0.07f) * (areUpper ? 1 : 0.75f), down = areUpper ? -1 : 1;
    pen.color = RegionColor("tooth");
    for (int i = 0; i < count; ++i) {
        float along = glm::mix(from, to, (float(i) + (areUpper ? 0.5f : 0.1f)) / float(count));
        float width = SkullAt(sections, along, 1) * 0.84f, y = SkullAt(sections, along, areUpper ? 3 : 2);
        for (float side : {-1.f, 1.f}) {
            Vec3 root = Vec3(side * width, y - down * 0.02f, along) * headLength;
            Vec3 tip = root + Vec3(0, down * size, -size * 0.2f) * headLength;
            pen.Tube({root, tip}, {size * 0.36f * headLength, size * 0.04f * headLength}, {.sides = 4});
        }
    }
}

// ---- horns ----
// Tusks, antlers and crests: a tube that bends from one direction to another. Lengths are parts of the skull's.
void Skeleton::DrawHorn(const Fields& horn) {
    constexpr int bends = 6;
    Vec3 start = Normalized(horn.Point("dir", {0, 0.5f, 1})), end = Normalized(horn.Point("end", start));
    Vec3 at = horn.Point("at") * headLength;
    float length = horn.Number("length", 0.5f) * headLength, thick = horn.Number("thick", 0.07f) * headLength;
    float taper = horn.Number("taper", 1.5f);
    vector<Vec3> points{at};
    vector<float> radii{thick};
    for (int i = 1; i <= bends; ++i) {
        float share = float(i) / bends;
        at += Normalized(glm::mix(start, end, share)) * (length / bends);
        points.push_back(at);
        radii.push_back(thick * (1 - std::pow(share, taper) * 0.93f));
    }
    string piece(horn.Text("part", "horns"));
    bool isSided = horn.Flag("sided"), isPair = horn.Flag("mirror", true);
    auto tines = horn.Rows("tines", 0);
    TubeStyle style{.flat = horn.Number("flat", 1), .up = horn.Point("face", {0, 1, 0.01f})};
    for (float side : {-1.f, 1.f}) {
        if (side > 0 && !isPair) break;
        Pen pen = Bone(isSided ? (side > 0 ? "right " : "left ") + piece : piece);
        pen.MoveTo(glm::scale(head, {side, 1, 1}));
        pen.color = horn.Paint("color", pen.color);
        pen.Tube(points, radii, style);
        for (auto& tine : tines) DrawTine(pen, tine, points, thick);
    }
}
// A branch of an antler: [share of its length, own length, direction].
void Skeleton::DrawTine(Pen& pen, const Fields::Row& tine, span<const Vec3> horn, float thick) {
    float size = tine[1] * headLength;
    Vec3 root = horn[std::min(std::size_t(std::max(tine[0], 0.f) * float(horn.size() - 1)), horn.size() - 1)];
    Vec3 way = Normalized(Vec3(tine[2], tine[3], tine[4])) * size;
    pen.Tube({root, root + way * 0.5f + Vec3(0, 0.02f * headLength, 0), root + way + Vec3(0, 0.12f * size, 0)},
             {thick * 0.8f, thick * 0.6f, thick * 0.08f}, {.sides = 5});
}
} // namespace Engine

/*
 * Draws the additions that a plan lists beside the plain skeleton: rows of plates or spikes, tail
 * ends, fins, armour and free shapes. DrawExtra picks the method by the kind, and that method
 * reads its measures from the same fields, with defaults for what is left out. Places come from
 * Spine, so the chains must be laid before anything here runs. Pens from Bone advance the shared
 * seed, while shell and solid make pens of their own and leave it alone.
 */
#include <algorithm>

#include "engine/drawing/models/Skeleton.h"

namespace Engine {
void Skeleton::DrawExtra(const Fields& extra) {
    string_view kind = extra.Text("kind");
    if (kind == "horn") return DrawHorn(extra);
    if (kind == "plates" || kind == "spikes" || kind == "spines") return DrawRow(extra, kind);
    if (kind == "club") return DrawClub(extra);
    if (kind == "fluke") return DrawFluke(extra);
    if (kind == "fin") return DrawFin(extra);
    if (kind == "shell") return DrawShell(extra);
    if (kind == "solid") return DrawSolid(extra);
    // Reached only by a kind that matched none of the above, so nothing is drawn for it.
    extra.Complain("kind", "nothing is called \"" + string(kind) + "\"");
}

// ---- rows along the back ----
// A plate is a leaf of bone across the back, a spike a cone.
static void DrawBackPlate(Pen& pen, Vec3 root, Vec3 up, Vec3 ahead, Vec2 size, float thick) {
    // Takes out of ahead whatever runs along up, so the plate stays square to its own axis even
    // when that leans back.
    Vec3 wide = Normalized(ahead - up * glm::dot(ahead, up)), across = Normalized(glm::cross(wide, up)) * thick;
    // Starts slightly below the root so that no gap shows at the back, and is widest, at the full
    // size.x, at 0.36 of its height.
    pen.Loft({{root - up * size.y * 0.04f, across, wide * size.x * 0.26f},
              {root + up * size.y * 0.36f, across * 1.2f, wide * size.x * 0.5f},
              {root + up * size.y * 0.62f, across * 0.9f, wide * size.x * 0.4f},
              {root + up * size.y, across * 0.3f, wide * size.x * 0.05f}},
             {.sides = 6, .turn = 0});
}
void Skeleton::DrawRow(const Fields& row, string_view kind) {
    float from = row.Number("from", 0.4f), to = row.Number("to", 2.6f), peak = row.Number("peak", 0.5f);
    float least = row.Number("least", 0.3f), rise = row.Number("rise", 0.08f), lean = row.Number("lean", 0.25f);
    float apart = row.Number("side", 0.1f), out = row.Number("out", 0.25f), hook = row.Number("hook", 0.12f);
    Vec2 whole = row.Pair("size", {0.4f, 0.6f});
    int count = row.Count("count", 9, 1);
    // Two rows alternate, one plate per place, unless pairs asks for both sides at each place,
    // which doubles the number drawn. A single row cannot have pairs.
    bool isSingle = row.Count("rows", 2, 1, 2) == 1, arePairs = row.Flag("pairs") && !isSingle;
    string_view piece = row.Text("part", kind);
    for (int i = 0; i < count * (arePairs ? 2 : 1); ++i) {
        int place = arePairs ? i / 2 : i;
        // Sign 0 keeps a single row on the midline, without offset or outward lean.
        float share = count > 1 ? float(place) / float(count - 1) : 0.5f, sign = isSingle ? 0 : i % 2 ? 1 : -1;
        // 0 at the peak and 1 at the end farther from it. With peak 0.5 and least 0.3, a plate at
        // share 0.25 has far 0.5 and gets about 0.74 of the whole size.
        float far = std::abs(share - peak) / std::max({peak, 1 - peak, 0.01f});
        Vec2 size = whole * glm::mix(least, 1.f, 1 - std::pow(far, 1.4f));
        // From and to are places on the spine, so one row can run from neck to tail: 0.4 to 2.6 by
        // default.
        Link at = Spine(glm::mix(from, to, share));
        Vec3 side = at.Side() * sign;
        Vec3 root = at.at + at.up * rise + side * apart, up = Normalized(at.up + side * out - at.ahead * lean);
        Pen pen = Bone(piece);
        // The thickness follows the whole size and not the plate's own, so small plates at the
        // ends are as thick as the large ones.
        if (kind == "plates")
            DrawBackPlate(pen, root, up, at.ahead, size, 0.045f * whole.y + 0.015f);
        else
            pen.Tube({root, root + up * size.y * 0.5f - at.ahead * size.y * 0.04f,
                      root + up * size.y - at.ahead * size.y * hook},
                     {size.x, size.x * 0.75f, size.x * 0.12f});
    }
}

// ---- the end of the tail ----
void Skeleton::DrawClub(const Fields& club) {
    Link end = Spine(3);
    float size = club.Number("size", 0.3f);
    Pen pen = Bone(club.Text("part", "tail club"));
    // Two lobes side by side at the tip of the tail, and a third behind them that closes the end.
    for (float side : {1.f, -1.f})
        pen.Ball(end.at + end.Side() * side * size * 0.55f, Vec3(0.7f, 0.55f, 0.85f) * size, 7);
    pen.Ball(end.at - end.ahead * size * 0.7f, Vec3(0.6f, 0.45f, 0.6f) * size, 7);
}
void Skeleton::DrawFluke(const Fields& fluke) {
    constexpr float sweep = 0.55f;
    Link end = Spine(3);
    float size = fluke.Number("size", 0.8f), lower = fluke.Number("lower", 1);
    // Vertical spreads the rays up and down instead of sideways. In both cases lower scales just
    // the half on the negative side.
    Vec3 across = fluke.Flag("vertical") ? end.up : end.Side();
    int rays = fluke.Count("rays", 5, 2);
    Pen pen = Bone(fluke.Text("part", "tail fluke"));
    for (float side : {-1.f, 1.f})
        for (int i = 0; i < rays; ++i) {
            // At least 2 rays are asked for, so the division holds. The last ray has 0.38 of the
            // first one's length and sweeps back more.
            float share = float(i) / float(rays - 1), length = size * (side > 0 ? 1 : lower) * (1 - 0.62f * share);
            Vec3 way = Normalized(across * side * (1 - 0.35f * share) - end.ahead * (sweep + 0.7f * share));
            Vec3 root = end.at + end.ahead * size * 0.12f * (1 - share);
            pen.Tube({root, root + way * length * 0.55f, root + way * length - end.ahead * length * 0.14f},
                     {0.055f * size, 0.05f * size, 0.012f * size}, {.sides = 5, .flat = 0.8f});
        }
}
void Skeleton::DrawFin(const Fields& fin) {
    constexpr int rays = 5;
    Link at = Spine(fin.Number("on", 1.5f));
    float size = fin.Number("size", 0.8f);
    Pen pen = Bone(fin.Text("part", "spine"));
    for (int i = 0; i < rays; ++i) {
        float share = float(i) / (rays - 1);
        Vec3 root = at.at - at.ahead * size * 0.5f * share + at.up * 0.05f;
        // Left unnormalized on purpose of shape: the first ray comes out about 1.06 times size
        // long, the last about 0.83.
        Vec3 way = at.up * (1 - 0.55f * share) - at.ahead * (0.35f + 0.35f * share);
        pen.Tube({root, root + way * size}, {0.05f * size, 0.015f * size}, {.sides = 5});
    }
}

// ---- armour ----
// A dome over the back.
struct Skeleton::Shell {
    const Skeleton& body;
    int rows, columns;
    // From and to are places on the spine, drop is how far the dome's centre lies below it, arc
    // the angle to each side in radians. Half is half the part of a cell that a scute fills, so a
    // larger gap in the plan leaves less space between scutes.
    float from, to, drop, width, height, arc, round, thick, half, stud;

    // Row and column may be fractions. Halfway along and at the middle column the bulge is 1 and
    // drop cancels out, which leaves the point at height plus out above the spine.
    Vec3 At(float row, float column, float out) const {
        float share = row / float(rows), angle = glm::mix(-arc, arc, column / float(columns));
        // A higher round keeps the dome full for longer before it falls off. The floor of 0.03
        // leaves about 0.17 of the size at both ends, so the scutes there don't shrink to a point.
        float bulge = std::sqrt(std::max(1 - std::pow(std::abs(share * 2 - 1), round), 0.03f));
        Link link = body.Spine(glm::mix(from, to, share));
        return link.at - link.up * drop + link.Side() * (std::sin(angle) * (width * bulge + out)) +
               link.up * (std::cos(angle) * ((height + drop) * bulge + out));
    }
};
void Skeleton::DrawShell(const Fields& data) {
    Shell shell{.body = *this,
                .rows = data.Count("rows", 8, 1, 40),
                .columns = data.Count("columns", 8, 1, 40),
                .from = data.Number("from", 1),
                .to = data.Number("to", 2.05f),
                .drop = data.Number("drop", 0.35f),
                .width = data.Number("width", 0.8f),
                .height = data.Number("height", 0.5f),
                .arc = glm::radians(data.Number("arc", 100)),
                .round = data.Number("round", 2.4f),
                .thick = data.Number("thick", 0.07f),
                .half = data.Number("gap", 0.93f) / 2,
                .stud = data.Number("studs", 0)};
    vector<string> names = data.Texts("parts");
    if (names.empty()) names.emplace_back(data.Text("part", "armour"));
    for (int row = 0; row < shell.rows; ++row) {
        // Multiplied before dividing, to share the rows out evenly: 8 rows over 3 names give rows
        // 0 to 2, 3 to 5, and 6 and 7. There is at least one name by now.
        Pen pen(pieces[names[std::size_t(row) * names.size() / std::size_t(shell.rows)]]);
        for (int column = 0; column < shell.columns; ++column) DrawScute(shell, pen, row, column);
    }
}
// A flat pyramid; every other one may carry a stud.
void Skeleton::DrawScute(const Shell& shell, Pen& pen, int row, int column) {
    float r = float(row) + 0.5f, c = float(column) + 0.5f, half = shell.half;
    Vec3 corners[] = {shell.At(r - half, c - half, 0), shell.At(r - half, c + half, 0), shell.At(r + half, c + half, 0),
                      shell.At(r + half, c - half, 0)};
    Vec3 top = shell.At(r, c, shell.thick);
    // The shade comes from row and column instead of the seed, so a change to the shell leaves the
    // other bones' shades as they were.
    pen.color = Shaded(color, 0.86f + 0.2f * Chance(row * 31 + column * 7 + 5));
    for (std::size_t i = 0; i < 4; ++i) pen.Triangle(corners[i], corners[(i + 1) % 4], top);
    pen.color = Shaded(pen.color, 0.55f);
    // The corners run in the opposite order to the sides above, so the underside faces the other
    // way.
    pen.Quad(corners[0], corners[3], corners[2], corners[1]);
    if (shell.stud <= 0 || (row + column) % 2) return;
    // Both points share the same bulge, so their difference is purely the outward direction at
    // this angle.
    Vec3 out = Normalized(shell.At(r, c, 1) - shell.At(r, c, 0));
    pen.color = Shaded(color, 1.04f);
    // Rooted inside the scute, 0.6 of its thickness below the top, so that the stud doesn't float.
    pen.Tube({top - out * shell.thick * 0.6f, top + out * shell.stud}, {shell.stud * 0.62f, shell.stud * 0.08f},
             {.sides = 5});
}

// Shapes as in other models, on the skull or on the spine.
void Skeleton::DrawSolid(const Fields& solid) {
    Link link = Spine(solid.Number("on", 0));
    Pen pen(pieces["ribcage"], color);
    // The columns are side, up, ahead and position: a shape's x runs across the body, its y up and
    // its z toward the head.
    pen.MoveTo(solid.Text("at") == "skull"
                   ? head
                   : Mat4(Vec4(link.Side(), 0), Vec4(link.up, 0), Vec4(link.ahead, 0), Vec4(link.at, 1)));
    Shapes(pieces, plan.File()).AddAll(solid.Items("parts"), pen, solid.Text("part", "ribcage"));
}
} // namespace Engine

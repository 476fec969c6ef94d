/*
 * Turns an animal's plan into bones. Build first lays chains of links, each with a position, a
 * direction toward the head and an up, and then hangs vertebrae, ribs, limbs, skull and extras on
 * them. The torso must come first, since the tail starts at its hip end and the neck at its
 * shoulder end. Spine joins the three chains into one scale, so that a single number from the plan
 * finds a place on the body. Bone hands out the pens and advances a shared seed, so the order of
 * drawing decides the shade of each bone.
 */
#include "engine/drawing/models/Skeleton.h"

#include <algorithm>
#include <glm/gtc/constants.hpp>

namespace Engine {
// Plan and pieces are kept as references, so both must outlive the skeleton.
Skeleton::Skeleton(const Fields& plan, Pieces& pieces)
    : plan(plan), torsoData(plan.Part("torso")), neckData(plan.Part("neck")), tailData(plan.Part("tail")),
      hindData(plan.Part("hindlegs")), foreData(plan.Part("forelegs")), pieces(pieces),
      color(plan.Paint("color", RegionColor("bone"))), dark(RegionColor("socket")) {}

// The seed moves on with each call, so a bone added early in Build shifts the shades of those
// drawn after it.
Pen Skeleton::Bone(string_view piece) {
    return Pen(pieces[piece], Shaded(color, 0.95f + 0.09f * Chance(++seed)));
}
void Skeleton::Build() {
    LayTorso();
    LayNeckAndTail();
    if (plan.Has("neck")) {
        Vec2 thick = neckData.Pair("thick", {0.09f, 0.07f}), spine = neckData.Pair("spine", {0.06f, 0.03f});
        // The neck holds one link more than it has bones: 4 bones make 5 links and a half of 2, so
        // vertebrae 0 and 1 are the lower neck, 2 and 3 the upper.
        int half = int(neck.size()) / 2;
        DrawVertebrae(neckData, "lower neck", neck, thick, spine, 0, half);
        DrawVertebrae(neckData, "upper neck", neck, thick, spine, half);
    }
    DrawVertebrae(torsoData, "spine", torso, torsoData.Pair("thick", Vec2(0.1f)), torsoData.Pair("spine", Vec2(0.1f)));
    DrawRibs(torsoData, "ribcage", torso);
    Vec2 spine = tailData.Pair("spine", {0.08f, 0});
    // 400 repeats the default limit, only to reach the last argument: blades under the tail, which
    // shrink to nothing toward its tip.
    DrawVertebrae(tailData, "tail", tail, tailData.Pair("thick", {0.09f, 0.02f}), spine, 0, 400, spine.x * 0.7f);
    if (tailData.Has("ribs")) DrawRibs(tailData, "tail", tail);
    if (plan.Has("hindlegs")) DrawHindlegs();
    if (plan.Has("forelegs")) DrawForelegs();
    if (plan.Has("skull")) DrawSkull();
    if (plan.Has("wings")) DrawWings();
    for (const Node& flipper : plan.Items("flippers")) DrawFlippers(Fields(flipper, plan.File()));
    for (const Node& extra : plan.Items("extras")) DrawExtra(Fields(extra, plan.File()));
    DrawRods();
}

// ---- the spine ----
Skeleton::Link Skeleton::On(const Chain& chain, float share) {
    // Below two links there is nothing to blend, and the unsigned size() - 2 further down would
    // wrap around. An empty chain gives a link at the origin that faces along z.
    if (chain.size() < 2) return chain.empty() ? Link() : chain.front();
    float place = std::clamp(share, 0.f, 1.f) * float(chain.size() - 1);
    // At share 1 the place is the last link itself, so the index stops one earlier and the rest
    // becomes 1. With 9 links, share 0.3 gives place 2.4: link 2, blended 0.4 of the way to link
    // 3.
    std::size_t before = std::min(std::size_t(place), chain.size() - 2);
    const Link &a = chain[before], &b = chain[before + 1];
    float rest = place - float(before);
    return {glm::mix(a.at, b.at, rest), Normalized(glm::mix(a.ahead, b.ahead, rest)),
            Normalized(glm::mix(a.up, b.up, rest))};
}
// Neck and torso are stored toward the head while places count away from it, so their shares are
// reversed: 0.25 is 0.75 along the neck, 1.5 the middle of the torso, 2.6 is 0.6 along the tail.
// Without a neck, places below 1 end up at the shoulder.
Skeleton::Link Skeleton::Spine(float place) const {
    if (place < 1 && neck.size() > 1) return On(neck, 1 - place);
    if (place <= 2) return On(torso, 2 - std::max(place, 1.f));
    return On(tail, place - 2);
}
// The pitch changes from start to end, the yaw by the chain's own turn. Direction: 1 toward the head, -1 away from it.
Skeleton::Chain Skeleton::Lay(Vec3 from, float yaw, const Fields& data, float start, float end, float length, int bones,
                              float direction) {
    // Gives bones + 1 links, so bones must be at least 1. A positive pitch climbs away from the
    // start in either direction, while ahead is turned to face the head even in a tail.
    Chain chain;
    float turn = data.Number("turn", 0);
    for (int i = 0; i <= bones; ++i) {
        float share = float(i) / float(bones);
        float pitch = glm::radians(glm::mix(start, end, share)), side = glm::radians(yaw + turn * share);
        Vec3 way(std::sin(side) * std::cos(pitch), std::sin(pitch), std::cos(side) * std::cos(pitch) * direction);
        Vec3 ahead = way * direction, across = Normalized(glm::cross(Vec3(0, 1, 0), ahead));
        chain.push_back({from, ahead, Normalized(glm::cross(ahead, across))});
        // The step comes after the link is stored: each link carries the direction of the bone
        // that follows it.
        from += way * (length / float(bones));
    }
    return chain;
}
// Hind legs give the height of the hip; forelegs on the ground tilt the torso until they stand.
void Skeleton::LayTorso() {
    if (plan.Has("hindlegs")) hind = Reach(hindData);
    if (plan.Has("forelegs")) fore = Reach(foreData);
    float length = std::max(torsoData.Number("length", 1.5f), 0.01f), pitch = torsoData.Number("pitch", 0);
    float hip = plan.Number("height", plan.Has("hindlegs") ? hind.drop + hindData.Number("hang", 0.05f) : 0);
    // This replaces the pitch of the plan. With the hip at 1, the shoulder at 0.7 and a length of
    // 1.5, the sine is -0.2 and the torso dips by about 11.5 degrees. The clamp keeps asin in its
    // range and the tilt below about 65 degrees.
    if (foreData.Flag("ground")) {
        float shoulder = fore.drop + foreData.Number("hang", 0.2f);
        pitch = glm::degrees(std::asin(std::clamp((shoulder - hip) / length, -0.9f, 0.9f)));
    }
    float arch = torsoData.Number("arch", 6);
    // The arch is added at the hip and taken off at the shoulder, so the back curves while its
    // mean pitch stays.
    torso = Lay({0, hip, 0}, torsoData.Number("yaw", 0), torsoData, pitch + arch, pitch - arch, length,
                torsoData.Count("bones", 8, 2), 1);
}
void Skeleton::LayNeckAndTail() {
    float yaw = torsoData.Number("yaw", 0);
    // Lay mirrors only z for the tail, so the yaw is negated to make it run straight on behind the
    // torso.
    tail = Lay(torso.front().at, -yaw, tailData, tailData.Number("start", -10), tailData.Number("end", 0),
               tailData.Number("length", 1.5f), tailData.Count("bones", 10, 1), -1);
    if (!plan.Has("neck")) return;
    // The neck takes up the yaw that the torso has reached after its own turn.
    neck = Lay(torso.back().at, yaw + torsoData.Number("turn", 0), neckData, neckData.Number("start", 30),
               neckData.Number("end", 30), neckData.Number("length", 0.6f), neckData.Count("bones", 4, 1), 1);
}

// ---- bones along it ----
// A long body is divided into pieces of its own.
static string PieceAt(const vector<string>& names, string_view otherwise, float share) {
    if (names.empty()) return string(otherwise);
    // Equal stretches per name: with 3 names, share 0.5 gives index 1. The cap catches share 1,
    // which would point past the end.
    return names[std::min(std::size_t(share * float(names.size())), names.size() - 1)];
}
void Skeleton::DrawVertebrae(const Fields& data, string_view piece, const Chain& chain, Vec2 thick, Vec2 spine,
                             int from, int to, float chevron) {
    vector<string> names = data.Texts("parts");
    int count = int(chain.size()) - 1;
    for (int i = from; i < std::min(count, to); ++i) {
        // Measured at the middle of the bone and over the whole chain, even if only a part is
        // drawn, so thickness runs on smoothly from lower to upper neck.
        float share = (float(i) + 0.5f) / float(count);
        Pen pen = Bone(PieceAt(names, piece, share));
        DrawVertebra(pen, chain[std::size_t(i)], chain[std::size_t(i) + 1],
                     {glm::mix(thick.x, thick.y, share), glm::mix(spine.x, spine.y, share), chevron * (1 - share)});
    }
}
void Skeleton::DrawVertebra(Pen& pen, const Link& from, const Link& to, const Vertebra& size) {
    Vec3 way = to.at - from.at, ahead = Normalized(way), middle = from.at + way * 0.5f;
    Vec3 up = Normalized(from.up + to.up), side = Normalized(glm::cross(up, way)), back = from.ahead * -0.35f;
    float radius = size.radius, along = glm::length(way) * 0.26f, wide = radius * 0.3f;
    // Waisted in the middle, and ending at 0.9 of the way so that a gap shows before the next
    // vertebra.
    pen.Tube({from.at + way * 0.05f, middle, from.at + way * 0.9f}, {radius * 1.08f, radius * 0.8f, radius * 1.08f},
             {.up = up});
    if (size.process > 0.01f) {
        Vec3 top = middle + up * (radius + size.process) + back * size.process;
        pen.Loft({{middle + up * radius * 0.5f, side * wide, ahead * along},
                  {top, side * wide * 0.8f, ahead * along * 0.8f}},
                 {.sides = 4});
    }
    if (size.chevron > 0.01f) {
        Vec3 foot = middle - up * (radius + size.chevron) + back * size.chevron;
        pen.Loft({{middle - up * radius * 0.4f, side * -wide, ahead * along * 0.7f},
                  {foot, side * -wide * 0.7f, ahead * along * 0.5f}},
                 {.sides = 4});
    }
}
void Skeleton::DrawRibs(const Fields& data, string_view piece, const Chain& chain) {
    constexpr float first = 0.16f, last = 0.98f;
    vector<string> names = data.Texts("parts");
    int count = data.Count("ribs", 8);
    float width = data.Number("width", 0.5f), depth = data.Number("depth", 0.8f),
          thick = data.Number("ribThick", 0.04f);
    float close = data.Number("close", 0.55f), lean = data.Number("lean", 0.22f);
    bool isEven = data.Number("even", 0) > 0;
    for (int i = 0; i < count; ++i) {
        // A single rib sits in the middle of the range instead of dividing by zero.
        float share = count > 1 ? float(i) / float(count - 1) : 0.5f, place = glm::mix(first, last, share);
        // Fullest near the middle, about 0.6 at the first rib and 0.55 at the last. The sine stays
        // above zero here, as the fractional power needs.
        float bulge = isEven ? 1 : std::pow(std::sin(glm::pi<float>() * (0.14f + 0.74f * share)), 0.6f);
        float wide = width * bulge * (1 - 0.12f * share), deep = depth * bulge;
        Link at = On(chain, place);
        Vec3 down = at.up * -deep, back = at.ahead * (-deep * lean);
        Pen pen = Bone(PieceAt(names, piece, place));
        for (float sign : {-1.f, 1.f}) {
            Vec3 out = at.Side() * sign;
            // From the spine out to the full width at 0.36 of the depth, then in again; a smaller
            // close brings the tips nearer together.
            pen.Tube(
                {at.at + out * thick * 0.5f, at.at + out * wide * 0.62f + down * 0.02f + back * 0.15f,
                 at.at + out * wide + down * 0.36f + back * 0.5f,
                 at.at + out * wide * 0.92f + down * 0.72f + back * 0.9f, at.at + out * wide * close + down + back},
                {thick, thick * 1.1f, thick * 1.15f, thick, thick * 0.6f}, {.sides = 5, .flat = 1.5f, .up = at.ahead});
        }
    }
    if (data.Number("sternum", 0) <= 0) return;
    // Spans the front 45 percent of the ribs' range, from 0.98 back to about 0.61 of the chain.
    Link front = On(chain, last), rear = On(chain, glm::mix(last, first, 0.45f));
    Bone(piece).Tube({front.at - front.up * depth * 0.86f, rear.at - rear.up * depth * 0.95f},
                     {thick * 1.6f, thick * 1.2f}, {.flat = 0.6f});
}
void Skeleton::DrawRods() {
    auto rods = plan.List("rods");
    for (std::size_t i = 0; i < rods.count; ++i) {
        // Each number is a place as Spine counts it; the rod stands straight below it on the
        // ground at height 0.
        Vec3 top = Spine(rods[i]).at, foot(top.x, 0, top.z);
        Pen pen(pieces["stand"], RegionColor("rod"));
        pen.Tube({foot - Vec3(0, 0.02f, 0), top}, {0.035f, 0.03f});
        pen.Loft({{foot, {0, 0, 0.13f}, {0.13f, 0, 0}}, {foot + Vec3(0, 0.05f, 0), {0, 0, 0.1f}, {0.1f, 0, 0}}});
    }
}
} // namespace Engine

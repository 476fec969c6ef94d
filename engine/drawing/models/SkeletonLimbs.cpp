#include <algorithm>

#include "engine/drawing/models/Skeleton.h"

namespace Engine {
// ---- legs ----
// Angles are from straight down, positive forward; the stride swings left and right apart.
Skeleton::Leg Skeleton::Reach(const Fields& data) {
    Leg leg;
    auto bones = data.List("bones"), angles = data.List("angles");
    float stride = data.Number("stride", 0);
    for (int side = 0; side < 2; ++side) {
        float swing = side ? -stride : stride;
        Vec3 at(0);
        leg.joints[side].push_back(at);
        for (std::size_t i = 0; i < bones.count; ++i) {
            float share = i == 0 ? 1 : swing < 0 ? 0.9f : 0.3f, angle = glm::radians(angles[i] + swing * share);
            at += Vec3(0, -std::cos(angle), std::sin(angle)) * bones[i];
            leg.joints[side].push_back(at);
        }
        leg.drop = std::max(leg.drop, -at.y);
    }
    leg.drop += 0.05f; // the sole
    return leg;
}
string Skeleton::LegName(const Fields& leg, bool isRight, bool isFore) const {
    if (!leg.Flag("split")) return isFore ? "forelegs" : "hindlegs";
    return string(isRight ? "right " : "left ") + (!isFore ? "hindleg" : plan.Flag("arms") ? "arm" : "foreleg");
}
void Skeleton::DrawHindlegs() {
    const Link& hip = torso.front();
    Vec3 side = hip.Side(), joint = hip.at - Vec3(0, hindData.Number("hang", 0.05f), 0);
    float apart = hindData.Number("apart", 0.3f), thick = hindData.Number("thick", 0.1f);
    Pen pen = Bone("hindlegs");
    for (float sign : {-1.f, 1.f}) { // the pelvis
        Vec3 out = side * (apart * 0.62f * sign), ahead = hip.ahead * thick, up = hip.up * thick;
        pen.Loft({{hip.at + out * 0.5f + ahead * 3.f + up * 0.6f, side * thick * 0.45f, up * 1.3f},
                  {hip.at + out + up * 0.35f, side * thick * 0.5f, up * 1.5f},
                  {hip.at + out * 0.6f - ahead * 2.6f - up * 0.4f, side * thick * 0.4f, up}},
                 {.sides = 6});
        pen.Bone(joint + out * 0.9f, joint + out * 0.5f - ahead * 3.4f - Vec3(0, thick * 4.2f, 0), thick * 0.6f,
                 thick * 0.5f);
    }
    DrawLegs(hindData, hind, joint, side, false);
}
void Skeleton::DrawForelegs() {
    Link shoulder = On(torso, 0.94f);
    Vec3 side = shoulder.Side(), joint = shoulder.at - Vec3(0, foreData.Number("hang", 0.2f), 0);
    float apart = foreData.Number("apart", 0.3f), thick = foreData.Number("thick", 0.08f);
    if (foreData.Flag("ground")) joint.y = fore.drop;
    Pen pen = Bone("forelegs");
    for (bool isRight : {false, true}) { // the shoulder blades
        Vec3 out = side * (isRight ? apart : -apart);
        Vec3 top = shoulder.at - shoulder.ahead * thick * 2.6f + out * 0.55f + shoulder.up * thick * 0.4f;
        Vec3 foot = joint + out * 0.98f, wide = Normalized(glm::cross(Normalized(foot - top), side));
        pen.DrawInto(pieces[LegName(foreData, isRight, true)]);
        pen.Loft({{top, wide * thick * 1.5f, side * thick * 0.35f},
                  {(top + foot) * 0.5f, wide * thick * 0.95f, side * thick * 0.4f},
                  {foot, wide * thick * 0.8f, side * thick * 0.6f}},
                 {.sides = 6});
    }
    DrawLegs(foreData, fore, joint, side, true);
}
// The second part of a leg has two bones beside each other.
static void DrawLegBone(Pen& pen, std::size_t index, Vec3 from, Vec3 to, Vec3 side, float thick, float nextThick) {
    if (index != 1) return pen.Bone(from, to, thick, nextThick);
    Vec3 out = side * (thick * 0.75f);
    pen.Bone(from - out, to - out, thick * 0.72f, nextThick * 0.7f);
    pen.Bone(from + out, to + out, thick * 0.6f, nextThick * 0.6f);
}
void Skeleton::DrawLegs(const Fields& data, const Leg& leg, Vec3 hip, Vec3 side, bool isFore) {
    float thick = data.Number("thick", 0.08f), apart = data.Number("apart", 0.3f), splay = data.Number("splay", 0);
    string_view claws = data.Text("claws"), paws = data.Text("paws");
    for (bool isRight : {false, true}) {
        string name = LegName(data, isRight, isFore);
        auto& joints = leg.joints[isRight];
        auto at = [&](std::size_t i) {
            float bend = std::min(float(i) / float(std::max(joints.size(), std::size_t(2)) - 1) * 2.2f, 1.57f);
            return hip + side * ((isRight ? 1.f : -1.f) * (apart + splay * std::sin(bend))) + joints[i];
        };
        Pen pen = Bone(name);
        pen.Ball(at(0), Vec3(thick * 1.5f), 6);
        for (std::size_t i = 0; i + 1 < joints.size(); ++i)
            DrawLegBone(pen, i, at(i), at(i + 1), side, thick * (1 - 0.17f * float(i)),
                        thick * (0.83f - 0.17f * float(i)));
        if (claws == "side claws")
            name = isRight ? "right claws" : "left claws";
        else if (!claws.empty())
            name = claws;
        else if (!paws.empty())
            name = paws;
        DrawToes(data, Bone(name), at(joints.size() - 1), thick * 0.5f, isFore && !data.Flag("ground"));
    }
}
void Skeleton::DrawToes(const Fields& data, Pen pen, Vec3 foot, float thick, bool mayHang) {
    int toes = data.Count("toes", 3);
    float length = data.Number("foot", 0.25f), spread = data.Number("toeSpread", 28), claw = data.Number("claw", 0.3f);
    float droop = glm::radians(-data.Number("toeDroop", 12));
    Pen clawPen = pen;
    clawPen.color = Shaded(color, 0.72f);
    for (int toe = 0; toe < toes; ++toe) {
        float yaw = glm::radians((float(toe) - float(toes - 1) * 0.5f) * spread);
        Vec3 way(std::sin(yaw) * std::cos(droop), std::sin(droop), std::cos(yaw) * std::cos(droop));
        Vec3 knuckle = foot + way * length * (1 - claw), tip = foot + (way - Vec3(0, 0.25f * claw, 0)) * length;
        if (!mayHang) tip.y = std::max(tip.y, 0.02f);
        pen.Bone(foot, knuckle, thick, thick * 0.8f, 5);
        clawPen.Tube({knuckle, (knuckle + tip) * 0.5f + Vec3(0, thick * 0.3f, 0), tip},
                     {thick * 0.95f, thick * 0.7f, thick * 0.12f}, {.sides = 5});
    }
}

// ---- wings ----
void Skeleton::DrawWings() {
    Fields wing = plan.Part("wings");
    Link body = Spine(wing.Number("on", 1.1f));
    auto bones = wing.List("bones");
    auto angles = wing.Rows("angles", bones.count); // [sweep, lift]
    if (angles.empty()) return;
    float apart = wing.Number("apart", 0.15f), thick = wing.Number("thick", 0.05f), bank = wing.Number("bank", 0);
    Vec3 forward = Normalized(Vec3(body.ahead.x, 0, body.ahead.z)), side = body.Side();
    for (float sign : {-1.f, 1.f}) {
        string name = sign < 0 ? "left " : "right ";
        Vec3 at = body.at + side * sign * apart - body.up * wing.Number("hang", 0.1f);
        Bone(name + "inner wing").Ball(at, Vec3(thick * 1.6f), 6);
        for (std::size_t i = 0; i < bones.count; ++i) {
            float sweep = glm::radians(angles[i][0]), lift = glm::radians(angles[i][1] + sign * bank);
            Vec3 flat = side * sign * std::cos(sweep) + forward * std::sin(sweep);
            Vec3 next = at + Normalized(flat * std::cos(lift) + Vec3(0, std::sin(lift), 0)) * bones[i];
            Pen pen = Bone(name + (i < 2 ? "inner wing" : "outer wing"));
            DrawWingBone(wing, pen, int(i), at, next, forward, side * sign);
            at = next;
        }
    }
}
void Skeleton::DrawWingBone(const Fields& wing, Pen& pen, int index, Vec3 from, Vec3 to, Vec3 forward, Vec3 out) {
    float whole = wing.Number("thick", 0.05f), thick = whole * (1 - 0.16f * float(index));
    int fingers = wing.Count("fingers", 3), feathers = wing.Count("feathers", 0);
    float feather = wing.Number("feather", 0.3f);
    if (index == 1) {
        Vec3 beside = forward * thick * 0.8f;
        pen.Bone(from - beside, to - beside, thick * 0.7f, thick * 0.7f);
        pen.Bone(from + beside, to + beside, thick * 0.6f, thick * 0.6f);
        for (int i = 0; i < fingers; ++i) {
            float turn = float(i);
            Vec3 way = Normalized(forward + out * (0.2f * turn - 0.1f) - Vec3(0, 0.45f + 0.15f * turn, 0));
            pen.Tube({to, to + way * whole * 3.2f, to + (way - Vec3(0, 0.4f, 0)) * whole * 5.f},
                     {thick * 0.55f, thick * 0.45f, thick * 0.05f}, {.sides = 4});
        }
    } else
        pen.Bone(from, to, thick, thick * 0.8f);
    for (int i = 0; i < feathers && index > 0; ++i) {
        Vec3 root = glm::mix(from, to, (float(i) + 0.5f) / float(feathers));
        Vec3 way = Normalized(out * 0.35f * float(index) - forward);
        pen.Tube({root, root + way * feather}, {thick * 0.35f, thick * 0.1f}, {.sides = 4});
    }
}

// ---- flippers ----
void Skeleton::DrawFlippers(const Fields& flipper) {
    Link body = Spine(flipper.Number("on", 1.2f));
    float length = flipper.Number("length", 1), width = flipper.Number("width", 0.3f),
          thick = flipper.Number("thick", 0.06f);
    float sweep = glm::radians(flipper.Number("sweep", 35)), lift = glm::radians(flipper.Number("lift", -15));
    float apart = flipper.Number("apart", 0.3f), hang = flipper.Number("hang", 0.3f);
    int fingers = flipper.Count("fingers", 4);
    string_view name = flipper.Text("part", "flippers");
    bool isSided = flipper.Flag("sided");
    for (float sign : {-1.f, 1.f}) {
        Vec3 out = body.Side() * sign, root = body.at - body.up * hang + out * apart;
        Vec3 way = Normalized(out * std::cos(sweep) * std::cos(lift) - body.ahead * std::sin(sweep) +
                              body.up * std::sin(lift));
        Vec3 back = Normalized(way * glm::dot(body.ahead, way) - body.ahead);
        Pen pen = Bone(isSided ? (sign > 0 ? "right " : "left ") + string(name) : string(name));
        pen.Bone(root, root + way * length * 0.3f, thick * 1.5f, thick * 1.5f);
        for (int i = 0; i < fingers; ++i) {
            float share = fingers > 1 ? float(i) / float(fingers - 1) : 0;
            Vec3 from = root + way * length * 0.33f + back * (width * (share - 0.35f) * 0.75f);
            Vec3 along = Normalized(way + back * (share * 0.5f - 0.05f)) * (length * (0.68f - 0.3f * share));
            DrawFinger(pen, from, along, back * (0.12f * length), thick, body.up);
        }
    }
}
// A row of beads that bends back toward its end.
void Skeleton::DrawFinger(Pen& pen, Vec3 from, Vec3 way, Vec3 back, float thick, Vec3 up) {
    constexpr int beads = 4;
    for (int i = 0; i < beads; ++i) {
        float start = float(i) / beads, end = (float(i) + 0.84f) / beads, radius = thick * (1.05f - 0.6f * start);
        Vec3 a = from + way * start + back * (start * start), b = from + way * end + back * (end * end);
        pen.Tube({a, (a + b) * 0.5f, b}, {radius, radius * 0.85f, radius * 0.9f}, {.sides = 5, .flat = 0.7f, .up = up});
    }
}
} // namespace Engine

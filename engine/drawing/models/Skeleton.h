#pragma once
#include "engine/drawing/models/Shapes.h"

namespace Engine {
// Builds the bones of an animal from its plan: a spine on which everything else hangs.
class Skeleton {
public:
    Skeleton(const Fields& plan, Pieces& pieces);
    void Build();

private:
    struct Link {
        Vec3 at{0}, ahead{0, 0, 1}, up{0, 1, 0}; // ahead: toward the head
        Vec3 Side() const { return Normalized(glm::cross(up, ahead)); }
    };
    using Chain = vector<Link>;
    struct Leg {
        float drop = 0;         // from its joint at the body down to the sole
        vector<Vec3> joints[2]; // of the left and the right one, from the first
    };
    struct Vertebra {
        float radius, process, chevron; // the bony blades above and below
    };
    // Where a skull's parts lie: [along, half width, top, bottom], in parts of its length.
    using Sections = vector<Fields::Row>;

    // Skeleton.cpp
    Pen Bone(string_view piece); // each bone is a little lighter or darker
    static Link On(const Chain& chain, float share);
    Link Spine(float place) const; // 0 head, 1 shoulder, 2 hip, 3 tip of the tail
    void LayTorso();
    void LayNeckAndTail();
    static Chain Lay(Vec3 from, float yaw, const Fields& chain, float start, float end, float length, int bones,
                     float direction);
    void DrawVertebrae(const Fields& data, string_view piece, const Chain& chain, Vec2 thick, Vec2 spine, int from = 0,
                       int to = 400, float chevron = 0);
    void DrawVertebra(Pen& pen, const Link& from, const Link& to, const Vertebra& size);
    void DrawRibs(const Fields& data, string_view piece, const Chain& chain);
    void DrawRods();

    // SkeletonLimbs.cpp
    static Leg Reach(const Fields& leg);
    string LegName(const Fields& leg, bool isRight, bool isFore) const;
    void DrawHindlegs();
    void DrawForelegs();
    void DrawLegs(const Fields& data, const Leg& leg, Vec3 hip, Vec3 side, bool isFore);
    void DrawToes(const Fields& data, Pen pen, Vec3 foot, float thick, bool mayHang);
    void DrawWings();
    void DrawWingBone(const Fields& wing, Pen& pen, int index, Vec3 from, Vec3 to, Vec3 forward, Vec3 out);
    void DrawFlippers(const Fields& flipper);
    void DrawFinger(Pen& pen, Vec3 from, Vec3 way, Vec3 back, float thick, Vec3 up);

    // SkeletonHead.cpp
    void DrawSkull();
    void DrawJaw(const Fields& skull, const Fields& teeth);
    void DrawSockets(const Fields& skull, const Sections& sections);
    void DrawTeeth(const Fields& teeth, const Sections& sections, Pen pen, bool areUpper);
    void DrawHorn(const Fields& horn);
    void DrawTine(Pen& pen, const Fields::Row& tine, span<const Vec3> horn, float thick);

    // SkeletonFrill.cpp
    struct Frill;
    void DrawFrill(const Fields& data);
    void DrawScallop(Pen& pen, const Frill& frill, float from, float to, bool hasHole);
    void DrawFrillSpikes(const Fields& spikes, const Frill& frill);

    // SkeletonExtras.cpp
    void DrawExtra(const Fields& extra);
    void DrawRow(const Fields& row, string_view kind);
    void DrawClub(const Fields& club);
    void DrawFluke(const Fields& fluke);
    void DrawFin(const Fields& fin);
    struct Shell;
    void DrawShell(const Fields& data);
    void DrawScute(const Shell& shell, Pen& pen, int row, int column);
    void DrawSolid(const Fields& solid);

    const Fields& plan;
    Fields torsoData, neckData, tailData, hindData, foreData;
    Pieces& pieces;
    Color color, dark;
    int seed = 0;
    Chain neck, torso, tail; // the torso from hip to shoulder
    Leg hind, fore;
    Mat4 head{1};
    float headLength = 1;
};
} // namespace Engine

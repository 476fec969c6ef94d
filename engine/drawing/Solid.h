#pragma once
#include <array>
#include <memory>

#include "engine/drawing/Drawing.h"

namespace Engine {
// One corner of a flat-shaded solid, as the graphics card reads it. A face takes normal and colour from its last
// corner.
struct Corner {
    Vec3 position{0};
    std::array<std::int8_t, 4> normal{};
    std::array<std::uint8_t, 4> color{255, 255, 255, 255};
    std::uint8_t bone = 0, tint = 0, glow = 0, shade = 255;
};
static_assert(sizeof(Corner) == 24);
struct Solid {
    vector<Corner> corners;
    vector<std::uint32_t> triangles;
};

constexpr int figureBones = 13, figureTints = 8;
using BoneMatrices = std::array<Mat4, figureBones>; // in the model's own frame
using Tints = std::array<Color, figureTints>;       // skin, top, bottom, hair, accent, shoes, trim; 0 is none

// Draws a solid where its object is. What stands still is merged with its neighbours; what moves or bends is an
// instance.
class SolidRenderer : public Renderer {
public:
    std::shared_ptr<const Solid> solid;        // shared by all that look alike
    std::shared_ptr<const Solid> glassSolid;   // drawn after everything solid
    std::shared_ptr<const Solid> softSolid;    // contact shadows, rings: colour and alpha of the corners, without light
    std::shared_ptr<const Solid> shadowSolid;  // a simpler body that throws the shadow; none: the solid itself
    std::shared_ptr<const BoneMatrices> bones; // none: it doesn't bend
    std::shared_ptr<const Tints> tints;        // of a figure's clothes; none: the corners' own colours
    Mat4 offset{1};                            // an animation moves the model while the object stays
    float glow = 0, alpha = 1;
    bool missing = false;         // glassy bones: not found yet
    void Changed() { ++version; } // after any change of the above
    unsigned Version() const { return version; }
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<SolidRenderer>& type);

private:
    friend class Stage;
    unsigned version = 0;
    std::shared_ptr<struct DrawnSolid> drawn; // what the renderer knows of it
};

// What models/ builds for others. A model or a single shape as designers write it, in the region's colours and around
// its own origin; whoever asks keeps it.
std::shared_ptr<const Solid> BuildSolid(const Node& model, string_view file = "a solid"); // that it stands in
// A name of the region that is shown, or #RRGGBB. An error line tells who asked for one that there isn't.
Color RegionColor(string_view name, const Object* whose = nullptr);

// What an animator moves of a model: bones of a figure, pieces that the model names in its "joints".
struct BonePose {
    Vec3 turn{0}; // pitch, yaw, roll about the joint, degrees
    Vec3 offset{0}, scale{1};
    float open = 0; // the share of the way that the joint says
    bool active = true;
};
struct IPosable {
    virtual ~IPosable() = default;
    virtual int BoneNamed(string_view name) const = 0; // "model" is the whole; -1: none
    virtual int BoneCount() const = 0;
    virtual bool IsFigure() const = 0; // bones that no state names return to rest
    virtual BonePose& Bone(int index) = 0;
    virtual void PoseChanged() = 0;
};
} // namespace Engine

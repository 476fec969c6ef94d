#pragma once
#include <map>

#include "engine/drawing/Card.h"
#include "engine/drawing/ShadowMap.h"

namespace Engine {
struct Zone;

// What the renderer knows of a solid that is shown.
struct DrawnSolid {
    explicit DrawnSolid(SolidRenderer& renderer) : renderer(&renderer) {}
    SolidRenderer* renderer; // none: it is hidden, or gone
    unsigned place = 0, version = ~0u;
    int layer = 0;
    using Parts = std::array<std::shared_ptr<const Solid>, 4>; // body, glass, soft, shadow
    Parts parts;
    const Material* material = nullptr;
    bool isMissing = false;
    Vec3 low{0}, high{0}; // the box around it, in its own frame
    Mat4 world{0};
    Vec3 middle{0};
    float reach = 0;             // of the ball around it; 0: nothing to be seen
    int calm = 0, patience = 12; // frames without a change, and how many of them make it a still one
    Zone* zone = nullptr;        // whose meshes it belongs to
    bool isMerged = false;       // they hold it already
    std::shared_ptr<CardMesh> body, glass, soft, shadow; // while it is drawn by itself
};

// All that stands still in one piece of the world, as few meshes.
struct Zone {
    enum Kind { Bodies, Grounds, Softs, Missings, Glasses, Kinds };
    int layer = 0;
    vector<DrawnSolid*> members;
    CardMesh meshes[Kinds];
    bool grows = false, breaks = false; // somebody waits to be merged; somebody has left
};

// Rows of a texture that are filled anew for each picture: poses of figures, colours of their clothes.
class LookRows {
public:
    LookRows(int width, int height, bool isFine);
    ~LookRows() { glDeleteTextures(1, &picture); }
    LookRows(const LookRows&) = delete;
    void Clear();
    float RowOf(const void* look, const float* texels); // the same look shares a row; 0 for none
    void Send();
    GLuint picture = 0;

private:
    int width, height;
    bool isFine; // floats; else bytes
    vector<float> texels;
    vector<std::uint8_t> bytes;
    std::map<const void*, int> rows;
};

// The world's solids as the graphics card has them. What stands still is merged, zone by zone; what moves is drawn with
// one call for each kind.
class Stage {
public:
    explicit Stage(bool softShadows);
    ~Stage();
    static inline Stage* now = nullptr; // only while there is a window
    void Add(SolidRenderer& renderer);
    static void Remove(SolidRenderer& renderer);

    void Update();                // once a frame, before the first picture
    void Begin(const Shot& shot); // all solids it sees; others may Show more
    void Show(Pass pass, const std::shared_ptr<CardMesh>& mesh, const Placement& instance);
    void Draw(const Shot& shot, std::function<void()> bindTarget);
    std::shared_ptr<CardMesh> MeshOf(const std::shared_ptr<const Solid>& solid, const SolidRenderer* look = nullptr);
    int drawCalls = 0; // since the last Update

private:
    struct Kept {
        std::weak_ptr<const Solid> solid;
        std::shared_ptr<CardMesh> mesh;
    };
    using Key = std::tuple<const Solid*, const Material*, bool>;
    void Watch(DrawnSolid& solid);
    void Look(DrawnSolid& solid);
    void Settle(DrawnSolid& solid);
    void Leave(DrawnSolid& solid);
    std::size_t Build(Zone& zone); // how many corners it merged
    void Dress(Placement& placement, const SolidRenderer& renderer);
    void ShowOne(DrawnSolid& solid);
    void SendInstances();
    void Run(Pass pass);
    void RunZones(const Planes& planes, std::uint64_t layers, Zone::Kind kind);
    float LowestFloor(const Shot& shot) const; // of a pit
    void DrawShadows(const Shot& shot);
    void DrawBlended(const Shot& shot);
    void UseLight(const Program& program, const Shot& shot);

    vector<std::shared_ptr<DrawnSolid>> solids;
    std::map<std::array<int, 3>, std::unique_ptr<Zone>> zones; // by layer and place
    std::map<Key, Kept> kept;
    vector<std::shared_ptr<CardMesh>> shown[int(Pass::Count)];
    vector<Placement> instances;
    GLuint instanceBuffer = 0;
    LookRows poses, tints;
    ShadowMap shadows;
    bool staleShadows = true;
    Program figure, solid, figureDepth, solidDepth, soft;
};
} // namespace Engine

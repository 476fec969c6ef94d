#pragma once
#include <set>

#include "engine/drawing/Drift.h"
#include "engine/drawing/SpeckSolids.h"
#include "engine/drawing/UiPainter.h"

namespace Engine {
// Draws whole frames: portraits, the world, signs and lines in it, and the canvases above.
class Painter {
public:
    Painter(bool isFine, bool waits) : stage(isFine), ui(isFine, waits) {}
    void Frame(const std::function<void()>& bindScreen);
    void Shoot(const Camera& camera); // into its target, between frames
    bool Holds(const RenderTexture& drawn) const { return ui.HasCanvasOf(drawn); }
    Pixels Read(const RenderTexture& drawn) { return ui.CanvasOf(drawn).Read(); }
    int DrawCalls() const { return stage.drawCalls + ui.drawCalls; }

private:
    struct ShownMesh {
        Ref<const Mesh> mesh;
        unsigned version = 0;
        std::shared_ptr<CardMesh> card;
    };
    void Portrait(const Camera& camera);
    void Draw(const Shot& shot, const std::function<void()>& bindTarget);
    void ShowMeshes(const Shot& shot);
    void DrawSigns(const Shot& shot);
    Stage stage;
    UiPainter ui;
    SpeckSolids specks;
    Drift drift;
    std::map<const Mesh*, ShownMesh> meshes;
};
} // namespace Engine

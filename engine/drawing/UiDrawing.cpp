#include "engine/drawing/UiDrawing.h"

#include <deque>

#include "engine/drawing/SpeckSolids.h"
#include "engine/drawing/Window.h"

namespace Engine {
std::uint32_t Packed(Color color) {
    auto part = [](float share, int shift) { return std::uint32_t(glm::clamp(share, 0.f, 1.f) * 255 + 0.5f) << shift; };
    return part(color.r, 0) | part(color.g, 8) | part(color.b, 16) | part(color.a, 24);
}

// Effects on canvases: their meshes last until the frame is drawn.
struct FlatBursts : Subsystem {
    SpeckSolids solids;
    std::deque<UiMesh> meshes;
};
bool UiDrawing::IsWanted() {
    return Window::now && Window::now->DrawsNow();
}
void UiDrawing::Add(const Particles& burst, const UiPiece& place) {
    auto& flat = World::now->Part<FlatBursts>();
    UiPiece piece = place;
    piece.mesh = &flat.meshes.emplace_back();
    piece.texture = nullptr;
    flat.solids.Flatten(burst, flat.meshes.back());
    pieces.push_back(piece);
}
void UiDrawing::Clear() {
    pieces.clear();
    World::now->Part<FlatBursts>().meshes.clear();
}
} // namespace Engine

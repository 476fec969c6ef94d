#pragma once
#include "engine/drawing/Card.h"
#include "engine/drawing/PicturePages.h"
#include "engine/drawing/UiDrawing.h"

namespace Engine {
// Draws pictures and letters, on canvases and in the world.
class UiPainter {
public:
    UiPainter(bool isFine, bool waits); // smooth portraits; for pictures: see PicturePages
    ~UiPainter();
    UiPainter(const UiPainter&) = delete;
    // `view` leads to clip space; pieces are drawn one over the other, in the world also behind what stands before
    // them.
    void Draw(span<const UiPiece> pieces, const Mat4& view);
    CardCanvas& CanvasOf(const RenderTexture& texture);
    bool HasCanvasOf(const RenderTexture& texture) const;
    int drawCalls = 0;

private:
    struct Batch {
        GLuint page = 0;
        bool isClipped = false;
        Rect clip;
        std::size_t end = 0; // of its triangles
    };
    struct Portrait {
        Ref<const RenderTexture> texture;
        std::unique_ptr<CardCanvas> canvas;
    };
    PicturePages::Spot SpotOf(const UiPiece& piece);
    void Collect(const UiPiece& piece);
    void Send();
    bool isFine;
    PicturePages pages;
    std::map<const RenderTexture*, Portrait> portraits;
    Program program;
    GLuint state = 0, cornerBuffer = 0, indexBuffer = 0;
    vector<Vertex> corners;
    vector<std::uint32_t> indices;
    vector<Batch> batches;
};
} // namespace Engine

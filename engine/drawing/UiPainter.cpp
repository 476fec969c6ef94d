#include "engine/drawing/UiPainter.h"

#include "engine/drawing/Shaders.h"

namespace Engine {
UiPainter::UiPainter(bool isFine, bool waits)
    : isFine(isFine), pages(waits), program("", pictureVertex, pictureFragment) {
    glGenVertexArrays(1, &state);
    glGenBuffers(1, &cornerBuffer);
    glGenBuffers(1, &indexBuffer);
    glBindVertexArray(state);
    glBindBuffer(GL_ARRAY_BUFFER, cornerBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
    auto at = [](std::size_t offset) { return reinterpret_cast<const void*>(offset); };
    glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, position)));
    glVertexAttribPointer(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Vertex), at(offsetof(Vertex, color)));
    glVertexAttribPointer(2, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), at(offsetof(Vertex, uv)));
    for (GLuint place = 0; place < 3; ++place) glEnableVertexAttribArray(place);
    program.Use();
    program.Set("uPicture", 0);
}
UiPainter::~UiPainter() {
    glDeleteVertexArrays(1, &state);
    glDeleteBuffers(1, &cornerBuffer);
    glDeleteBuffers(1, &indexBuffer);
}
bool UiPainter::HasCanvasOf(const RenderTexture& texture) const {
    auto portrait = portraits.find(&texture);
    return portrait != portraits.end() && portrait->second.texture.Get() == &texture;
}
CardCanvas& UiPainter::CanvasOf(const RenderTexture& texture) {
    Portrait& portrait = portraits[&texture];
    if (portrait.texture.Get() != &texture) {
        GLint before = 0; // it may be asked for while another picture is being drawn
        glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &before);
        std::erase_if(portraits, [&](auto& known) { return !known.second.texture && known.first != &texture; });
        portrait.texture = &texture;
        portrait.canvas = std::make_unique<CardCanvas>(texture.width, texture.height, isFine ? 4 : 0);
        portrait.canvas->Begin();
        glClearColor(0, 0, 0, 0);
        glClear(GL_COLOR_BUFFER_BIT);
        portrait.canvas->Finish();
        glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
    }
    return *portrait.canvas;
}

// ---- batches ----
PicturePages::Spot UiPainter::SpotOf(const UiPiece& piece) {
    if (!piece.texture) return pages.White(batches.empty() ? 0 : batches.back().page);
    if (auto* portrait = Cast<RenderTexture>(piece.texture)) // the card has its rows from below
        return {CanvasOf(*portrait).Picture(), Vec2(0, 1), Vec2(1, -1)};
    return pages.Find(*piece.texture, piece.detail);
}
// The card expects colours that are multiplied by their alpha.
static std::uint32_t Faded(std::uint32_t color, float alpha) {
    float share = float(color >> 24) / 255 * alpha;
    auto part = [&](int shift, float by) { return std::uint32_t(float(color >> shift & 255) * by + 0.5f) << shift; };
    return part(0, share) | part(8, share) | part(16, share) | part(24, alpha);
}
void UiPainter::Collect(const UiPiece& piece) {
    if (!piece.mesh || piece.mesh->triangles.empty() || !(piece.alpha > 0)) return;
    PicturePages::Spot spot = SpotOf(piece);
    if (!spot.page) return;
    if (batches.empty() || batches.back().page != spot.page || batches.back().isClipped != piece.isClipped ||
        (piece.isClipped && !(batches.back().clip == piece.clip)))
        batches.push_back({spot.page, piece.isClipped, piece.clip, indices.size()});
    auto first = std::uint32_t(corners.size());
    float alpha = std::min(piece.alpha, 1.f);
    for (const Vertex& corner : piece.mesh->vertices)
        corners.push_back({Vec3(piece.place * Vec4(corner.position, 1)), Faded(corner.color, alpha),
                           spot.from + corner.uv * spot.scale});
    for (int index : piece.mesh->triangles) indices.push_back(first + std::uint32_t(index));
    batches.back().end = indices.size();
}
void UiPainter::Draw(span<const UiPiece> pieces, const Mat4& view) {
    corners.clear();
    indices.clear();
    batches.clear();
    for (const UiPiece& piece : pieces) Collect(piece);
    if (indices.empty()) return;
    glActiveTexture(GL_TEXTURE0);
    glBindVertexArray(state);
    glBindBuffer(GL_ARRAY_BUFFER, cornerBuffer);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(corners.size() * sizeof(Vertex)), corners.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(std::uint32_t)), indices.data(),
                 GL_STREAM_DRAW);
    program.Use();
    program.Set("uView", view);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    std::size_t from = 0;
    for (const Batch& batch : batches) {
        glBindTexture(GL_TEXTURE_2D, batch.page);
        if (batch.isClipped) {
            glEnable(GL_SCISSOR_TEST);
            Vec2 low = glm::round(batch.clip.Min()), high = glm::round(batch.clip.Min() + batch.clip.Size());
            glScissor(int(low.x), int(low.y), std::max(int(high.x - low.x), 0), std::max(int(high.y - low.y), 0));
        } else
            glDisable(GL_SCISSOR_TEST);
        glDrawElements(GL_TRIANGLES, GLsizei(batch.end - from), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(from * sizeof(std::uint32_t)));
        from = batch.end;
        ++drawCalls;
    }
    glDisable(GL_SCISSOR_TEST);
}
} // namespace Engine

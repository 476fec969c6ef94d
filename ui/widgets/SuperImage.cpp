#include "ui/widgets/SuperImage.h"

namespace Tovan::UI {
void SuperImage::UpdateVertices(RectTransform* newHole, Vec4 newMargin) {
    hole = newHole;
    margin = newMargin;
    MarkDirty();
}
void SuperImage::Build(UiMesh& mesh) {
    if (!hole) return Graphic::Build(mesh);
    Rect outer = PixelRect(), inner = hole->OwnRect();
    float left = inner.x + margin.x, bottom = inner.y + margin.w;
    float right = inner.x + inner.width - margin.z, top = inner.y + inner.height - margin.y;
    std::uint32_t tint = Packed(color);
    auto frame = [&](float x0, float y0, float x1, float y1) {
        mesh.vertices.push_back({{x0, y0, 0}, tint, {0, 1}});
        mesh.vertices.push_back({{x0, y1, 0}, tint, {0, 0}});
        mesh.vertices.push_back({{x1, y1, 0}, tint, {1, 0}});
        mesh.vertices.push_back({{x1, y0, 0}, tint, {1, 1}});
    };
    frame(outer.x, outer.y, outer.x + outer.width, outer.y + outer.height);
    frame(left, bottom, right, top);
    mesh.triangles = {0, 4, 7, 7, 3, 0, 7, 6, 2, 2, 3, 7, 5, 1, 2, 2, 6, 5, 0, 1, 5, 5, 4, 0};
}
void SuperImage::Describe(TypeBuilder<SuperImage>& type) {
    type.Base<Graphic>();
}
REGISTER_TYPE(SuperImage);
} // namespace Tovan::UI

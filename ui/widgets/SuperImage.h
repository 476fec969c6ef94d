#pragma once
#include "engine/ui/Graphics.h"
#include "ui/Names.h"

namespace Tovan::UI {
// Fills its rectangle but for a hole: what dims the screen behind popups.
class SuperImage : public Graphic {
public:
    SuperImage() { takesTouches = true; }
    void UpdateVertices(RectTransform* newHole, Vec4 newMargin); // left, top, right, bottom
    void Build(UiMesh& mesh) override;
    static void Describe(TypeBuilder<SuperImage>& type);

private:
    Ref<RectTransform> hole;
    Vec4 margin{0};
};
} // namespace Tovan::UI

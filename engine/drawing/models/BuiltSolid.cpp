#include "engine/drawing/models/BuiltSolid.h"

#include <algorithm>

#include "engine/drawing/models/Palette.h"

namespace Engine {
// A model and its ropes may share an object.
SolidRenderer* BuiltSolid::FreeRenderer() const {
    auto neighbours = object->GetAll<BuiltSolid>();
    for (SolidRenderer* known : object->GetAll<SolidRenderer>())
        if (std::none_of(neighbours.begin(), neighbours.end(),
                         [known](auto* other) { return other->renderer == known; }))
            return known;
    return object->Add<SolidRenderer>();
}
void BuiltSolid::Refresh() {
    region = 0;
    if (!IsRunning()) return; // when it is shown
    region = RegionVersion();
    if (!renderer) renderer = FreeRenderer();
    Build(*renderer);
    renderer->Changed();
}
void BuiltSolid::OnEnable() {
    if (region != RegionVersion()) Refresh();
}
void BuiltSolid::Describe(TypeBuilder<BuiltSolid>& type) {
    type.Base<Component>().Field("renderer", &BuiltSolid::renderer);
}
} // namespace Engine

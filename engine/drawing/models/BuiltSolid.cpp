#include "engine/drawing/models/BuiltSolid.h"

#include "engine/drawing/models/Palette.h"
#include "engine/objects/World.h"

namespace Engine {
void BuiltSolid::Refresh() {
    region = 0;
    if (!IsRunning()) return; // when it is shown
    region = RegionVersion();
    if (!renderer) renderer = object->Add<SolidRenderer>();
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

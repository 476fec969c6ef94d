#pragma once
#include "engine/drawing/Solid.h"

namespace Engine {
// A component that shows something solid, in the colours of the region: built anew when another one is shown.
class BuiltSolid : public Component {
public:
    Ref<SolidRenderer> renderer; // its own, since it was first shown
    void Refresh();              // after a change of its fields
    void OnEnable() override;
    static void Describe(TypeBuilder<BuiltSolid>& type);

protected:
    virtual void Build(SolidRenderer& renderer) = 0;

private:
    SolidRenderer* FreeRenderer() const;
    unsigned region = 0; // in whose colours it is
};
} // namespace Engine

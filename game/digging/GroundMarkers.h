#pragma once
#include "app/KzMono.h"

namespace Tovan::Kz {
// Stays on the ground while it is dug away.
class GroundMarker : public KzMono {
public:
    void OnEnable() override;
    void OnStart() override { Cast(); }
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<GroundMarker>& type);

protected:
    virtual void Cast() = 0;
    void DropToGround(Engine::Vec3& point) const; // what is dropped there comes to rest here

private:
    void Listen(bool on);
    float hiest = 10; // where it is dropped
};
class AutoCastPoint : public GroundMarker {
public:
    static void Describe(Engine::TypeBuilder<AutoCastPoint>& type);

protected:
    void Cast() override;
};
} // namespace Tovan::Kz

#pragma once
#include "engine/objects/Component.h"

namespace Engine {
// A burst of small things, as Effects/ describes it; in the world and inside the UI.
struct Particles : Component {
    string effect;
    bool playOnEnable = false;
    void Play(); // begins again
    void Stop();
    bool IsPlaying() const;
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<Particles>& type);

private:
    double started = -1, stopped = -1;
};
} // namespace Engine

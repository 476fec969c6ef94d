#pragma once
#include <functional>

#include "engine/drawing/Effect.h"
#include "engine/objects/Component.h"

namespace Engine {
// A burst of small things, as Effects/ describes it; in the world and inside the UI. Where they are follows from the
// time since the start alone, so nothing is reckoned for what nobody sees.
struct Particles : Component {
    Ref<Effect> effect;
    bool playOnEnable = false;
    void Play(); // begins again
    void Stop(); // nothing new comes; what flies, flies on
    bool IsPlaying() const;
    void Each(const std::function<void(const Speck&)>& see) const; // all that is to be seen now
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<Particles>& type);

private:
    void EachOf(long round, const std::function<void(const Speck&)>& see) const;
    double started = -1, stopped = -1; // game time; negative: not yet
    unsigned plays = 0;
};
} // namespace Engine

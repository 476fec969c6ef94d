#pragma once
#include "engine/drawing/Particles.h"
#include "engine/drawing/Stage.h"
#include "engine/drawing/UiDrawing.h"

namespace Engine {
// The solids that effects are made of, one for each colour of a burst.
class SpeckSolids {
public:
    void Show(const Particles& source, Stage& stage, const Shot& shot);
    void Flatten(const Particles& source, UiMesh& mesh); // for a canvas, in metres around the object

private:
    struct Kinds {
        vector<std::shared_ptr<const Solid>> solids;
        vector<Color> colors;
    };
    const Kinds& Of(const Burst& burst, const Effect& effect);
    std::map<const Burst*, Kinds> kinds;
    string region; // whose colours they have
};
} // namespace Engine

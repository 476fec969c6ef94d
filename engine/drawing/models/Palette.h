#pragma once
#include "engine/drawing/Solid.h"

namespace Engine {
// The region whose colours, light and plants all below it has. One region is shown at a time.
struct Palette : Component {
    string region;
    void OnCreate() override; // before anything below it is built
    static void Describe(TypeBuilder<Palette>& type);
};
void ShowRegion(string_view region);
unsigned RegionVersion(); // another number after every change
const Color* FindRegionColor(string_view name);
string StandIn(string_view model); // the model that stands for this one in the region
} // namespace Engine

#include "engine/drawing/models/Palette.h"

#include "engine/drawing/Atmosphere.h"
#include "engine/drawing/models/BuiltSolid.h"
#include "engine/drawing/models/Fields.h"
#include "engine/objects/World.h"
#include "engine/types/Format.h"

namespace Engine {
namespace {
constexpr string_view palettesFile = "Models/Palettes";

struct RegionLook : Subsystem {
    std::map<string, Color, std::less<>> colors;
    std::map<string, string, std::less<>> standIns;
    unsigned version = 0;

    void Show(string_view region) {
        Node all = Assets::ReadTree(palettesFile);
        colors.clear();
        standIns.clear();
        ++version;
        if (const Node* common = all.Find("Common")) AddColors(*common);
        const Node* own = all.Find(region);
        if (!own) return Log(LogLevel::Error, Format("{0}: no region \"{1}\"", palettesFile, region));
        Fields fields(*own, palettesFile);
        if (const Node* named = fields.Find("colors")) AddColors(*named);
        if (const Node* props = fields.Find("props"))
            for (const Node& prop : props->items) standIns[prop.key] = prop.text;
        Atmosphere air;
        air.region = region;
        air.drift = fields.Texts("drift");
        if (const Node* light = fields.Find("light")) ReadLight(Fields(*light, palettesFile), air);
        Atmosphere::now = air;
    }
    void AddColors(const Node& named) {
        for (const Node& color : named.items)
            if (!ReadData(color, colors[color.key]))
                Log(LogLevel::Error, Format("{0}: {1}: {2} is no colour", palettesFile, color.key, color.ToText()));
    }
    static void ReadLight(const Fields& light, Atmosphere& air) {
        air.sunTo = light.Point("sunTo", air.sunTo);
        air.sun = light.Point("sun", air.sun);
        air.sky = light.Point("sky", air.sky);
        air.ground = light.Point("ground", air.ground);
        air.rim = light.Number("rim", air.rim);
        if (const Node* fog = light.Find("fog")) ReadData(*fog, air.fog);
        Vec3 range = light.Point("fogRange", {air.fogFrom, air.fogTo, air.fogMost});
        air.fogFrom = range.x;
        air.fogTo = range.y;
        air.fogMost = range.z;
    }
};
RegionLook& ShownRegion() {
    auto& look = World::now->Part<RegionLook>();
    if (look.version == 0) look.Show("FirstDino"); // the studios of the first scene have no region
    return look;
}
} // namespace

void ShowRegion(string_view region) {
    auto& look = World::now->Part<RegionLook>();
    if (look.version > 0 && Atmosphere::now.region == region) return;
    look.Show(region);
    for (BuiltSolid* built : FindAll<BuiltSolid>()) built->Refresh();
}
unsigned RegionVersion() {
    return ShownRegion().version;
}
const Color* FindRegionColor(string_view name) {
    auto& colors = ShownRegion().colors;
    auto found = colors.find(name);
    return found == colors.end() ? nullptr : &found->second;
}
Color RegionColor(string_view name, const Object* whose) {
    if (const Color* known = FindRegionColor(name)) return *known;
    Color color;
    Node written{.kind = Node::Text, .number = 0, .key = {}, .text = string(name), .items = {}};
    if (name.starts_with('#') && ReadData(written, color)) return color;
    Log(LogLevel::Error, "the region has no colour \"" + string(name) + "\"", whose);
    return {1, 0, 1};
}
string StandIn(string_view model) {
    auto& standIns = ShownRegion().standIns;
    auto found = standIns.find(model);
    return found == standIns.end() ? string(model) : found->second;
}

void Palette::OnCreate() {
    ShowRegion(region);
}
void Palette::Describe(TypeBuilder<Palette>& type) {
    type.Base<Component>().Field("region", &Palette::region).Main();
}
REGISTER_TYPE(Palette);
} // namespace Engine

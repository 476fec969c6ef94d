#pragma once
#include "game/core/Currency.h"
#include "game/digging/IDiggingSite.h"

namespace Engine {
struct Sprite;
class SceneObject;
} // namespace Engine
namespace Tovan::Kz {
// A fossil piece that lies in a site: a block of tiles with both its corners.
struct SitePiece {
    DisplayItem item = DisplayItem::NONE;
    int index = 0;
    Tile first, last;
    vector<Tile> Tiles() const;
};
bool ReadData(const Engine::Node& node, SitePiece& piece); // [exhibit, piece, x0, y0, z0, x1, y1, z1]

struct RegionSite {
    DiggingSiteConfig config;
    vector<SitePiece> pieces;
    static void Describe(Engine::TypeBuilder<RegionSite>& type);
};
struct RegionCondition { // so many main fossils of that gallery are complete
    Kz::Region region = Region::FirstDino;
    int numberMainFossil = 0;
    static void Describe(Engine::TypeBuilder<RegionCondition>& type);
};
struct RegionConfig : Engine::Asset {
    Region type = Region::None;
    string displayName;
    Ref<Engine::Sprite> displayImage;
    Currency goldType = Currency::GOLD;
    Cost openCost;                         // 0 or less: opens as soon as it is available
    Ref<Engine::SceneObject> siteTemplate; // the surroundings of all its pits
    vector<RegionSite> sites;
    RegionCondition conditions;
    DisplayItem tourExhibit = DisplayItem::NONE; // must be complete before anybody asks for a guide
    string digEffect = "dirt";
    bool enable = true;

    int SiteNumber() const { return int(sites.size()); }
    static void Describe(Engine::TypeBuilder<RegionConfig>& type);
};
} // namespace Tovan::Kz

#include "game/digging/RegionConfig.h"

#include "engine/drawing/Pictures.h"

namespace Tovan::Kz {
vector<Tile> SitePiece::Tiles() const {
    vector<Tile> tiles;
    for (int x = first.x; x <= last.x; ++x)
        for (int y = first.y; y <= last.y; ++y)
            for (int z = first.z; z <= last.z; ++z) tiles.push_back({x, y, z});
    return tiles;
}
bool ReadData(const Engine::Node& node, SitePiece& piece) {
    if (node.items.size() != 8 || !node.items[0].Is(Engine::Node::Text)) return false;
    for (auto& [name, value] : Names(DisplayItem{}))
        if (name == node.items[0].text) piece.item = value;
    Tile &first = piece.first, &last = piece.last;
    int* numbers[] = {&piece.index, &first.x, &first.y, &first.z, &last.x, &last.y, &last.z};
    for (std::size_t i = 0; i < std::size(numbers); ++i)
        if (!Engine::ReadData(node.items[i + 1], *numbers[i])) return false;
    return piece.item != DisplayItem::NONE;
}
void RegionSite::Describe(Engine::TypeBuilder<RegionSite>& type) {
    type.Field("config", &RegionSite::config).Field("pieces", &RegionSite::pieces);
}
void RegionCondition::Describe(Engine::TypeBuilder<RegionCondition>& type) {
    type.Field("region", &RegionCondition::region).Field("numberMainFossil", &RegionCondition::numberMainFossil);
}
void RegionConfig::Describe(Engine::TypeBuilder<RegionConfig>& type) {
    type.Base<Asset>()
        .Field("type", &RegionConfig::type)
        .Field("displayName", &RegionConfig::displayName)
        .Field("displayImage", &RegionConfig::displayImage)
        .Field("goldType", &RegionConfig::goldType)
        .Field("openCost", &RegionConfig::openCost)
        .Field("siteTemplate", &RegionConfig::siteTemplate)
        .Field("sites", &RegionConfig::sites)
        .Field("conditions", &RegionConfig::conditions)
        .Field("tourExhibit", &RegionConfig::tourExhibit)
        .Field("digEffect", &RegionConfig::digEffect)
        .Field("enable", &RegionConfig::enable);
}
REGISTER_TYPE(RegionConfig);
} // namespace Tovan::Kz

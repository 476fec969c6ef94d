#pragma once
#include <compare>

#include "engine/types/TypeRecord.h"
#include "game/core/Region.h"
#include "game/museum/DisplayItem.h"

namespace Engine {
struct Material;
}
namespace Tovan::Kz {
using Engine::Ref, Engine::Vec3;
using std::string, std::string_view, std::vector, std::int64_t;

// Names a site: its place in the region's list. (FirstDino, -1) is none.
struct DSIdentifier {
    Kz::Region Region = Kz::Region::FirstDino;
    int Index = -1;
    auto operator<=>(const DSIdentifier&) const = default;
    int AnalyticsNumber() const { return int(Region) * 6 + Index + 1; }
    bool HasAnalytics() const { return Index != 6; } // the bonus site has no number of its own
    static void Describe(Engine::TypeBuilder<DSIdentifier>& type);
};

// A tile of a site: x along its width, z along its length, y the stratum, counted from the top.
struct Tile {
    int x = 0, y = 0, z = 0;
    auto operator<=>(const Tile&) const = default;
    static void Describe(Engine::TypeBuilder<Tile>& type);
};
bool ReadData(const Engine::Node& node, Tile& tile); // three numbers
inline constexpr Tile noTile{-1, -1, -1};

struct MapConstance {
    static constexpr int TILE_SIZE = 1;
    static constexpr float TILE_P_OFFSET = 0.5f;
    // Plain distances are held against their squares.
    static constexpr float DIGABLE_DISTANCE = 1.05f, W_DIGABLE_DISTANCE = 1.05f;
    static inline float FINDABLE_DISTANCE = 0.1f; // a developer's switch widens it to the whole site
};
struct MapUtils {
    static Tile GetCurrentTile(Vec3 worldPosition);
    static Vec3 GetWorldTilePos(Tile tile);                                // the middle of its upper face
    static float GetDistanceSquareToTileIgnoreY(Vec3 position, Tile tile); // the plain distance on the ground
};

// What designers say of a site.
struct DiggingSiteConfig {
    int64_t completeReward = 0;
    int width = 0, length = 0, height = 0;
    float strataStartHealth = 0, healthIncreasing = 1.2f;
    Ref<Engine::Material> strataMaterial, strataMaterial2, groundMaterial;
    vector<Ref<Engine::Material>> sideMaterials;
    int64_t price = 0, box = 1;
    int pieceNumber = 0, minDiamond = 0, maxDiamond = 0;
    float goldPerHealth = 0;

    float GetStrataHealth(int level) const { return strataStartHealth + healthIncreasing * float(level); }
    int DiamondNumber() const; // drawn anew at each question
    bool Contains(Tile tile) const;
    static void Describe(Engine::TypeBuilder<DiggingSiteConfig>& type);
};

// A piece that lies in the ground or in the site's box.
struct DiggableItem {
    DisplayItem Type = DisplayItem::TRICERATOPS;
    int Index = 0;
    Tile Position;
    bool IsRotate = false;
    bool operator==(const DiggableItem&) const = default;
    static void Describe(Engine::TypeBuilder<DiggableItem>& type);
};

// One hit, whoever strikes.
struct DigData {
    Tile Pos;
    float BaseDamage = 0; // before the power boost and the lucky strike
    bool FromMainChar = false;
    float GoldenStrikeRate = 0; // the chance that a cleared tile pays tenfold
    float MultiDig = 0;         // above 0: the eight neighbours are struck, too, with this share
    bool LuckyStrike = false;   // five times the damage
};
} // namespace Tovan::Kz

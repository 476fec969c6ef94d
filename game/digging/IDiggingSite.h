#pragma once
#include "app/BaseApp.h"
#include "foundation/Secured.h"
#include "game/digging/SiteTypes.h"

namespace Tovan::Kz {
// Health of every tile [x, y, z] of a site. What is 0 or less is cleared.
class SiteMatrix {
public:
    SiteMatrix() = default;
    explicit SiteMatrix(const DiggingSiteConfig& config);
    float& At(Tile tile) { return cells[Index(tile)]; }
    float At(Tile tile) const { return cells[Index(tile)]; }
    bool Fits(const DiggingSiteConfig& config) const;
    static void Describe(Engine::TypeBuilder<SiteMatrix>& type);

private:
    std::size_t Index(Tile tile) const;
    int width = 0, height = 0, length = 0;
    vector<float> cells;
};

// The site that a region has in progress. Every digger, whoever it is, strikes through Dig.
struct IDiggingSite : virtual IManager {
    virtual Kz::Region Region() const = 0;
    virtual void SetRegion(Kz::Region region) = 0;
    virtual int ClearedStrata() const = 0; // the deepest one without a tile left; -1: none
    virtual const Kz::SiteMatrix& SiteMatrix() const = 0;
    virtual const DiggingSiteConfig* Config() const = 0; // none before the first site was loaded
    virtual const vector<DiggableItem>& DiggableItems() const = 0;
    virtual const vector<Tile>& DiggableDiamonds() const = 0;
    virtual Tile KeyPosition() const = 0;
    virtual void LoadDiggingSite(Kz::Region region, int siteIndex) = 0;
    virtual bool GetPlayerDigTile(Vec3 position, Tile& tile, float& minMag) = 0; // the nearest of the stratum being dug
    virtual bool GetPlayerDigTile2(Vec3 position, Tile& tile, float& minMag) = 0; // within reach, shallow strata first
    virtual void Dig(const DigData& data) = 0;
    virtual int HighestDiggingStrata() const = 0; // the one being dug; -1: nothing is left
    virtual float GetTileHealth(Tile tile) const = 0;
    virtual vector<Tile> LiveTiles(int y) const = 0;             // those of a stratum that are left, x outer, z inner
    virtual float GetTileHealthRatio(Tile tile) const = 0;       // 1 untouched, 0 and less cleared
    virtual bool IsFound(DisplayItem type, int piece) const = 0; // he has it, or it waits in the box
    virtual void PieceMined(const DiggableItem& data) = 0;
    virtual void DiamondMined(Tile tile) = 0;
    virtual void ResetSite() = 0;
    virtual void ClearSiteData() = 0;
    virtual void CountDigAbsent(int times) = 0; // digs while the player was elsewhere
    virtual void PerformDigAbsent() = 0;
    virtual int AbsentDigCount() const = 0;
    virtual void ResetAbsentDigCount() = 0;
    virtual const vector<DiggableItem>& ItemsInBox() const = 0;
    virtual int64_t DiamondInBox() const = 0;
    virtual SecuredDouble GoldInBox() const = 0;
    virtual bool IsKeyInBox() const = 0;
    virtual bool IsBoxEmpty() const = 0;
    virtual Tile TreasurePosition() const = 0; // (-1, 0, 0): none
    virtual float CompleteRatio() = 0;         // of the strata
    virtual float CompleteRatioTutorial() = 0; // of the tiles
    struct BoxLoot {
        vector<DiggableItem> pieces;
        SecuredDouble gold, diamonds;
    };
    virtual int RoomForFinds() const = 0; // so many the player takes out of the box
    virtual BoxLoot CollectBoxItems() = 0;
    virtual void CheatAddItemToBox() = 0;
    virtual void AddItemToBox(const DiggableItem& item) = 0;
    virtual bool CheckSiteComplete() = 0;
    virtual void SiteCompleted() = 0;
    virtual void SetTreasurePosition(Tile tile) = 0;
    virtual void Save() = 0;
};
inline constexpr Tile noTreasure{-1, 0, 0};
} // namespace Tovan::Kz

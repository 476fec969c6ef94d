#pragma once
#include "game/core/SavableManager.h"
#include "game/digging/IDiggingSite.h"

namespace Tovan::Kz {
class GetStats;
struct ICurrencyService;
struct IDisplayItems;
struct IEffectService;
struct IAdsManager;
struct IRegionManager;
struct ISoundManager;
struct IWorkerManager;

// One for each region, for the whole run. The region manager makes it, the digging scene loads a site into it.
class DiggingSite : public SavableManager, public IDiggingSite {
public:
    string Key() const override { return "DiggingSite" + std::to_string(int(region)); }
    void Init(IApp& app) override;
    void StartUp() override { SavableManager::StartUp(); }
    void Cleanup() override { SavableManager::Cleanup(); }
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    Kz::Region Region() const override { return region; }
    void SetRegion(Kz::Region value) override { region = value; }
    int ClearedStrata() const override { return clearedStrata; }
    const Kz::SiteMatrix& SiteMatrix() const override { return siteMatrix; }
    const DiggingSiteConfig* Config() const override { return config; }
    const vector<DiggableItem>& DiggableItems() const override { return diggableItems; }
    const vector<Tile>& DiggableDiamonds() const override { return diggableDiamonds; }
    Tile KeyPosition() const override { return keyPosition; }
    void LoadDiggingSite(Kz::Region region, int siteIndex) override;
    bool GetPlayerDigTile(Vec3 position, Tile& tile, float& minMag) override;
    bool GetPlayerDigTile2(Vec3 position, Tile& tile, float& minMag) override;
    void Dig(const DigData& data) override;
    int HighestDiggingStrata() const override;
    float GetTileHealth(Tile tile) const override { return siteMatrix.At(tile); }
    float GetTileHealthRatio(Tile tile) const override;
    vector<Tile> LiveTiles(int y) const override;
    bool IsFound(DisplayItem type, int piece) const override;
    void PieceMined(const DiggableItem& data) override;
    void DiamondMined(Tile tile) override;
    void ResetSite() override;
    void ClearSiteData() override;
    void CountDigAbsent(int times) override;
    void PerformDigAbsent() override;
    int AbsentDigCount() const override { return absentDigCount; }
    void ResetAbsentDigCount() override { absentDigCount = 0; }
    const vector<DiggableItem>& ItemsInBox() const override { return itemsInBox; }
    int64_t DiamondInBox() const override { return diamondInBox; }
    SecuredDouble GoldInBox() const override { return goldInBox; }
    bool IsKeyInBox() const override { return isKeyInBox; }
    bool IsBoxEmpty() const override;
    Tile TreasurePosition() const override { return treasurePosition; }
    float CompleteRatio() override;
    float CompleteRatioTutorial() override;
    int RoomForFinds() const override;
    BoxLoot CollectBoxItems() override;
    void CheatAddItemToBox() override;
    void AddItemToBox(const DiggableItem& item) override { itemsInBox.push_back(item); }
    bool CheckSiteComplete() override;
    void SiteCompleted() override;
    void SetTreasurePosition(Tile tile) override { treasurePosition = tile; }
    void Save() override { SavableManager::Save(); }

private:
    struct Hit { // what one hit has brought so far
        vector<Tile> cleared;
        double gold = 0;
    };
    bool CalculateDig(Tile tile, float damage, bool& isTileCleared);
    void DigOneTile(Tile tile, float damage, const DigData& data, Hit& hit);
    void DigNeighbours(const DigData& data, float damage, Hit& hit);
    void React(const DigData& data);
    void TellCompleted();
    bool CheckStrataCleared(int y) const;
    bool Deepen(int hitStratum); // the cleared depth only ever grows, one stratum after the other
    int64_t GoldPerTile(int y) const;
    float WithPowerBoost(float damage) const;
    template <class Call> void EachTile(int y, Call call) const; // x outer, z inner
    bool NearestTile(int y, Vec3 position, Tile& tile, float& minMag) const;
    bool DigAbsent(Tile tile); // whether that was its end
    void CheckDiggedDiamondSync();
    void InitPrimitiveSite();
    void RestoreBox(const PersistentData& data);
    void OpenWhereFound();
    void InitDiggableDiamond();
    bool BlocksDiamond(Tile tile) const;
    bool Restore(const PersistentData& data);
    void RefreshDeepStrata();
    bool EnsureCurrentSite(); // ratios are asked for before the site was ever entered

    Kz::Region region = Region::None;
    Kz::SiteMatrix siteMatrix;
    int clearedStrata = -1;
    vector<DiggableItem> diggableItems; // of older saves: pieces now come with the site
    DSIdentifier currentDiggingSite;
    vector<Tile> diggableDiamonds;
    Tile keyPosition;
    vector<DiggableItem> itemsInBox;
    bool isKeyInBox = false, isCompleteTold = false;
    int64_t diamondInBox = 0;
    SecuredDouble goldInBox;
    int absentDigCount = 0;
    Tile treasurePosition = noTreasure;
    const DiggingSiteConfig* config = nullptr;
    double lastTimeVibrate = 0, lastTimeSoundDig = 0;

    IActionService* actionService = nullptr;
    IDisplayItems* displayItems = nullptr;
    IRegionManager* regions = nullptr;
    ICurrencyService* currencies = nullptr;
    IEffectService* effects = nullptr;
    IAdsManager* ads = nullptr;
    IWorkerManager* workerManager = nullptr;
};
} // namespace Tovan::Kz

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
    int ClearedStrata() const override { return _clearedStrata; }
    const Kz::SiteMatrix& SiteMatrix() const override { return _siteMatrix; }
    const DiggingSiteConfig* Config() const override { return _config; }
    const vector<DiggableItem>& DiggableItems() const override { return _diggableItems; }
    const vector<Tile>& DiggableDiamonds() const override { return _diggableDiamonds; }
    Tile KeyPosition() const override { return _keyPosition; }
    void LoadDiggingSite(Kz::Region region, int siteIndex) override;
    bool GetPlayerDigTile(Vec3 position, Tile& tile, float& minMag) override;
    bool GetPlayerDigTile2(Vec3 position, Tile& tile, float& minMag) override;
    void Dig(const DigData& data) override;
    int HighestDiggingStrata() const override;
    float GetTileHealth(Tile tile) const override { return _siteMatrix.At(tile); }
    float GetTileHealthRatio(Tile tile) const override;
    vector<Tile> LiveTiles(int y) const override;
    void PieceMined(const DiggableItem& data) override;
    void DiamondMined(Tile tile) override;
    void ResetSite() override;
    void ClearSiteData() override;
    void CountDigAbsent(int times) override;
    void PerformDigAbsent() override;
    int AbsentDigCount() const override { return _absentDigCount; }
    void ResetAbsentDigCount() override { _absentDigCount = 0; }
    const vector<DiggableItem>& ItemsInBox() const override { return _itemsInBox; }
    int64_t DiamondInBox() const override { return _diamondInBox; }
    SecuredDouble GoldInBox() const override { return _goldInBox; }
    bool IsKeyInBox() const override { return _isKeyInBox; }
    bool IsBoxEmpty() const override;
    Tile TreasurePosition() const override { return _treasurePosition; }
    float CompleteRatio() override;
    float CompleteRatioTutorial() override;
    BoxLoot CollectBoxItems() override;
    void CheatAddItemToBox() override;
    void AddItemToBox(const DiggableItem& item) override { _itemsInBox.push_back(item); }
    bool CheckSiteComplete() override;
    void SiteCompleted() override;
    void SetTreasurePosition(Tile tile) override { _treasurePosition = tile; }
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
    void InitDiggableDiamond();
    bool BlocksDiamond(Tile tile) const;
    bool Restore(const PersistentData& data);
    void RefreshDeepStrata();
    bool EnsureCurrentSite(); // ratios are asked for before the site was ever entered

    Kz::Region region = Region::None;
    Kz::SiteMatrix _siteMatrix;
    int _clearedStrata = -1;
    vector<DiggableItem> _diggableItems; // of older saves: pieces now come with the site
    DSIdentifier _currentDiggingSite;
    vector<Tile> _diggableDiamonds;
    Tile _keyPosition;
    vector<DiggableItem> _itemsInBox;
    bool _isKeyInBox = false, _isCompleteTold = false;
    int64_t _diamondInBox = 0;
    SecuredDouble _goldInBox;
    int _absentDigCount = 0;
    Tile _treasurePosition = noTreasure;
    const DiggingSiteConfig* _config = nullptr;
    double lastTimeVibrate = 0, lastTimeSoundDig = 0;

    IActionService* _actionService = nullptr;
    IDisplayItems* _displayItems = nullptr;
    IRegionManager* _regions = nullptr;
    ICurrencyService* _currencies = nullptr;
    IEffectService* _effects = nullptr;
    IAdsManager* _ads = nullptr;
    IWorkerManager* _workerManager = nullptr;
};
} // namespace Tovan::Kz

#pragma once
#include <set>

#include "app/BaseApp.h"

namespace Tovan::Kz {
class AnalyticsController;
class ResourceManager;
struct IAdsManager;
struct ICleanFossilManager;
struct IClothesManager;
struct ICurrencyService;
struct IDecorManager;
struct IDisplayItems;
struct IEffectService;
struct IGalleryManager;
struct IInviteManager;
struct ILeadingTourManager;
struct IPooler;
struct IPopupService;
struct IQuestManager;
struct IShopManager;
struct ISkillManager;
struct ISoundManager;
struct IStoryManager;
struct ITouchService;
struct IUpgradableAttributes;
struct IWorkerManager;
struct IZoneManager;
enum class SaveTrouble;

// The root of the game. It asks for the time and the remote values, then starts every service in a fixed order, and
// from then on writes what has to be saved.
class App : public BaseApp {
public:
    static inline bool needToSave = false; // some progress isn't in the file yet
    void ShowLoading(bool isShow) override;

    void OnCreate() override;
    void OnLateUpdate() override;
    void OnPause(bool paused) override;
    void OnQuit() override { SaveNow(); }
    static void Describe(Engine::TypeBuilder<App>& type);

protected:
    void ConfigApp() override;
    void SetAllServices() override;
    void StartApp() override {}
    Engine::Routine FetchFBRemoteConfig() override;

private:
    enum class FBType { Boolean = 0, Long = 1 };
    static void SetRemoteDefaults();
    void SetConfigVariable(); // after every successful fetch
    int SaveRemoteConfig(const char* key, FBType type);
    vector<double> SaveRemoteConfigArray(const char* key);

    void OpenAppFetchServerTime();
    void OnOpenAppFetchServerTimeSuccess();
    void StartServices();
    void SaveNow();
    void TellSaveTrouble();

    Ref<ITouchService> _touchService;
    Ref<IPopupService> _popupService;
    Ref<IUpgradableAttributes> _upgradableAttributes;
    Ref<IDisplayItems> _displayItems;
    Ref<IEffectService> _effectService;
    Ref<IGalleryManager> _galleryManager;
    Ref<IWorkerManager> _workerManager;
    Ref<IAdsManager> _adsManager;
    Ref<IZoneManager> _zoneManager;
    Ref<IQuestManager> _questManager;
    Ref<IStoryManager> _storyManager;
    Ref<AnalyticsController> analytics;
    Ref<ICurrencyService> currencyService;
    Ref<IShopManager> shopManager;
    Ref<IDecorManager> _decorManager;
    Ref<ICleanFossilManager> _cleanFossilManager;
    Ref<ILeadingTourManager> _leadingTourManager;
    Ref<ISoundManager> _soundManager;
    Ref<IPooler> _pool;
    Ref<Engine::SceneObject> _minigame; // waits for its season
    Ref<ISkillManager> _skill;
    Ref<IClothesManager> _clothes;
    Ref<IInviteManager> _invites;
    Ref<Engine::SceneObject> _loadingUI;
    Ref<ResourceManager> _resources;

    bool hasFetchRemoteConfig = false, hasFetchServerTime = false, fetchTimeOut = false;
    std::set<SaveTrouble> toldTroubles;
    float cycleSave = 15, nextTimeSave = 0; // seconds
};
} // namespace Tovan::Kz

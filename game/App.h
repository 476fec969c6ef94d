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

    Ref<ITouchService> touchService;
    Ref<IPopupService> popupService;
    Ref<IUpgradableAttributes> upgradableAttributes;
    Ref<IDisplayItems> displayItems;
    Ref<IEffectService> effectService;
    Ref<IGalleryManager> galleryManager;
    Ref<IWorkerManager> workerManager;
    Ref<IAdsManager> adsManager;
    Ref<IZoneManager> zoneManager;
    Ref<IQuestManager> questManager;
    Ref<IStoryManager> storyManager;
    Ref<AnalyticsController> analytics;
    Ref<ICurrencyService> currencyService;
    Ref<IShopManager> shopManager;
    Ref<IDecorManager> decorManager;
    Ref<ICleanFossilManager> cleanFossilManager;
    Ref<ILeadingTourManager> leadingTourManager;
    Ref<ISoundManager> soundManager;
    Ref<IPooler> pool;
    Ref<Engine::SceneObject> minigame; // waits for its season
    Ref<ISkillManager> skill;
    Ref<IClothesManager> clothes;
    Ref<IInviteManager> invites;
    Ref<Engine::SceneObject> loadingUI;
    Ref<ResourceManager> resources;

    bool hasFetchRemoteConfig = false, hasFetchServerTime = false, fetchTimeOut = false;
    std::set<SaveTrouble> toldTroubles;
    float cycleSave = 15, nextTimeSave = 0; // seconds
};
} // namespace Tovan::Kz

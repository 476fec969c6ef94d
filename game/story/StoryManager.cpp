#include "game/story/StoryManager.h"

#include "app/Listen.h"
#include "foundation/Executor.h"
#include "game/core/EventsAction.h"
#include "game/core/GetStats.h"
#include "game/core/ICurrencyService.h"
#include "game/core/ISceneService.h"
#include "game/core/IUpgradableAttributes.h"
#include "game/digging/DigActions.h"
#include "game/digging/IRegionManager.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/HudLayers.h"
#include "game/museum/ICleanFossilManager.h"
#include "game/museum/IDisplayItems.h"
#include "game/story/BuyWorkerTutUI.h"
#include "monetisation/Mediation.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void StoryConfig::Describe(TypeBuilder<StoryConfig>& type) {
    type.Base<Asset>().Field("startGold", &StoryConfig::startGold).Field("startDiamond", &StoryConfig::startDiamond);
}
REGISTER_TYPE(StoryConfig);

// ---- life ----
void StoryManager::Init(IApp& app) {
    SavableManager::Init(app);
    Load();
    this->app = &app;
    actionService = app.Get<IActionService>();
    regionManager = app.Get<IRegionManager>();
    displayItems = app.Get<IDisplayItems>();
    Listen(true);
    tutorials.Start(app);
    tutorials.Listen(true);
}
void StoryManager::Listen(bool on) {
    Kz::Listen(this, on, &StoryManager::OnSlotOpened, &StoryManager::CompletePlot, &StoryManager::OnTileDigged,
               &StoryManager::OnDSCompleted, &StoryManager::OnBoxCollected, &StoryManager::OnPlacePiece,
               &StoryManager::OnTourLed, &StoryManager::OnCleaned, &StoryManager::OnDiamondDigged);
    ListenTo<ChangeSceneAction>(this, on, &StoryManager::CheckInstantlyComplete);
}
void StoryManager::StartUp() {
    SavableManager::StartUp();
    bool isLost = currentPlot == MainStory::BEGIN && regionManager->DSOpenned() >= 2; // by a damaged save
    if (isLost) currentPlot = MainStory::COMPLETE_FIRST_SITE;
    if (currentPlot == MainStory::BEGIN) {
        auto* wallet = app->Get<ICurrencyService>();
        wallet->AddDirect(Currency::GOLD, double(config->startGold));
        wallet->Add(Currency::DIAMOND, double(config->startDiamond));
        CompletePlot({});
    }
    CheckInstantlyComplete();
    if (changePoseTutData != 2) Kz::Listen(this, true, &StoryManager::OnBuySkin);
}
void StoryManager::Cleanup() {
    Listen(false);
    tutorials.Listen(false);
    Kz::Listen(this, false, &StoryManager::OnBuySkin);
    SavableManager::Cleanup();
}
void StoryManager::LoadPersistentData(PersistentData& data) {
    currentPlot = data.Get("currentplot", MainStory::BEGIN);
    isPause = data.Get("isStoryPause", false);
    changePoseTutData = data.Get<std::int16_t>("ChangePoseTutData", 1);
    notiNewMuseumList = data.Get<int>("notiNewMuseumList");
    tutorials.Load(data);
    shownHireWorkerTut = data.Get("ShownHireWorkerTut", false);
    knowsTours = data.Get("KnowsTours", false);
    knowsCleaning = data.Get("KnowsCleaning", false);
}
void StoryManager::SavePersistentData(PersistentData& data) {
    data.Set("currentplot", currentPlot);
    data.Set("isStoryPause", isPause);
    data.Set("ChangePoseTutData", changePoseTutData);
    data.Set("notiNewMuseumList", notiNewMuseumList);
    tutorials.Store(data);
    data.Set("ShownHireWorkerTut", shownHireWorkerTut);
    data.Set("KnowsTours", knowsTours);
    data.Set("KnowsCleaning", knowsCleaning);
}

// ---- the story ----
string_view StoryManager::GetName(MainStory step) {
    static constexpr string_view names[] = {"2_first_slot",         "unlock_1st_site",  "dig_1st_time",
                                            "display_1st_antiques", "sell_1st_ticket",  "collect_money_1st_time",
                                            "complete_1st_site",    "open_second_site", "open_new_gallery_1st_time"};
    bool hasName = step >= MainStory::PAY_TWO_SLOT && step <= MainStory::OPEN_GALLERY;
    return hasName ? names[int(step) - int(MainStory::PAY_TWO_SLOT)] : string_view();
}
void StoryManager::Report(const char* event, MainStory step) {
    if (GetName(step).empty()) return;
    ReportEvent(*actionService, event, GetName(step));
    actionService->Dispatch<EventsAction>(std::to_string(int(step) - 1), event);
}
void StoryManager::CompletePlot(const StoryCompleteAction&) {
    currentPlot = MainStory(NextPlot());
    isPause = currentPlot == MainStory::GO_TO_DIGGING_SITE; // he has found the pit and is busy
    Save();
    Report(Events::CompleteTutorialX, currentPlot);
    Report(Events::ReachTutorialX, MainStory(NextPlot()));
    ShowBanner();
    actionService->Dispatch<StoryChangeAction>(currentPlot);
    CheckInstantlyComplete();
    tutorials.EndBook();
}
void StoryManager::DoneTutorial() {
    currentPlot = MainStory::OPEN_GALLERY;
    Save();
    ShowBanner();
    actionService->Dispatch<StoryChangeAction>(currentPlot);
}
void StoryManager::ShowBanner() {
    if (!IsStop()) return;
    Executor::Instance()->WaitUntil(&Ads::Mediation::IsInitialized,
                                    [] { Ads::Mediation::ShowBanner(Ads::BannerPosition::BottomCenter); });
}
// Whoever has done a step before its turn passes it at once.
void StoryManager::CheckInstantlyComplete() {
    int site = regionManager->CurrentDS().Index, opened = regionManager->DSOpenned();
    bool isDone = false;
    if (currentPlot == MainStory::RECEIVE_FIRST_RESOURCE)
        isDone = displayItems->HasSlotOpenned(DisplayItem::TRICERATOPS);
    else if (currentPlot == MainStory::COLLECT_MONEY)
        isDone = site == -1 || (opened >= 2 && site >= 1);
    else if (currentPlot == MainStory::COMPLETE_FIRST_SITE)
        isDone = opened >= 2;
    if (isDone)
        CompletePlot({});
    else if (currentPlot == MainStory::COMPLETE_FIRST_SITE && site == -1)
        SetPause(false);
}
void StoryManager::SetPause(bool pause) {
    isPause = pause;
    Save();
}
void StoryManager::OnSlotOpened(const OpenSlotAction& action) {
    if (currentPlot == MainStory::RECEIVE_FIRST_RESOURCE && action.Type == DisplayItem::TRICERATOPS) CompletePlot({});
}
void StoryManager::OnTileDigged(const DigAction&) {
    if (currentPlot == MainStory::OPEN_FIRST_GATE) actionService->Dispatch<StoryCompleteAction>();
    if (currentPlot == MainStory::COLLECT_MONEY && !isPause) SetPause(true);
}
void StoryManager::OnDSCompleted(const CompleteDSAction&) {
    if (currentPlot == MainStory::COLLECT_MONEY)
        actionService->Dispatch<StoryCompleteAction>(MainStory::COMPLETE_FIRST_SITE);
    if (currentPlot == MainStory::COMPLETE_FIRST_SITE) SetPause(false);
}
// What helpers dug out while the player was away; other finds end the pause themselves.
void StoryManager::OnBoxCollected(const CollectBoxAction&) {
    if (NextPlot() == int(MainStory::DISPLAY_PIECE) && displayItems->PiecesHoldNumber() > 0) SetPause(false);
}
void StoryManager::OnPlacePiece(const PlacePieceAction& action) {
    if (action.Type == DisplayItem::TREX && displayItems->IsCompleted(DisplayItem::TREX)) SetNotiNewMuseumList(true);
}

void StoryManager::SetTutorialEquipment(bool value) {
    if (!value) tutorials.EndEquipment();
}
void StoryManager::SetNotiNewMuseumList(bool value) {
    notiNewMuseumList = value;
    Save();
    actionService->Dispatch<MuseumListAction>();
}

// ---- hints ----
bool StoryManager::IsShowChangePoseTut() const {
    return changePoseTutData == 1 && app->Get<ICurrencyService>()->Get(Stats()->RegionGoldType()) >= 400;
}
void StoryManager::OnBuySkin(const UnlockPoseAction&) {
    changePoseTutData = 2;
    Kz::Listen(this, false, &StoryManager::OnBuySkin);
    Save();
}
void StoryManager::OnTourLed(const LeadTourCompleteAction&) {
    if (!std::exchange(knowsTours, true)) Save();
}
void StoryManager::OnCleaned(const CleanFossilCompleteAction& action) {
    bool byPlayer = app->Get<ICleanFossilManager>()->ItemInClean() == action.Type; // else it was the robot
    if (byPlayer && !std::exchange(knowsCleaning, true)) Save();
}
void StoryManager::OnDiamondDigged(const DiamondDiggedAction&) {
    if (shownHireWorkerTut) return;
    if (app->Get<IUpgradableAttributes>()->GetLevel(UpgradableAttribute::WORKER_NUMBER) > 0) {
        shownHireWorkerTut = true;
        Save();
    } else
        CallInDelay(1.25f, [this] { ShowHireWorkerTut(); });
}
void StoryManager::ShowHireWorkerTut() {
    auto* screen = UI::CanvasUI::Instance;
    bool isAtPit = app->Get<ISceneService>()->GetActiveScene() == "SceneDiggingSite";
    bool canHelp = isAtPit && !regionManager->GetDS()->CheckSiteComplete(); // else the next diamond brings the hint
    if (shownHireWorkerTut || !screen || !canHelp) return;
    shownHireWorkerTut = true;
    Save();
    auto* hint = Engine::Copy(*buyWorkerTutUI->object, screen->_MainCanvas()->transform)->Get<UI::BuyWorkerTutUI>();
    hint->Setting([this] { app->Get<IUpgradableAttributes>()->SelectUpgrade(UpgradableAttribute::WORKER_NUMBER); });
}
void StoryManager::Describe(TypeBuilder<StoryManager>& type) {
    type.Base<SavableManager>()
        .Base<IStoryManager>()
        .Field("config", &StoryManager::config)
        .Field("buyWorkerTutUI", &StoryManager::buyWorkerTutUI);
}
REGISTER_TYPE(StoryManager);
} // namespace Tovan::Kz

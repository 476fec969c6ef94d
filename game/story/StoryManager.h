#pragma once
#include "game/core/SavableManager.h"
#include "game/story/IStoryManager.h"
#include "game/story/SideTutorials.h"

namespace Tovan::Kz {
namespace UI {
class BuyWorkerTutUI;
}
struct CleanFossilCompleteAction;
struct CollectBoxAction;
struct CompleteDSAction;
struct DigAction;
struct DiamondDiggedAction;
struct IDisplayItems;
struct IRegionManager;
struct LeadTourCompleteAction;
struct OpenSlotAction;
struct PlacePieceAction;
struct UnlockPoseAction;

// Leads a new player through all that there is to do, one step after the other, and later to what else he can use.
class StoryManager : public SavableManager, public IStoryManager {
public:
    string Key() const override { return "StoryManager"; }
    void Init(IApp& app) override;
    void StartUp() override;
    void Cleanup() override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override;

    MainStory CurrentPlot() const override { return currentPlot; }
    bool IsStop() const override { return currentPlot > MainStory::COMPLETE_FIRST_SITE; }
    bool IsPause() const override { return isPause; }
    void CompletePlot(const StoryCompleteAction& completed) override;
    void DoneTutorial() override;
    void SetPause(bool pause) override;
    bool Knows(Lesson lesson) const override { return lesson == Lesson::Tour ? knowsTours : knowsCleaning; }
    bool IsShowChangePoseTut() const override;
    int ChangePoseTutData() const override { return changePoseTutData; }
    int TutorialBook() const override { return tutorials.Book(); }
    int TutorialMuseumList() const override { return tutorials.MuseumList(); }
    int NotiNewMuseumList() const override { return notiNewMuseumList; }
    int TutorialBox() const override { return tutorials.Box(); }
    int TutorialEquipment() const override { return tutorials.Equipment(); }
    void SetTutorialNewRegionUnlock(bool value) override { tutorials.ShowMuseumList(value); }
    void SetNotiNewMuseumList(bool value) override;
    void SetTutorialEquipment(bool value) override;
    bool ShownHireWorkerTut() const { return shownHireWorkerTut; }
    void SetShownHireWorkerTut(bool value) { shownHireWorkerTut = value; }
    static string_view GetName(MainStory step); // for analytics; none for the steps that they don't count
    static void Describe(Engine::TypeBuilder<StoryManager>& type);

private:
    void Listen(bool on);
    void Report(const char* event, MainStory step);
    void ShowBanner();
    void CheckInstantlyComplete();
    void OnSlotOpened(const OpenSlotAction& action);
    void OnTileDigged(const DigAction&);
    void OnDSCompleted(const CompleteDSAction&);
    void OnBoxCollected(const CollectBoxAction&);
    void OnPlacePiece(const PlacePieceAction& action);

    void OnBuySkin(const UnlockPoseAction&);

    void OnTourLed(const LeadTourCompleteAction&);
    void OnCleaned(const CleanFossilCompleteAction& action);
    void OnDiamondDigged(const DiamondDiggedAction&);
    void ShowHireWorkerTut();

    Ref<StoryConfig> config;
    Ref<UI::BuyWorkerTutUI> buyWorkerTutUI; // a template
    MainStory currentPlot = MainStory::BEGIN;
    bool isPause = false, shownHireWorkerTut = false, knowsTours = false, knowsCleaning = false;
    SideTutorials tutorials{*this};
    int notiNewMuseumList = 0;
    std::int16_t changePoseTutData = 1;
    IApp* app = nullptr;
    IActionService* actionService = nullptr;
    IRegionManager* regionManager = nullptr;
    IDisplayItems* displayItems = nullptr;
};
} // namespace Tovan::Kz

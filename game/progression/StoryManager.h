#pragma once
#include "game/core/SavableManager.h"
#include "game/progression/IStoryManager.h"

namespace Tovan::Kz {
// The story as far as it goes without its tasks: a new player gets the start money, and the gates can be paid.
class StoryManager : public SavableManager, public IStoryManager {
public:
    string Key() const override { return "StoryManager"; }
    void Init(IApp& app) override;
    void StartUp() override;
    void LoadPersistentData(PersistentData& data) override;
    void SavePersistentData(PersistentData& data) override { data.Set("currentplot", currentPlot); }

    MainStory CurrentPlot() const override { return currentPlot; }
    bool IsStop() const override { return currentPlot > MainStory::COMPLETE_FIRST_SITE; }
    bool IsPause() const override { return false; }
    void CompletePlot(const StoryCompleteAction&) override {}
    void DoneTutorial() override { GoTo(MainStory::OPEN_GALLERY); }
    void SetPause(bool) override {}
    bool IsShowChangePoseTut() const override { return false; }
    int ChangePoseTutData() const override { return 2; }
    int TutorialBook() const override { return 3; }
    int TutorialMuseumList() const override { return 3; }
    int NotiNewMuseumList() const override { return 0; }
    int TutorialBox() const override { return 3; }
    int TutorialEquipment() const override { return 3; }
    void SetTutorialNewRegionUnlock(bool) override {}
    void SetNotiNewMuseumList(bool) override {}
    void SetTutorialEquipment(bool) override {}
    static void Describe(Engine::TypeBuilder<StoryManager>& type);

private:
    void GoTo(MainStory plot);
    Ref<StoryConfig> _config;
    Ref<Engine::SceneObject> buyWorkerTutUI; // a template
    MainStory currentPlot = MainStory::BEGIN;
    IApp* _app = nullptr;
};
} // namespace Tovan::Kz

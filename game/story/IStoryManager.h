#pragma once
#include "app/ActionService.h"
#include "engine/types/EnumNames.h"

namespace Tovan::Kz {
// The steps of the first-time story. Features wait for them.
enum class MainStory {
    BEGIN = 0,
    RECEIVE_FIRST_RESOURCE = 1,
    PAY_TWO_SLOT = 2,
    OPEN_FIRST_GATE = 3,
    GO_TO_DIGGING_SITE = 4,
    DISPLAY_PIECE = 5,
    SELL_TICKET = 6,
    COLLECT_MONEY = 7,
    COMPLETE_FIRST_SITE = 8,
    OPEN_SECOND_SITE = 9,
    OPEN_GALLERY = 10,
    END = 11
};
constexpr auto& Names(MainStory) {
    return Engine::namesBetween<MainStory::BEGIN, MainStory::END>;
}

// What the hall offers beside the story. The player is led there until he has done it once.
enum class Lesson { Tour, Cleaning };

struct StoryCompleteAction : IAction { // whoever sees the player do it sends this
    MainStory type = MainStory::BEGIN;
};
struct StoryChangeAction : IAction { // the story has moved on to this step
    MainStory type = MainStory::BEGIN;
};
struct ChangePoseTutStartAction : IAction {};
struct ChangePoseTutEndAction : IAction {};

struct StoryConfig : Engine::Asset {
    int64_t startGold = 0, startDiamond = 0;
    static void Describe(Engine::TypeBuilder<StoryConfig>& type);
};

constexpr int tutorialIsShowing = 2; // of the side tutorials

struct IStoryManager : virtual IManager {
    virtual MainStory CurrentPlot() const = 0; // the last completed step
    virtual int NextPlot() const { return int(CurrentPlot()) + 1; }
    virtual bool IsStop() const = 0; // the first site is done: most features are there
    virtual bool IsPause() const = 0;
    virtual void CompletePlot(const StoryCompleteAction& completed) = 0;
    virtual void DoneTutorial() = 0;
    virtual void SetPause(bool pause) = 0;
    virtual bool Knows(Lesson lesson) const = 0;
    virtual bool IsShowChangePoseTut() const = 0;
    virtual int ChangePoseTutData() const = 0; // 1 pending, 2 done
    // The side tutorials: 0 none, 1 queued, 2 showing, 3 done.
    virtual int TutorialBook() const = 0;
    virtual int TutorialMuseumList() const = 0;
    virtual int NotiNewMuseumList() const = 0;
    virtual int TutorialBox() const = 0;
    virtual int TutorialEquipment() const = 0;
    virtual void SetTutorialNewRegionUnlock(bool value) = 0;
    virtual void SetNotiNewMuseumList(bool value) = 0;
    virtual void SetTutorialEquipment(bool value) = 0;
};
} // namespace Tovan::Kz

struct TutorialBoxStart : Tovan::Kz::IAction {};
struct TutorialEquipmentStart : Tovan::Kz::IAction {};
struct TutorialBookStart : Tovan::Kz::IAction {};
struct TutorialMuseumListStart : Tovan::Kz::IAction {};
struct TutorialBoxComplete : Tovan::Kz::IAction {};
struct TutorialEquipmentComplete : Tovan::Kz::IAction {};
struct TutorialBookComplete : Tovan::Kz::IAction {};

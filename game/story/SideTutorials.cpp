#include "game/story/SideTutorials.h"

#include <algorithm>

#include "app/Listen.h"
#include "game/equipment/IClothesManager.h"
#include "game/museum/IDisplayItems.h"
#include "game/offers/IShopManager.h"

namespace Tovan::Kz {
void SideTutorials::Start(const IApp& theApp) {
    app = &theApp;
    actions = Get<IActionService>();
    Check();
}
void SideTutorials::Listen(bool on) {
    Kz::Listen(this, on, &SideTutorials::OnWatchCollectionItem, &SideTutorials::OnBoxAdd, &SideTutorials::OnBoxOpen,
               &SideTutorials::OnAddCloth);
}
void SideTutorials::Load(PersistentData& data) {
    book = data.Get<int>("tutorialBook");
    museumList = data.Get<int>("tutorialMuseumList");
    box = data.Get<int>("tutorialBox");
    equipment = data.Get<int>("tutorialEquipment");
}
void SideTutorials::Store(PersistentData& data) const {
    data.Set("tutorialBook", book);
    data.Set("tutorialMuseumList", museumList);
    data.Set("tutorialBox", box);
    data.Set("tutorialEquipment", equipment);
}

// ---- one at a time ----
void SideTutorials::Check() {
    auto* items = Get<IDisplayItems>();
    if (items->IsCompleted(DisplayItem::TRICERATOPS) && !items->IsItemNew(DisplayItem::TRICERATOPS)) EndBook();
    if (WearsAnything()) End<TutorialEquipmentComplete>(equipment);
    for (int tutorial : {box, equipment, book, museumList})
        if (tutorial == Showing) return;
    StartQueued<TutorialBoxStart>(box) || StartQueued<TutorialEquipmentStart>(equipment) ||
        StartQueued<TutorialBookStart>(book) || StartQueued<TutorialMuseumListStart>(museumList);
}
template <class Action> bool SideTutorials::StartQueued(int& tutorial) {
    if (tutorial != Queued) return false;
    tutorial = Showing;
    story.Save();
    actions->Dispatch<Action>();
    return true;
}
template <class Action> void SideTutorials::End(int& tutorial) {
    if (tutorial == Done) return;
    tutorial = Done;
    story.Save();
    actions->Dispatch<Action>();
    Check();
}
void SideTutorials::Queue(int& tutorial) {
    if (tutorial == Done) return;
    tutorial = Queued;
    story.Save();
    Check();
}

// ---- what begins and ends them ----
bool SideTutorials::WearsAnything() const {
    auto& wearing = Get<IClothesManager>()->Wearing(); // empty until its manager has loaded
    return std::any_of(wearing.begin(), wearing.end(), [](auto& worn) { return worn.second != -1; });
}
void SideTutorials::OnWatchCollectionItem(const WatchCollectionItemAction& action) {
    if (action.Type == DisplayItem::TRICERATOPS) EndBook();
}
void SideTutorials::OnBoxAdd(const AddBoxAction&) {
    Queue(box);
}
void SideTutorials::OnBoxOpen(const OpenBoxAction&) {
    End<TutorialBoxComplete>(box);
}
void SideTutorials::OnAddCloth(const OpenNewClothAction&) {
    Queue(equipment);
}
void SideTutorials::EndBook() {
    End<TutorialBookComplete>(book);
}
void SideTutorials::EndEquipment() {
    if (equipment == Done)
        actions->Dispatch<TutorialEquipmentComplete>(); // whoever shows the hint still ends it
    else
        End<TutorialEquipmentComplete>(equipment);
}
void SideTutorials::ShowMuseumList(bool on) {
    bool mustWait = book == Showing || box == Showing || equipment == Showing;
    museumList = !on ? Done : mustWait ? Queued : Showing;
    story.Save();
    actions->Dispatch<MuseumListAction>();
}
} // namespace Tovan::Kz

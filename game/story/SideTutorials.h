#pragma once
#include "game/core/SavableManager.h"
#include "game/story/IStoryManager.h"

namespace Tovan::Kz {
struct AddBoxAction;
struct OpenBoxAction;
struct OpenNewClothAction;
struct WatchCollectionItemAction;

// Show what there is beside the story: the collection, boxes, equipment, other museums. One at a time; others wait.
class SideTutorials {
public:
    explicit SideTutorials(SavableManager& story) : story(story) {}
    void Start(const IApp& theApp);
    void Listen(bool on);
    void Load(PersistentData& data);
    void Store(PersistentData& data) const;

    int Book() const { return book; }
    int MuseumList() const { return museumList; }
    int Box() const { return box; }
    int Equipment() const { return equipment; }
    void EndBook();
    void EndEquipment();
    void ShowMuseumList(bool on);
    template <class T> T* Get() const { return app->Get<T>(); }

private:
    enum State { None, Queued, Showing = tutorialIsShowing, Done }; // saves hold the numbers

    void Check();
    template <class Action> bool StartQueued(int& tutorial);
    template <class Action> void End(int& tutorial);
    void Queue(int& tutorial);
    bool WearsAnything() const;
    void OnWatchCollectionItem(const WatchCollectionItemAction& action);
    void OnBoxAdd(const AddBoxAction&);
    void OnBoxOpen(const OpenBoxAction&);
    void OnAddCloth(const OpenNewClothAction&);

    SavableManager& story; // saves them with itself
    const IApp* app = nullptr;
    IActionService* actions = nullptr;
    int book = None, museumList = None, box = None, equipment = None;
};
} // namespace Tovan::Kz

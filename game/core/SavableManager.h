#pragma once
#include "app/ActionService.h"
#include "app/storage/PersistentData.h"

namespace Tovan::Kz {
enum class SaveTrouble {
    None,
    Unreadable, // a new game began: the saved one is kept, and the next start tries it again
    Damaged,    // a part of the saved game is missing
    CantSave    // the disk doesn't take it
};
// Owns the tree that holds all progress, and writes it to disk.
struct ISaveDataSerializer : virtual IManager {
    virtual void Store(IDataPersistent& target) = 0;
    virtual void Load(IDataPersistent& target) = 0;
    virtual void Save() = 0;             // on disk when it returns
    virtual bool SaveInBackground() = 0; // without holding up the frame; false while the last one still runs
    virtual void ClearSaveData() = 0;    // all progress and all preferences
    virtual SaveTrouble Trouble() const = 0;
};

// The base of every manager with progress. It owns one record of the save tree, under its key:
//     void Init(IApp& app) override { SavableManager::Init(app); ...services, listeners...; Load(); }
// Save copies the state into the record and makes the file due. It is cheap: call it after every change, and before
// others hear of that, since one of them may fail.
class SavableManager : public KzMono, public virtual IManager, public IDataPersistent {
public:
    void Init(IApp& app) override;
    void StartUp() override { hadStarted = true; }
    void Cleanup() override { SaveDataSerializer = nullptr; }
    virtual void Save();
    void Load();
    static void Describe(Engine::TypeBuilder<SavableManager>& type);

protected:
    bool hadInit = false, hadStarted = false;
    ISaveDataSerializer* SaveDataSerializer = nullptr;
};
} // namespace Tovan::Kz

#pragma once
#include "app/storage/DataStorage.h"
#include "game/core/SavableManager.h"

namespace Tovan::Kz {
// All progress lies in one tree, with one node for each manager, and in one file.
class SaveDataSerializer : public ISaveDataSerializer {
public:
    void Init(IApp& app) override; // reads the file
    void StartUp() override {}
    void Cleanup() override {}
    void Store(IDataPersistent& target) override { storage->Data().Store(target, false); }
    void Load(IDataPersistent& target) override { storage->Data().Load(target, false); }
    void Save() override { storage->Save(); }
    bool SaveInBackground() override { return storage->SaveInBackground(); }
    void ClearSaveData() override;
    SaveTrouble Trouble() const override;

private:
    std::unique_ptr<PersistentDataStorage> storage;
};
} // namespace Tovan::Kz

#pragma once
#include "app/storage/GameSettings.h"
#include "foundation/MasterTool.h"

// Writes the same random values into each kind of storage, reads them back, and tells every one that has changed.
class DataStorageTest : public Engine::Component, public Tovan::Helper::MasterTool::IToolProvider {
public:
    struct PrimitiveData {
        int intValue = 0;
        std::int64_t longValue = 0;
        float floatValue = 0;
        double doubleValue = 0;
        bool boolValue = false;
        std::string stringValue;
        Tovan::SecuredInt sintValue;
        Tovan::SecuredLong slongValue;
        Tovan::SecuredFloat sfloatValue;
        Tovan::SecuredDouble sdoubleValue;
        bool operator==(const PrimitiveData&) const = default;
        static void Describe(Engine::TypeBuilder<PrimitiveData>& type);
    };
    using Storage = std::unique_ptr<Tovan::PersistentDataStorage>;
    struct Kind {
        std::string name, file;
        Storage (*open)(Platform::Path file);
    };
    template <class T> static Storage Open(Platform::Path file) { return std::make_unique<T>(std::move(file)); }
    std::vector<Kind> kinds{
        {"Tovan.BinaryPersistentDataStorage", "test-binary.txt", &Open<Tovan::BinaryPersistentDataStorage>},
        {"Tovan.JsonPersistentDataStorage", "test-json.json", &Open<Tovan::JsonPersistentDataStorage>},
        {"Tovan.SettingsDataStorage", "test-common-json.json", &Open<Tovan::SettingsDataStorage>}};

    void Save(); // the whole test
    void Load(); // only whether the first two files can be read
    Platform::Path Path_0() const { return Path(0); }
    Platform::Path Path_1() const { return Path(1); }
    Platform::Path Path_2() const { return Path(2); }
    int Order() const override { return 30; }
    std::string Label() const override { return "Storage test"; }
    static void Describe(Engine::TypeBuilder<DataStorageTest>& type);

private:
    Platform::Path Path(std::size_t kind) const;
    std::vector<Storage> OpenAll() const;
    void Check(std::vector<Storage>& storages, const PrimitiveData& expected) const;
};

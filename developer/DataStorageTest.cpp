#include "developer/DataStorageTest.h"

#include <filesystem>
#include <limits>

#include "app/FileUtils.h"
#include "engine/types/Format.h"

using namespace Engine;
using Tovan::Helper::MasterTool;

template <class... Parts> static void Complain(string_view format, const Parts&... parts) {
    Log(LogLevel::Error, "Assert failed: " + Format(format, parts...));
}
static void Say(string_view step) {
    Log(LogLevel::Info, step);
}

// ---- what is stored ----
static DataStorageTest::PrimitiveData RandomValues() {
    auto whole = [] { return Random::Range(std::numeric_limits<int>::min(), std::numeric_limits<int>::max()); };
    auto real = [] { return Random::Range(std::numeric_limits<float>::lowest(), std::numeric_limits<float>::max()); };
    Random generator(Random::State());
    auto fraction = [&] { return double(std::uint64_t(generator.Next()) << 21 | generator.Next() >> 11) * 0x1p-53; };
    return {.intValue = whole(),
            .longValue = whole(),
            .floatValue = real(),
            .doubleValue = fraction(),
            .boolValue = Random::Value() > 0.5f,
            .stringValue = "Hello world",
            .sintValue = whole(),
            .slongValue = whole(),
            .sfloatValue = real(),
            .sdoubleValue = fraction()};
}
template <class Call> static void ForEachValue(const DataStorageTest::PrimitiveData& values, Call call) {
    call("a-int", values.intValue);
    call("a-long", values.longValue);
    call("a-float", values.floatValue);
    call("a-double", values.doubleValue);
    call("a-bool", values.boolValue);
    call("a-string", values.stringValue);
    call("a-s-int", values.sintValue);
    call("a-s-long", values.slongValue);
    call("a-s-float", values.sfloatValue);
    call("a-s-double", values.sdoubleValue);
    DataStorageTest::PrimitiveData together = values;
    together.stringValue = "Hello"; // so that a storage can't mix up the two texts
    call("primitive", together);
}

// ---- the test ----
// In a folder of its own: the player's save is called "test-json.json", too.
Platform::Path DataStorageTest::Path(std::size_t kind) const {
    return Tovan::Helper::FileUtils::GetTemporaryPath("storage-test") / kinds.at(kind).file;
}
vector<DataStorageTest::Storage> DataStorageTest::OpenAll() const {
    vector<Storage> storages;
    for (std::size_t i = 0; i < kinds.size(); ++i) storages.push_back(kinds[i].open(Path(i)));
    return storages;
}
template <class T>
static void CheckValue(const string& name, Tovan::PersistentDataStorage& storage, const char* key, const T& expected) {
    try {
        if (!storage.HasData(key)) Complain("Storage {0}, No value for key {1}", name, key);
        T actual = storage.Get(key, T{});
        if (!(actual == expected))
            Complain("Storage {0}, Key {1}, Actual {2}, Expected {3}", name, key, actual, expected);
    } catch (const std::exception& error) {
        Complain("Storage {0}, Unexpected exception {1} {2}", name, error.what(), key);
    }
}
void DataStorageTest::Check(vector<Storage>& storages, const PrimitiveData& expected) const {
    ForEachValue(expected, [&](const char* key, const auto& value) {
        for (std::size_t i = 0; i < kinds.size(); ++i) CheckValue(kinds[i].name, *storages[i], key, value);
    });
}
void DataStorageTest::Save() {
    std::filesystem::create_directories(Path_0().parent_path());
    Say("Load...");
    vector<Storage> storages = OpenAll();
    Say("Generate random values");
    const PrimitiveData values = RandomValues();
    Say("Store Values");
    ForEachValue(values, [&](const char* key, const auto& value) {
        for (Storage& storage : storages) storage->Set(key, value);
    });
    Say("Assert after store");
    Check(storages, values);
    Say("Save...");
    for (Storage& storage : storages) storage->Save();
    Say("Load again...");
    storages = OpenAll();
    Say("Asserting again...");
    Check(storages, values);
}
void DataStorageTest::Load() {
    for (std::size_t i : {0, 1})
        if (kinds[i].open(Path(i))->IsCorrupted) Log(LogLevel::Error, "nothing can be read from " + Path(i).string());
}

void DataStorageTest::PrimitiveData::Describe(TypeBuilder<PrimitiveData>& type) {
    type.Field("intValue", &PrimitiveData::intValue)
        .Field("longValue", &PrimitiveData::longValue)
        .Field("floatValue", &PrimitiveData::floatValue)
        .Field("doubleValue", &PrimitiveData::doubleValue)
        .Field("boolValue", &PrimitiveData::boolValue)
        .Field("stringValue", &PrimitiveData::stringValue)
        .Field("sintValue", &PrimitiveData::sintValue)
        .Field("slongValue", &PrimitiveData::slongValue)
        .Field("sfloatValue", &PrimitiveData::sfloatValue)
        .Field("sdoubleValue", &PrimitiveData::sdoubleValue);
}
void DataStorageTest::Describe(TypeBuilder<DataStorageTest>& type) {
    type.Base<Component>()
        .Base<MasterTool::IToolProvider>()
        .Method("Save", &DataStorageTest::Save)
        .Mark(MasterTool::MethodAttribute{"", "Save", 1})
        .Method("Load", &DataStorageTest::Load)
        .Mark(MasterTool::MethodAttribute{"", "Load", 2});
}
REGISTER_TYPE(DataStorageTest::PrimitiveData);
REGISTER_TYPE(DataStorageTest);

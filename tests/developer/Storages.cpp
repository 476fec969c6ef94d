#include "app/FileUtils.h"
#include "developer/DataStorageTest.h"
#include "tests/support/TestServices.h"

using namespace Tovan;

namespace {
// Whatever it reads, masked numbers come back as others.
struct Forgetful : BinarySerializer {
    SavedValue Deserialize(string_view file) const override {
        auto data = BinarySerializer::Deserialize(file).As<PersistentData>();
        data.Set("a-s-int", SecuredInt(1));
        data.Set("a-s-long", SecuredLong(1));
        data.Set("a-s-float", SecuredFloat(1));
        data.Set("a-s-double", SecuredDouble(1));
        auto record = data.Get<DataStorageTest::PrimitiveData>("primitive");
        record.sintValue = 1;
        data.Set("primitive", record);
        return SavedValue(data);
    }
};
} // namespace

TEST(StorageCheck, FindsWhatAStorageLoses) {
    TestWorld world;
    TestServices services;
    auto& check = *Engine::Create("check")->Add<DataStorageTest>();
    const auto save = Helper::FileUtils::GetTemporaryPath("test-json.json");
    for (int i = 0; i < 5; ++i) check.Save();
    check.Load();
    EXPECT_TRUE(world.errors.empty()) << world.errors.front();
    EXPECT_FALSE(std::filesystem::exists(save)) << "the player's save lies there";

    check.kinds[2] = {"Forgetful", "forgetful", &DataStorageTest::Open<StorageIn<PersistentDataStorage, Forgetful>>};
    check.Save();
    EXPECT_EQ(world.errors.size(), 5);
    for (const char* key : {"a-s-int", "a-s-long", "a-s-float", "a-s-double", "primitive"})
        EXPECT_EQ(std::ranges::count_if(world.errors,
                                        [&](auto& line) {
                                            return line.starts_with("Assert failed: Storage Forgetful, Key " +
                                                                    string(key) + ", Actual ");
                                        }),
                  1)
            << key;
}

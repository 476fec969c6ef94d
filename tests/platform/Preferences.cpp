#include "platform/local/Preferences.h"
#include "platform/local/Files.h"

#include <sys/resource.h>

#include <csignal>
#include <fstream>
#include <random>

#include "tests/support/TestServices.h"

using namespace Platform;

namespace {
struct QuickFiles : LocalFiles { // without waiting for the disk
    void Write(const Path& file, span<const std::byte> content) override {
        std::ofstream(file, std::ios::binary) << AsText(content);
    }
    void Rename(const Path& from, const Path& to) override { std::filesystem::rename(from, to); }
};
struct Preferences : testing::Test {
    TestWorld world;
    TestServices services;
    Preferences() { services.files = std::make_shared<QuickFiles>(); }
    Path file = services.folder / "own";
    std::string Content() { return AsText(services.files->Read(file)); }
    void Put(std::string_view content) { std::ofstream(file, std::ios::binary) << content; }
};
} // namespace

TEST_F(Preferences, KeepKindAndTextAcrossProcesses) {
    const std::string odd = "a=b+/|\n\t\\n {\"json\": \"ü\"}" + std::string(1, 0);
    {
        LocalPreferences first(file);
        first.SetInt("number", -7);
        first.SetFloat("share", 0.1f);
        first.SetText(odd, odd);
        first.SetText("gone", "x");
        first.Remove("gone");
        LocalPreferences second(file); // the first one is as good as killed
        EXPECT_EQ(second.GetInt("number", 1), -7);
        EXPECT_EQ(second.GetFloat("share", 1), 0.1f);
        EXPECT_EQ(second.GetText(odd, ""), odd);
        EXPECT_FALSE(second.Has("gone"));
        EXPECT_EQ(second.GetText("number", "default"), "default") << "another kind";
        EXPECT_EQ(second.GetFloat("number", 2), 2);
        second.RemoveAll();
        second.SetInt("after", 1);
    }
    LocalPreferences third(file);
    EXPECT_FALSE(third.Has("number"));
    EXPECT_EQ(third.GetInt("after", 0), 1);
}
TEST_F(Preferences, CutOffAnywhereTheyHaveAllThatWasWhole) {
    {
        LocalPreferences full(file);
        for (int i = 1; i <= 5; ++i) full.SetInt("count", i), full.SetText("text " + std::to_string(i), "bought");
    }
    const std::string content = Content();
    int last = 0;
    for (std::size_t length = 0; length <= content.size(); ++length) {
        Put(content.substr(0, length));
        LocalPreferences cut(file);
        int count = cut.GetInt("count", 0);
        EXPECT_TRUE(count == last || count == last + 1) << length;
        last = count;
        cut.SetInt("after", 1);
        EXPECT_EQ(LocalPreferences(file).GetInt("after", 0), 1) << "what follows a cut is read again";
    }
    EXPECT_EQ(last, 5);
}
TEST_F(Preferences, OneDamagedByteCostsOneEntry) {
    {
        LocalPreferences full(file);
        for (int i = 0; i < 20; ++i) full.SetInt("key" + std::to_string(i), i);
    }
    const std::string content = Content();
    std::mt19937 random(1);
    for (int round = 0; round < 200; ++round) {
        std::string damaged = content;
        damaged[random() % damaged.size()] ^= char(1 + random() % 255);
        Put(damaged);
        LocalPreferences rest(file);
        int right = 0;
        for (int i = 0; i < 20; ++i) right += rest.GetInt("key" + std::to_string(i), -1) == i;
        EXPECT_GE(right, 18) << "a damaged line end joins two lines";
    }
    EXPECT_FALSE(world.errors.empty());
}
TEST_F(Preferences, FullDiskKeepsTheOldFileAndCatchesUp) {
    services.files = std::make_shared<LocalFiles>();
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit usual;
    getrlimit(RLIMIT_FSIZE, &usual);
    LocalPreferences preferences(file);
    preferences.SetText("old", "here");
    rlimit tight{Content().size() + 10, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &tight);
    preferences.SetText("new", std::string(1000, 'x'));
    for (int i = 0; i < 20; ++i) preferences.SetInt("count", i);
    EXPECT_EQ(preferences.GetText("new", "").size(), 1000u);
    setrlimit(RLIMIT_FSIZE, &usual);
    EXPECT_EQ(world.errors.size(), 1u);
    EXPECT_EQ(LocalPreferences(file).GetText("old", ""), "here");
    preferences.Flush();
    EXPECT_EQ(LocalPreferences(file).GetText("new", "").size(), 1000u);
}
TEST_F(Preferences, AreKeptWhereTheDiskGivesThemLater) {
    struct BadDisk : QuickFiles {
        Bytes Read(const Path& file) override {
            if (isBad) throw std::runtime_error("input/output error");
            return QuickFiles::Read(file);
        }
        bool isBad = true;
    };
    LocalPreferences(file).SetText("old", "here");
    auto disk = std::make_shared<BadDisk>();
    services.files = disk;
    LocalPreferences preferences(file);
    EXPECT_EQ(world.errors.size(), 1u);
    disk->isBad = false;
    for (int i = 0; i < 5000; ++i) preferences.SetInt("count", i);
    EXPECT_EQ(LocalPreferences(file).GetText("old", ""), "here");
    EXPECT_EQ(LocalPreferences(file).GetInt("count", 0), 4999);
}
TEST_F(Preferences, AreKeptInAFolderThatWasLocked) {
    Path room = services.folder / "room", away = services.folder / "away", inside = room / "own";
    std::filesystem::create_directory(room);
    LocalPreferences(inside).SetText("old", "here");
    std::filesystem::rename(room, away);
    std::filesystem::create_symlink(room, room); // nobody gets in
    LocalPreferences preferences(inside);
    preferences.SetInt("new", 1);
    std::filesystem::remove(room);
    std::filesystem::rename(away, room);
    preferences.Flush();
    EXPECT_EQ(LocalPreferences(inside).GetText("old", ""), "here");
    EXPECT_EQ(LocalPreferences(inside).GetInt("new", 0), 1);
}
TEST_F(Preferences, FileStaysShort) {
    LocalPreferences preferences(file);
    for (int i = 0; i < 5000; ++i) preferences.SetInt("count", i);
    EXPECT_LT(services.files->Read(file).size(), 60'000u);
    EXPECT_EQ(LocalPreferences(file).GetInt("count", 0), 4999);
}

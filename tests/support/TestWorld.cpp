#include "tests/support/TestWorld.h"

#include <fstream>
#include <unistd.h>

TestWorld::TestWorld() {
    Engine::UseLog(this);
    Engine::Time::Use(clock);
    Engine::Random::Seed(1);
}
TestWorld::~TestWorld() {
    Engine::UseLog(nullptr);
}
void TestWorld::Frames(int count) {
    for (int i = 0; i < count; ++i) {
        ++clock.frames;
        world.Frame(1 / 60.f);
    }
}
void TestWorld::Write(Engine::LogLevel level, std::string_view text, const Engine::Object*) {
    (level == Engine::LogLevel::Error ? errors : lines).emplace_back(text);
}

TestFolder::TestFolder() {
    static int count = 0;
    std::string name = "loamwright-test-" + std::to_string(getpid()) + "-" + std::to_string(++count);
    folder = std::filesystem::temp_directory_path() / name;
    std::filesystem::remove_all(folder); // a test that was killed had the same number
    std::filesystem::create_directories(folder);
}
TestFolder::~TestFolder() {
    std::filesystem::remove_all(folder);
}
void TestFolder::Put(const std::string& file, std::string_view text) const {
    std::filesystem::create_directories((folder / file).parent_path());
    std::ofstream(folder / file, std::ios::binary) << text;
}

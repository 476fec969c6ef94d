#pragma once
#include <filesystem>

#include "engine/Engine.h"

// A world of its own that keeps its log lines, with a clock that goes by frames.
struct TestWorld : Engine::ILogSink {
    TestWorld();
    ~TestWorld() override;
    void Frames(int count);
    void Run(float seconds) { Frames(int(seconds * 60 + 0.5f)); }
    void Write(Engine::LogLevel level, std::string_view text, const Engine::Object*) override;

    std::vector<std::string> errors, lines;
    Engine::SteppedClock clock;
    Engine::World world;
};

// A folder that is empty at first and gone at the end: folder.Put("Scenes/A.json", "...").
struct TestFolder {
    TestFolder();
    ~TestFolder();
    void Put(const std::string& file, std::string_view text) const;
    std::string Path(std::string_view file = {}) const { return folder / file; }
    std::filesystem::path folder;
};

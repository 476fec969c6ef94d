#pragma once
#include "tests/support/TestGame.h"

// What lies on the disk before each step that the game takes there: all that is left if its process ends right then.
// Steps between which a start would read the same count as one moment.
class Moments {
public:
    void Watch(TestGame& game); // before the game starts; in its process, as all but the last one
    void Begin() { isKeeping = true, Keep(); }
    void End() { Keep(), isKeeping = false; }
    void Keep(); // this one, too
    void Say(const std::string& text) const;
    std::vector<std::string> Said() const; // each text once

    // Somebody starts again from each moment, first to last.
    void Each(double second, const std::function<void(TestPlayer& player, const std::filesystem::path& moment)>& play);

private:
    struct Files;
    struct Preferences;
    using Content = std::map<std::string, std::string>; // of each file that a start reads
    Content Read() const;
    TestFolder kept;
    std::filesystem::path data;
    Content last;
    int number = 0;
    bool isKeeping = false;
};

#include <gtest/gtest.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <sstream>

using std::string, std::vector;

static vector<string> Lines(const std::filesystem::path& file) {
    std::ifstream text(file);
    vector<string> lines;
    for (string line; std::getline(text, line);) lines.push_back(line);
    return lines;
}
static vector<string> Layers() { // lowest first, programs on top
    const string start = "set(LAYERS ";
    for (const string& line : Lines("CMakeLists.txt"))
        if (line.starts_with(start)) {
            std::istringstream names(line.substr(start.size(), line.size() - start.size() - 1) + " programs");
            return {std::istream_iterator<string>(names), {}};
        }
    return {};
}

// What lies below knows nothing of what stands on it, popups are opened through PopupCanvas, and play needs nothing
// that is dormant.
TEST(House, IncludesPointDownAndNeverIntoAClosedRoom) {
    const vector<string> layers = Layers(), closedRooms{"game/popups/", "game/dormant/"};
    const string start = "#include \"";
    for (auto own = layers.begin(); own != layers.end(); ++own)
        for (auto& entry : std::filesystem::recursive_directory_iterator(*own)) {
            string file = entry.path().generic_string();
            for (const string& line : entry.is_regular_file() ? Lines(file) : vector<string>()) {
                if (!line.starts_with(start)) continue;
                string included = line.substr(start.size(), line.rfind('"') - start.size());
                auto layer = std::find(layers.begin(), layers.end(), included.substr(0, included.find('/')));
                EXPECT_LE(layer, own) << file << " includes " << included;
                for (const string& room : closedRooms)
                    EXPECT_FALSE(included.starts_with(room) && !file.starts_with(room)) << file << ": " << included;
            }
        }
}

TEST(House, IsTheOneThatTheReadmeShows) {
    vector<string> layers = Layers(), shown;
    for (const string& line : Lines("README.md"))
        if (string name = line.substr(0, line.find('/')); std::find(layers.begin(), layers.end(), name) != layers.end())
            shown.push_back(name);
    EXPECT_EQ(shown, vector<string>(layers.rbegin(), layers.rend()));
}

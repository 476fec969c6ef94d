#include "tests/support/Moments.h"

#include <algorithm>
#include <fstream>
#include <sstream>

#include "platform/Files.h"
#include "platform/Preferences.h"

namespace fs = std::filesystem;
using std::string, std::string_view;

struct Moments::Files : Platform::IFiles {
    Files(std::shared_ptr<IFiles> own, Moments& moments) : own(own), moments(moments) {}
    bool Exists(const Platform::Path& file) override { return own->Exists(file); }
    Platform::Bytes Read(const Platform::Path& file) override { return own->Read(file); }
    void Write(const Platform::Path& file, std::span<const std::byte> content) override {
        moments.Keep(), own->Write(file, content);
    }
    void Rename(const Platform::Path& from, const Platform::Path& to) override {
        moments.Keep(), own->Rename(from, to);
    }
    void Remove(const Platform::Path& file) override { moments.Keep(), own->Remove(file); }
    std::shared_ptr<IFiles> own;
    Moments& moments;
};
struct Moments::Preferences : Platform::IPreferences {
    Preferences(std::shared_ptr<IPreferences> own, Moments& moments) : own(own), moments(moments) {}
    int GetInt(string_view key, int otherwise) override { return own->GetInt(key, otherwise); }
    float GetFloat(string_view key, float otherwise) override { return own->GetFloat(key, otherwise); }
    string GetText(string_view key, string_view otherwise) override { return own->GetText(key, otherwise); }
    void SetInt(string_view key, int value) override { moments.Keep(), own->SetInt(key, value); }
    void SetFloat(string_view key, float value) override { own->SetFloat(key, value); }
    void SetText(string_view key, string_view value) override { moments.Keep(), own->SetText(key, value); }
    bool Has(string_view key) override { return own->Has(key); }
    void Remove(string_view key) override { own->Remove(key); }
    void RemoveAll() override { own->RemoveAll(); }
    void Flush() override { own->Flush(); }
    std::shared_ptr<IPreferences> own;
    Moments& moments;
};

void Moments::Watch(TestGame& game) {
    data = game.services.options.data;
    game.services.files = std::make_shared<Files>(game.services.files, *this);
    game.services.preferences = std::make_shared<Preferences>(game.services.preferences, *this);
}
Moments::Content Moments::Read() const {
    Content content;
    for (const fs::directory_entry& file : fs::recursive_directory_iterator(data)) {
        string name = file.path();
        if (!file.is_regular_file() || name.ends_with("analytics.txt") || name.ends_with("-tmp") ||
            name.ends_with("-new"))
            continue;
        bool isBackup = name.ends_with("-bak");
        if (isBackup) name.resize(name.size() - 4);
        if (isBackup && fs::exists(name)) continue;
        std::ostringstream text;
        text << std::ifstream(file.path(), std::ios::binary).rdbuf();
        content[name] = text.str();
    }
    return content;
}
void Moments::Keep() {
    if (!isKeeping) return;
    Content now = Read();
    if (std::exchange(last, now) == now) return;
    char name[12];
    std::snprintf(name, sizeof name, "%04d", ++number);
    fs::copy(data, kept.folder / name, fs::copy_options::recursive);
}
void Moments::Say(const string& text) const {
    std::ofstream(kept.folder / "said", std::ios::app) << text << '\n';
}
std::vector<string> Moments::Said() const {
    std::vector<string> texts;
    std::ifstream file(kept.folder / "said");
    for (string text; std::getline(file, text);)
        if (std::ranges::find(texts, text) == texts.end()) texts.push_back(text);
    return texts;
}
void Moments::Each(double second, const std::function<void(TestPlayer&, const fs::path&)>& play) {
    std::vector<fs::path> moments;
    for (const fs::directory_entry& each : fs::directory_iterator(kept.folder))
        if (each.is_directory()) moments.push_back(each.path());
    std::ranges::sort(moments);
    for (const fs::path& moment : moments) {
        TestPlayer player;
        player.second = second;
        fs::copy(moment, player.data.folder, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
        play(player, moment);
    }
}

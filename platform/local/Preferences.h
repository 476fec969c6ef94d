#pragma once
#include <map>

#include "platform/Preferences.h"

namespace Platform {
// Every change is a line at the end of one file, so a write costs little and a cut-off file has all before the cut.
// Now and then the file is replaced by a short one.
class LocalPreferences : public IPreferences {
public:
    explicit LocalPreferences(Path file);
    ~LocalPreferences() override;
    int GetInt(string_view key, int otherwise) override { return Get(key, otherwise); }
    float GetFloat(string_view key, float otherwise) override { return Get(key, otherwise); }
    string GetText(string_view key, string_view otherwise) override { return Get(key, string(otherwise)); }
    void SetInt(string_view key, int value) override { Set(key, value); }
    void SetFloat(string_view key, float value) override { Set(key, value); }
    void SetText(string_view key, string_view value) override { Set(key, string(value)); }
    bool Has(string_view key) override { return values.contains(key); }
    void Remove(string_view key) override;
    void RemoveAll() override;
    void Flush() override;

private:
    using Stored = std::variant<int, float, string>;
    template <class T> T Get(string_view key, T otherwise) const {
        auto found = values.find(key);
        auto* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
        return value ? *value : otherwise;
    }
    void Set(string_view key, Stored value);
    void Load();
    bool Read(); // whether it was whole; an exception where the disk gives nothing
    bool Take(string_view line);
    void Append(const string& line);
    void Rewrite();
    static string Line(string_view key, const Stored& value);

    const Path file;
    std::map<string, Stored, std::less<>> values;
    std::size_t lines = 0;
    int handle = -1;
    bool isRead = false; // else the file has more than we know
    bool behind = false; // it lacks something: it has to be written anew
};
} // namespace Platform

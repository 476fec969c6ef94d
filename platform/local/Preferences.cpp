#include "platform/local/Preferences.h"

#include <fcntl.h>
#include <unistd.h>

#include <bit>
#include <charconv>
#include <cstring>

#include "engine/objects/Log.h"
#include "platform/Files.h"
#include "platform/Services.h"

namespace Platform {
namespace {
string Escaped(string_view text) {
    string escaped;
    for (char c : text) {
        if (c == '\\')
            escaped += "\\\\";
        else if (c == '\n')
            escaped += "\\n";
        else if (c == '\t')
            escaped += "\\t";
        else
            escaped += c;
    }
    return escaped;
}
string Unescaped(string_view text) {
    string plain;
    for (std::size_t i = 0; i < text.size(); ++i) {
        if (text[i] != '\\' || i + 1 == text.size())
            plain += text[i];
        else if (char c = text[++i]; c == 'n')
            plain += '\n';
        else
            plain += c == 't' ? '\t' : c;
    }
    return plain;
}
string LineSum(string_view line) { // eight digits, so that a damaged line is told from a whole one
    std::uint32_t sum = 2166136261;
    for (unsigned char c : line) sum = (sum ^ c) * 16777619;
    char digits[9];
    std::snprintf(digits, sizeof digits, "%08x", sum);
    return digits;
}
} // namespace

LocalPreferences::LocalPreferences(Path file) : file(std::move(file)) {
    Load();
}
LocalPreferences::~LocalPreferences() {
    if (handle >= 0) close(handle);
}

// "sum kind key value": i an integer, f a float by its bits, t a text, - a removed key, * all removed.
string LocalPreferences::Line(string_view key, const Stored& value) {
    string line = string(1, "ift"[value.index()]) + '\t' + Escaped(key) + '\t';
    if (auto* number = std::get_if<int>(&value)) return line + std::to_string(*number);
    if (auto* number = std::get_if<float>(&value)) return line + std::to_string(std::bit_cast<std::int32_t>(*number));
    return line + Escaped(std::get<string>(value));
}
bool LocalPreferences::Take(string_view line) {
    if (line.size() < 10 || LineSum(line.substr(9)) != line.substr(0, 8)) return false;
    line.remove_prefix(9);
    std::size_t keyEnd = line.find('\t', 2);
    string key = Unescaped(line.substr(2, keyEnd - 2));
    string_view value = keyEnd == string_view::npos ? string_view() : line.substr(keyEnd + 1);
    int number = 0;
    std::from_chars(value.data(), value.data() + value.size(), number);
    switch (line[0]) {
    case 'i': values[key] = number; break;
    case 'f': values[key] = std::bit_cast<float>(number); break;
    case 't': values[key] = Unescaped(value); break;
    case '-': values.erase(key); break;
    case '*': values.clear(); break;
    }
    return true;
}
void LocalPreferences::Load() {
    try {
        bool isWhole = Read();
        if (!isWhole)
            Engine::Log(Engine::LogLevel::Error, "preferences: " + file.string() + " was damaged; the rest is kept");
        if (!isWhole || lines > 100 + 4 * values.size()) Rewrite();
    } catch (const std::exception& error) {
        Engine::Log(Engine::LogLevel::Error, string("preferences: ") + error.what());
    }
}
// What was set before the file could be read is newer.
bool LocalPreferences::Read() {
    auto& files = *Services::now->files;
    string content = files.Exists(file) ? AsText(files.Read(file)) : "";
    auto newer = std::exchange(values, {});
    bool isWhole = true;
    string_view rest = content;
    for (lines = 0; !rest.empty(); ++lines) {
        std::size_t end = rest.find('\n');
        isWhole &= Take(rest.substr(0, end)) && end != string_view::npos;
        rest.remove_prefix(end == string_view::npos ? rest.size() : end + 1);
    }
    for (auto& [key, value] : newer) values.insert_or_assign(key, value);
    isRead = true;
    return isWhole;
}

void LocalPreferences::Set(string_view key, Stored value) {
    string line = Line(key, value);
    auto found = values.find(key);
    if (found == values.end())
        values.emplace(key, std::move(value));
    else
        found->second = std::move(value);
    Append(line);
}
void LocalPreferences::Remove(string_view key) {
    auto found = values.find(key);
    if (found == values.end()) return;
    values.erase(found);
    Append("-\t" + Escaped(key) + "\t");
}
void LocalPreferences::RemoveAll() {
    values.clear();
    Append("*\t\t");
}
void LocalPreferences::Append(const string& line) {
    if (behind || lines > 1000 + 4 * values.size()) return Rewrite();
    if (handle < 0) handle = open(file.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
    string whole = LineSum(line) + ' ' + line + '\n';
    if (handle < 0 || write(handle, whole.data(), whole.size()) != ssize_t(whole.size())) return Rewrite();
    ++lines;
}
void LocalPreferences::Rewrite() {
    bool isTold = std::exchange(behind, true);
    if (handle >= 0) close(std::exchange(handle, -1));
    try {
        if (!isRead) Read();
        string content;
        for (auto& [key, value] : values) {
            string line = Line(key, value);
            content += LineSum(line) + ' ' + line + '\n';
        }
        WriteDurably(file, AsBytes(content));
        lines = values.size();
        behind = false;
    } catch (const std::exception& error) {
        if (!isTold) Engine::Log(Engine::LogLevel::Error, string("preferences are not saved: ") + error.what());
    }
}
void LocalPreferences::Flush() {
    if (behind) Rewrite();
    if (handle >= 0) fdatasync(handle);
}
} // namespace Platform

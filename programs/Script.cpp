#include "programs/Script.h"

#include <algorithm>
#include <fstream>
#include <iomanip>
#include <sstream>
#include <stdexcept>

#include "engine/types/Format.h"

using std::string, std::vector;

const string& Order::Word(std::size_t index) const {
    if (index >= words.size()) throw std::runtime_error(name + ": something is missing behind it");
    asked = std::max(asked, index + 1);
    return words[index];
}
const string& Order::Text() const {
    asked = words.size();
    return text;
}
string Order::Surplus() const {
    return asked < words.size() ? words[asked] : "";
}
double Order::Number(std::size_t index) const {
    if (auto number = Engine::ParseNumber<double>(Word(index))) return *number;
    throw std::runtime_error(Word(index) + " is no number");
}
static string WithoutNote(string line) {
    line += ' ';
    bool isQuoted = false;
    std::size_t end = 0;
    for (; end < line.size() && (isQuoted || line.compare(end, 2, "# ") != 0); ++end) isQuoted ^= line[end] == '"';
    line.resize(end);
    line.erase(line.find_last_not_of(" \t\r") + 1);
    return line;
}
Order ReadOrder(const string& line) {
    Order order;
    string told = WithoutNote(line);
    std::istringstream stream(told);
    stream >> order.name >> std::ws;
    if (!stream.eof()) order.text = told.substr(std::size_t(stream.tellg()));
    for (string word; stream >> std::ws && !stream.eof();) {
        if (stream.peek() == '"')
            stream >> std::quoted(word);
        else
            stream >> word;
        order.words.push_back(word);
    }
    return order;
}

vector<Line> ReadScript(const std::filesystem::path& file, int depth) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error("can't read " + file.string());
    if (depth > 20) throw std::runtime_error(file.string() + " comes after itself");
    vector<Line> lines;
    int number = 0;
    for (string text; std::getline(stream, text);) {
        ++number;
        Order order = ReadOrder(text);
        if (order.name != "after") {
            lines.push_back({text, file.string() + ":" + std::to_string(number)});
            continue;
        }
        vector<Line> before = ReadScript(file.parent_path() / order.Word(0), depth + 1);
        lines.insert(lines.end(), before.begin(), before.end());
    }
    return lines;
}

#include "engine/ui/Alignment.h"

namespace Engine {
static bool ReadWord(string_view word, Alignment& value) {
    constexpr std::pair<string_view, Alignment> words[] = {{"left", {0, -1}},  {"right", {2, -1}},  {"top", {-1, 0}},
                                                           {"middle", {1, 1}}, {"bottom", {-1, 2}}, {"center", {1, 1}}};
    for (auto [name, place] : words)
        if (word == name) {
            if (place.x >= 0) value.x = place.x;
            if (place.y >= 0) value.y = place.y;
            return true;
        }
    return false;
}
bool ReadData(const Node& node, Alignment& value) {
    if (!node.Is(Node::Text)) return false;
    string_view text = node.text;
    auto space = text.find(' ');
    if (space == text.npos) return ReadWord(text, value);
    string_view first = text.substr(0, space), second = text.substr(space + 1);
    if (first == "middle" || first == "center") std::swap(first, second); // the word that says less counts first
    return ReadWord(second, value) && ReadWord(first, value);
}
static bool ReadNumbers(const Node& node, span<float> values) {
    if (node.items.size() != values.size()) return false;
    for (std::size_t i = 0; i < values.size(); ++i) {
        if (!node.items[i].Is(Node::Number)) return false;
        values[i] = float(node.items[i].number);
    }
    return true;
}
bool ReadData(const Node& node, Sides& value) {
    float given[4];
    if (node.Is(Node::Number))
        given[0] = given[1] = given[2] = given[3] = float(node.number);
    else if (ReadNumbers(node, span(given, 2))) {
        given[2] = given[0];
        given[3] = given[1];
    } else if (!ReadNumbers(node, given))
        return false;
    value = {given[0], given[1], given[2], given[3]};
    return true;
}
bool ReadData(const Node& node, Gaps& value) {
    float given[2];
    if (node.Is(Node::Number))
        given[0] = given[1] = float(node.number);
    else if (!ReadNumbers(node, given))
        return false;
    value = {given[0], given[1]};
    return true;
}
} // namespace Engine

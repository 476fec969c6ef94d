#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/types/Math.h"

namespace Engine {
// A piece of designer data as it stands in the file: keys keep their order, which is the order of components.
struct Node {
    enum Kind : char { None, Flag, Number, Text, List, Map } kind = None;
    double number = 0;
    std::string key, text;
    std::vector<Node> items;

    const Node* Find(std::string_view name) const;
    Node* Find(std::string_view name);
    Node& At(std::string_view name); // made when missing
    void Remove(std::string_view name);
    bool Is(Kind asked) const { return kind == asked; }
    float Float(float otherwise = 0) const { return kind == Number ? float(number) : otherwise; }
    std::string ToText() const; // short, for error lines
};
Node ParseJson(std::string_view text); // throws with the line that is wrong; depth is bounded
std::string WriteJson(const Node& node, int indent = 0);

// How a value is read: overloads, those of other types beside the type. False: the node doesn't fit.
bool ReadData(const Node& node, bool& value);
bool ReadData(const Node& node, int& value); // whole and within what fits, or refused
bool ReadData(const Node& node, std::int64_t& value);
bool ReadData(const Node& node, float& value);
bool ReadData(const Node& node, double& value);
bool ReadData(const Node& node, std::string& value);
bool ReadData(const Node& node, Vec2& value);
bool ReadData(const Node& node, Vec3& value); // two numbers are a place on the floor: x and z
bool ReadData(const Node& node, Vec4& value);
bool ReadData(const Node& node, Color& value); // a name of Styles.json, #RRGGBB or #RRGGBBAA
bool ReadData(const Node& node, Rect& value);
inline bool ReadData(const Node& node, Node& value) { // kept as it stands
    value = node;
    return true;
}
void NameColors(std::function<const Color*(std::string_view)> find); // where the names of colours come from
} // namespace Engine

#include "engine/types/Node.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace Engine {
const Node* Node::Find(std::string_view name) const {
    for (const Node& item : items)
        if (item.key == name) return &item;
    return nullptr;
}
Node* Node::Find(std::string_view name) {
    return const_cast<Node*>(std::as_const(*this).Find(name));
}
Node& Node::At(std::string_view name) {
    if (Node* known = Find(name)) return *known;
    kind = Map;
    items.emplace_back().key = name;
    return items.back();
}
void Node::Remove(std::string_view name) {
    std::erase_if(items, [name](const Node& item) { return item.key == name; });
}
std::string Node::ToText() const {
    return kind == Text ? "\"" + text + "\"" : WriteJson(*this).substr(0, 60);
}

template <class T> static bool Whole(const Node& node, T& value) {
    constexpr double low = double(std::numeric_limits<T>::min()); // the high end is no double, its neighbour is
    if (node.kind != Node::Number || node.number != std::trunc(node.number)) return false;
    if (node.number < low || node.number >= -low) return false;
    value = T(node.number);
    return true;
}
template <class T> static bool Real(const Node& node, T& value) {
    if (node.kind == Node::Number) value = T(node.number);
    return node.kind == Node::Number;
}
bool ReadData(const Node& node, bool& value) {
    if (node.kind == Node::Flag) value = node.number != 0;
    return node.kind == Node::Flag;
}
bool ReadData(const Node& node, int& value) {
    return Whole(node, value);
}
bool ReadData(const Node& node, std::int64_t& value) {
    return Whole(node, value);
}
bool ReadData(const Node& node, float& value) {
    return Real(node, value);
}
bool ReadData(const Node& node, double& value) {
    return Real(node, value);
}
bool ReadData(const Node& node, std::string& value) {
    if (node.kind == Node::Text) value = node.text;
    return node.kind == Node::Text;
}

static bool Numbers(const Node& node, float* to, std::size_t count) {
    if (node.kind != Node::List || node.items.size() != count) return false;
    for (const Node& item : node.items) {
        if (item.kind != Node::Number) return false;
        *to++ = float(item.number);
    }
    return true;
}
bool ReadData(const Node& node, Vec2& value) {
    return Numbers(node, &value.x, 2);
}
bool ReadData(const Node& node, Vec3& value) {
    Vec2 floor;
    if (!ReadData(node, floor)) return Numbers(node, &value.x, 3);
    value = {floor.x, 0, floor.y};
    return true;
}
bool ReadData(const Node& node, Vec4& value) {
    return Numbers(node, &value.x, 4);
}
bool ReadData(const Node& node, Rect& value) {
    return Numbers(node, &value.x, 4);
}

static std::function<const Color*(std::string_view)>& ColorNamed() { // may be set before main
    static std::function<const Color*(std::string_view)> find;
    return find;
}
void NameColors(std::function<const Color*(std::string_view)> find) {
    ColorNamed() = std::move(find);
}

bool ReadData(const Node& node, Color& value) {
    if (node.kind != Node::Text) return false;
    std::string_view text = node.text;
    if (!text.starts_with('#')) {
        const Color* known = ColorNamed() ? ColorNamed()(text) : nullptr;
        if (known) value = *known;
        return known;
    }
    std::uint32_t bits = 0;
    auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
    if (error != std::errc() || end != text.data() + text.size() || (text.size() != 7 && text.size() != 9))
        return false;
    if (text.size() == 7) bits = bits << 8 | 0xFF;
    auto share = [bits](int shift) { return float(bits >> shift & 0xFF) / 255; };
    value = {share(24), share(16), share(8), share(0)};
    return true;
}
} // namespace Engine

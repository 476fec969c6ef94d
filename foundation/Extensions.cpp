#include "foundation/Extensions.h"

#include "engine/types/Format.h"
#include "platform/Network.h"

namespace Tovan::Helper::Extensions {
template <class... Numbers> static bool IsAnyOf(const Engine::TypeRecord& type) {
    return ((&type == &Engine::RecordOf<Numbers>()) || ...);
}
bool IsNumericType(const Engine::TypeRecord& type) {
    return IsAnyOf<int, std::int64_t, float, double, std::int8_t, std::int16_t, std::uint8_t, std::uint16_t,
                   std::uint32_t, std::uint64_t>(type);
}

template <class V> static string Joined(V v) {
    string text = Engine::ToText(v[0]);
    for (int i = 1; i < V::length(); ++i) text += "|" + Engine::ToText(v[i]);
    return text;
}
template <class V> static V Split(string_view text) {
    V v(0);
    for (int i = 0; i < V::length(); ++i) {
        auto end = std::min(text.find('|'), text.size());
        v[i] = Engine::ParseNumber<float>(text.substr(0, end)).value_or(0);
        bool isLast = i + 1 == V::length();
        if (!isLast && end == text.size()) return V(0);
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return v;
}
string ToSerializeString(Vec2 v) {
    return Joined(v);
}
string ToSerializeString(Vec3 v) {
    return Joined(v);
}
string ToSerializeString(Vec4 v) {
    return Joined(v);
}
Vec2 ToVector2(string_view text) {
    return Split<Vec2>(text);
}
Vec3 ToVector3(string_view text) {
    return Split<Vec3>(text);
}
Vec4 ToVector4(string_view text) {
    return Split<Vec4>(text);
}

std::optional<string> GetResponseBody(const Platform::Reply& request) {
    if (request.body.empty()) return {};
    return Platform::AsText(request.body);
}

Vec3 AverageNormal(std::span<const Vec3> contactNormals) {
    Vec3 sum(0);
    for (Vec3 normal : contactNormals) sum += normal;
    return Engine::Normalized(sum);
}
} // namespace Tovan::Helper::Extensions

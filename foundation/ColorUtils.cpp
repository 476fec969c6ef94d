#include "foundation/ColorUtils.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/Time.h"

namespace Tovan::Helper {
using Engine::Random, Engine::Vec4;
static Vec4 Channels(Color c) {
    return {c.r, c.g, c.b, c.a};
}
static Color FromChannels(Vec4 v) {
    return {v.r, v.g, v.b, v.a};
}

Color Gradient::Evaluate(float time) const {
    if (keys.empty()) return {};
    auto next = std::find_if(keys.begin(), keys.end(), [time](auto& key) { return key.second >= time; });
    if (next == keys.begin()) return next->first;
    auto& [before, start] = *std::prev(next);
    if (next == keys.end()) return before;
    return FromChannels(glm::mix(Channels(before), Channels(next->first), (time - start) / (next->second - start)));
}

bool ColorUtils::Compare(Bytes c1, Bytes c2, bool withAlpha) {
    return std::equal(c1.begin(), c1.end() - !withAlpha, c2.begin());
}
Color ColorUtils::RandomColor(bool rndAlpha) {
    float r = Random::Value(), g = Random::Value(), b = Random::Value();
    return {r, g, b, rndAlpha ? Random::Value() : 1};
}
Color ColorUtils::Blend(Color src, Color dst, BlendFunc blendFunc) {
    Vec4 a = Channels(src), b = Channels(dst);
    float share = std::clamp(src.a, 0.f, 1.f);
    switch (blendFunc) {
    case BlendFunc::Add: return FromChannels(a + b);
    case BlendFunc::Multiply: return FromChannels(a * b);
    case BlendFunc::Halfway: return FromChannels(a + (b - a) * 0.5f);
    case BlendFunc::AlphaBlend: return FromChannels(a * src.a + b * (1 - src.a));
    case BlendFunc::AlphaAdd: return SetAlpha(FromChannels(b + (a - b) * share), std::clamp(src.a + dst.a, 0.f, 1.f));
    }
    return src;
}

Vec3 ColorUtils::GetHSVVector(Color c) {
    float value = std::max({c.r, c.g, c.b}), chroma = value - std::min({c.r, c.g, c.b});
    if (chroma <= 0) return {0, 0, value};
    float sixth = value == c.r   ? (c.g - c.b) / chroma
                  : value == c.g ? 2 + (c.b - c.r) / chroma
                                 : 4 + (c.r - c.g) / chroma;
    return {(sixth < 0 ? sixth + 6 : sixth) / 6, chroma / value, value};
}
float ColorUtils::GetHSVValue(Color c, HSVValueType type) {
    return int(type) >= 0 && int(type) < 3 ? GetHSVVector(c)[int(type)] : 0;
}
Color ColorUtils::FromHSVVector(Vec3 v) {
    auto channel = [v](float shift) { // each is at its height for a third of the circle
        float place = std::fmod(v.x * 6 + shift, 6.f);
        return v.z * (1 - v.y * std::clamp(std::min(place, 4 - place), 0.f, 1.f));
    };
    return {channel(5), channel(3), channel(1)};
}
template <class Change> static Color ChangedHSV(Color c, Vec3 delta, Change change) {
    Vec3 hsv = ColorUtils::GetHSVVector(c);
    for (int i = 0; i < 3; ++i)
        if (delta[i] != 0) hsv[i] = change(hsv[i] + delta[i]);
    return ColorUtils::SetAlpha(ColorUtils::FromHSVVector(hsv), c.a);
}
Color ColorUtils::ShiftHSV(Color c, float dh, float ds, float dv) {
    return ChangedHSV(c, {dh, ds, dv}, [](float part) { return part - std::floor(part); });
}
Color ColorUtils::OffsetHSV(Color c, float dh, float ds, float dv) {
    return ChangedHSV(c, {dh, ds, dv}, [](float part) { return std::clamp(part, 0.f, 1.f); });
}

std::string ColorUtils::RichTextTag(Color c) {
    std::string tag = "#";
    for (float channel : {c.r, c.g, c.b, c.a}) {
        int byte = int(std::nearbyint(std::fmin(std::fmax(channel, 0), 1) * 255));
        tag += {"0123456789ABCDEF"[byte / 16], "0123456789ABCDEF"[byte % 16]};
    }
    return tag;
}
std::string ColorUtils::ColoredText(std::string_view s, Color c) {
    return "<color=" + RichTextTag(c) + ">" + std::string(s) + "</color>";
}
Gradient ColorUtils::MakeGradient(std::span<const Color> colors) {
    Gradient gradient;
    for (Color color : colors)
        gradient.keys.emplace_back(color,
                                   float(gradient.keys.size()) / float(std::max<std::size_t>(colors.size(), 2) - 1));
    return gradient;
}
Gradient ColorUtils::MakeGradient(std::vector<std::pair<Color, float>> pairs) {
    std::ranges::stable_sort(pairs, {}, &std::pair<Color, float>::second);
    return {std::move(pairs)};
}
} // namespace Tovan::Helper

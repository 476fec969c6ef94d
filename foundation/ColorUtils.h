#pragma once
#include <array>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/types/Math.h"

namespace Tovan::Helper {
using Engine::Color, Engine::Vec3;

// Colours at times from 0 to 1; what lies between is blended.
struct Gradient {
    std::vector<std::pair<Color, float>> keys; // in order of time
    Color Evaluate(float time) const;          // white without keys
};

struct ColorUtils {
    static constexpr Color pink{1, 105 / 255.f, 180 / 255.f}, orange{1, 162 / 255.f, 0},
        gold{1, 208 / 255.f, 180 / 255.f}, lightPink{1, 182 / 255.f, 193 / 255.f},
        lightGreen{11 / 255.f, 1, 111 / 255.f}, lightBlue{127 / 255.f, 232 / 255.f, 1},
        lightRed{1, 89 / 255.f, 89 / 255.f}, niceBlue{51 / 255.f, 153 / 255.f, 1},
        assetPreviewBackground{82 / 255.f, 82 / 255.f, 82 / 255.f};
    enum class HSVValueType { Hue, Saturation, Value };
    enum class BlendFunc { Add, Multiply, Halfway, AlphaBlend, AlphaAdd };
    using Bytes = std::array<std::uint8_t, 4>; // red, green, blue, alpha

    static bool Compare(Bytes c1, Bytes c2, bool withAlpha);
    static Color SetAlpha(Color c, float a) { return {c.r, c.g, c.b, a}; }
    static Color Invert(Color src) { return {1 - src.r, 1 - src.g, 1 - src.b, src.a}; }
    static Color RandomColor(bool rndAlpha = false);
    static Color Blend(Color src, Color dst, BlendFunc blendFunc); // channels may leave 0 to 1

    // Hue, saturation and value, each 0 to 1.
    static Vec3 GetHSVVector(Color c);
    static float GetHSVValue(Color c, HSVValueType type);
    static Color FromHSVVector(Vec3 v);
    static Color ShiftHSV(Color c, float dh, float ds, float dv);  // round and round
    static Color OffsetHSV(Color c, float dh, float ds, float dv); // held in 0 to 1

    static std::string RichTextTag(Color c); // #FF69B4FF
    static std::string ColoredText(std::string_view s, Color c);
    static Gradient MakeGradient(std::span<const Color> colors); // evenly spread
    static Gradient MakeGradient(std::vector<std::pair<Color, float>> pairs);
};
} // namespace Tovan::Helper
namespace Tovan {
using Helper::ColorUtils;
}

#pragma once
#include <optional>

#include "engine/types/TypeRecord.h"

namespace Platform {
struct Reply;
}
namespace Tovan::Helper::Extensions {
using Engine::Vec2, Engine::Vec3, Engine::Vec4;
using std::string, std::string_view;

bool IsNumericType(const Engine::TypeRecord& type); // not flags and letters

// "1|0.5|-3": reads back exactly. Too few parts are the zero vector, a part that is no number is 0.
string ToSerializeString(Vec2 v), ToSerializeString(Vec3 v), ToSerializeString(Vec4 v);
Vec2 ToVector2(string_view text);
Vec3 ToVector3(string_view text);
Vec4 ToVector4(string_view text);

std::optional<string> GetResponseBody(const Platform::Reply& request); // none when nothing came

Vec3 AverageNormal(std::span<const Vec3> contactNormals); // zero when they cancel out
inline Vec3 Multiply(Vec3 a, Vec3 b) {
    return a * b;
}
} // namespace Tovan::Helper::Extensions
namespace Tovan {
namespace Extensions = Helper::Extensions;
}

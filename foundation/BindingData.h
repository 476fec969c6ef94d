#pragma once
#include "engine/assets/Assets.h"
#include "engine/types/EnumNames.h"

namespace Tovan {
using namespace Engine;
// A fixed value as designers write it: a kind and a text, or an asset.
class BindingData {
public:
    enum class Kind { Text, Asset, Float, Vector2, Vector3, Vector4, Color, Bool, Int, AssetRef };
    Kind kind = Kind::Text;
    string text;
    Ref<Object> asset;

    int IntValue() const; // 0 where the text is no number; the words true and false are no flags
    float FloatValue() const;
    bool BoolValue() const;
    Vec2 Vector2Value() const;
    Vec3 Vector3Value() const;
    Vec4 Vector4Value() const;
    Color ColorValue() const;
    Engine::Value Value() const;
    void SetValue(const Engine::Value& value);
    static void Describe(TypeBuilder<BindingData>& type);
};
constexpr auto& Names(BindingData::Kind) {
    return Engine::namesBetween<BindingData::Kind::Text, BindingData::Kind::AssetRef>;
}
} // namespace Tovan

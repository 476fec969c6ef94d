#pragma once
#include "engine/assets/Assets.h"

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
constexpr std::pair<string_view, BindingData::Kind> bindingKinds[] = {
    {"Text", BindingData::Kind::Text},       {"Asset", BindingData::Kind::Asset},
    {"Float", BindingData::Kind::Float},     {"Vector2", BindingData::Kind::Vector2},
    {"Vector3", BindingData::Kind::Vector3}, {"Vector4", BindingData::Kind::Vector4},
    {"Color", BindingData::Kind::Color},     {"Bool", BindingData::Kind::Bool},
    {"Int", BindingData::Kind::Int},         {"AssetRef", BindingData::Kind::AssetRef}};
constexpr auto& Names(BindingData::Kind) {
    return bindingKinds;
}
} // namespace Tovan

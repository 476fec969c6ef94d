#include "foundation/BindingData.h"

#include "engine/types/Format.h"
#include "foundation/Extensions.h"

namespace Tovan {
int BindingData::IntValue() const {
    return ParseNumber<int>(text).value_or(0);
}
float BindingData::FloatValue() const {
    return ParseNumber<float>(text).value_or(0);
}
bool BindingData::BoolValue() const {
    return text == "1";
}
Vec2 BindingData::Vector2Value() const {
    return Extensions::ToVector2(text);
}
Vec3 BindingData::Vector3Value() const {
    return Extensions::ToVector3(text);
}
Vec4 BindingData::Vector4Value() const {
    return Extensions::ToVector4(text);
}
Color BindingData::ColorValue() const {
    Vec4 v = Vector4Value();
    return {v.x, v.y, v.z, v.w};
}

Engine::Value BindingData::Value() const {
    switch (kind) {
    case Kind::Asset: return asset;
    case Kind::Float: return FloatValue();
    case Kind::Vector2: return Vector2Value();
    case Kind::Vector3: return Vector3Value();
    case Kind::Vector4: return Vector4Value();
    case Kind::Color: return ColorValue();
    case Kind::Bool: return BoolValue();
    case Kind::Int: return IntValue();
    default: return text;
    }
}
void BindingData::SetValue(const Engine::Value& value) {
    auto* written = value.If<string>();
    auto* reference = value.If<Ref<Object>>();
    switch (kind) {
    case Kind::Text: text = written ? *written : string(); break;
    case Kind::Asset: asset = reference ? *reference : Ref<Object>(); break;
    case Kind::Float:
    case Kind::Int: text = ToText(value); break;
    case Kind::Vector2: text = Extensions::ToSerializeString(value.As<Vec2>()); break;
    case Kind::Vector3: text = Extensions::ToSerializeString(value.As<Vec3>()); break;
    case Kind::Vector4: text = Extensions::ToSerializeString(value.As<Vec4>()); break;
    case Kind::Color: {
        auto color = value.As<Engine::Color>();
        text = Extensions::ToSerializeString(Vec4(color.r, color.g, color.b, color.a));
        break;
    }
    case Kind::Bool: text = value.As<bool>() ? "1" : "0"; break;
    default: break;
    }
}
void BindingData::Describe(TypeBuilder<BindingData>& type) {
    type.Field("kind", &BindingData::kind).Field("text", &BindingData::text).Field("asset", &BindingData::asset);
}
} // namespace Tovan

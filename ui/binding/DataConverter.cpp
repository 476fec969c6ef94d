#include "ui/binding/DataConverter.h"

#include <cmath>

#include "engine/types/Format.h"
#include "engine/types/Letters.h"

namespace Tovan {
std::int64_t NumberOf(const Value& enumeration) {
    const TypeRecord* type = enumeration.Type();
    return type && type->shape == TypeRecord::Enum ? type->toNumber(type->inside(enumeration)) : 0;
}

string DataConverter::ToText(span<const Value> data) const {
    if (format == "{0}") {
        if (auto* text = data[0].If<string>()) return *text;
    }
    try {
        return Format(format, data);
    } catch (const std::exception&) {
        return format; // the designer sees what doesn't fit
    }
}
template <class Number> Value DataConverter::ToNumber(const Value& data) const {
    if (data.If<Number>()) return data;
    if (auto number = ParseNumber<Number>(Engine::ToText(data))) return *number;
    return Number(std::is_integral_v<Number> ? std::trunc(defaultValue) : defaultValue);
}
bool DataConverter::ToBool(const Value& data) const {
    if (data.IsNone()) return false;
    if (auto* flag = data.If<bool>()) return *flag;
    if (auto number = NumberIn(data)) return *number != 0;
    if (auto* text = data.If<string>()) {
        auto number = ParseNumber<int>(*text);
        return number ? *number != 0 : std::trunc(defaultValue) != 0;
    }
    if (auto* reference = data.If<Ref<Object>>()) return reference->Get();
    if (data.Type() && data.Type()->shape == TypeRecord::Enum) return NumberOf(data) != 0;
    return true;
}
string DataConverter::ConvertAll(span<const Value> values) const {
    string text = ToText(values);
    return type == Type::LowerCaseString ? ToLower(text) : type == Type::UpperCaseString ? ToUpper(text) : text;
}
Value DataConverter::Convert(const Value& data, Type wanted) const {
    switch (wanted) {
    case Type::String:
    case Type::CapitalizedString: return ToText({&data, 1});
    case Type::LowerCaseString: return ToLower(ToText({&data, 1}));
    case Type::UpperCaseString: return ToUpper(ToText({&data, 1}));
    case Type::Int: return ToNumber<int>(data);
    case Type::Long: return ToNumber<std::int64_t>(data);
    case Type::Float: return ToNumber<float>(data);
    case Type::Double: return ToNumber<double>(data);
    case Type::Bool: return ToBool(data);
    case Type::NotBool: return !ToBool(data);
    default: return data;
    }
}
void DataConverter::Describe(TypeBuilder<DataConverter>& type) {
    type.Field("type", &DataConverter::type)
        .Field("format", &DataConverter::format)
        .Field("defaultValue", &DataConverter::defaultValue);
}
} // namespace Tovan

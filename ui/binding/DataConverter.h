#pragma once
#include "engine/types/EnumNames.h"
#include "engine/types/TypeRecord.h"
#include "ui/Names.h"

namespace Tovan {
// Shapes a bound value for the member that shows it. It never fails: what can't be read is the default value.
class DataConverter {
public:
    enum class Type {
        None,
        String,
        Int,
        Long,
        Float,
        Double,
        Bool,
        NotBool,
        LowerCaseString,
        UpperCaseString,
        CapitalizedString
    };
    Type type = Type::None;
    string format = "{0}";
    double defaultValue = 0;

    Value Convert(const Value& data) const { return Convert(data, type); }
    Value Convert(const Value& data, Type wanted) const;
    string ConvertAll(span<const Value> values) const; // into one text: {0}, {1} ...
    bool ToBool(const Value& data) const;
    static void Describe(TypeBuilder<DataConverter>& type);

private:
    string ToText(span<const Value> data) const;
    template <class Number> Value ToNumber(const Value& data) const;
};
constexpr auto& Names(DataConverter::Type) {
    return Engine::namesBetween<DataConverter::Type::None, DataConverter::Type::CapitalizedString>;
}

std::int64_t NumberOf(const Value& enumeration); // of an enum's value; 0 for anything else
} // namespace Tovan

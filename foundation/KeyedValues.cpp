#include "foundation/KeyedValues.h"

#include "foundation/Sequences.h"
#include "foundation/math/Numerics.h"

namespace Tovan::Common {
vector<string> CommonKeyedValues::Keys() const {
    vector<string> keys;
    for (auto& entry : doubleValues) keys.push_back(entry.key);
    for (auto& entry : stringValues) keys.push_back(entry.key);
    return keys;
}
Value CommonKeyedValues::Get(string_view key) const {
    auto fits = [key](auto& entry) { return entry.key == key; };
    if (auto* entry = TryGet(doubleValues, fits)) return entry->value;
    if (auto* entry = TryGet(stringValues, fits)) return entry->value;
    throw std::invalid_argument("Key " + string(key) + " not found");
}
void CommonKeyedValues::Describe(TypeBuilder<CommonKeyedValues>& type) {
    type.Base<Asset>()
        .Base<IKeyedValueProvider>()
        .Field("doubleValues", &CommonKeyedValues::doubleValues)
        .Field("stringValues", &CommonKeyedValues::stringValues);
}
REGISTER_TYPE(CommonKeyedValues);

Engine::Value KeyedValueSelector::Value() const {
    if (auto* source = Provider()) return source->Get(key);
    throw std::invalid_argument("nobody provides a value for the key " + key);
}
int KeyedValueSelector::IntValue() const {
    return Numerics::ToWhole<int>(DoubleValue());
}
void KeyedValueSelector::Describe(TypeBuilder<KeyedValueSelector>& type) {
    type.Field("provider", &KeyedValueSelector::provider).Field("key", &KeyedValueSelector::key);
}

const Engine::TypeRecord* TypeSelector::Type() const {
    const Engine::TypeRecord* found = Engine::TypeRecord::Find(name);
    return found && found->fullName == name ? found : nullptr;
}
void TypeSelector::Describe(TypeBuilder<TypeSelector>& type) {
    type.Field("name", &TypeSelector::name);
}
} // namespace Tovan::Common

#include "ui/widgets/EnumDropdown.h"

#include <algorithm>
#include <stdexcept>

#include "engine/types/Format.h"

namespace Tovan {
void AbstractDropdown::Describe(TypeBuilder<AbstractDropdown>& type) {
    type.Base<Component>().Field("dropdown", &AbstractDropdown::dropdown);
}
const vector<string>& EnumDropdown::Options() {
    if (!options.empty() || !enumType) return options;
    auto names = enumType->enumNames;
    std::ranges::stable_sort(names, {}, &std::pair<string_view, std::int64_t>::second);
    for (auto& [name, value] : names) options.emplace_back(name);
    return options;
}
void EnumDropdown::SetUp(const TypeRecord& newEnum) {
    if (enumType != &newEnum) options.clear();
    enumType = &newEnum;
    AbstractDropdown::SetUp();
}
void EnumPropertyDropdown::SetUp(Object& newTarget, const Member& property) {
    if (!property.type || property.type->shape != TypeRecord::Enum)
        throw std::invalid_argument(Format("{0} is not an enum field", property.name));
    field = &property;
    target = &newTarget;
    EnumDropdown::SetUp(*property.type);
}
void EnumPropertyDropdown::Describe(TypeBuilder<EnumPropertyDropdown>& type) {
    type.Base<EnumDropdown>().Method("OnValueChanged", &EnumPropertyDropdown::OnValueChanged);
}
REGISTER_TYPE(EnumDropdown);
REGISTER_TYPE(EnumPropertyDropdown);
} // namespace Tovan

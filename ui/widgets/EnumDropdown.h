#pragma once
#include "engine/ui/Widgets.h"
#include "ui/Names.h"

// Let the player pick a value of an enum. No screen uses them.
namespace Tovan {
class AbstractDropdown : public Component {
public:
    Ref<Dropdown> dropdown;
    virtual const vector<string>& Options() = 0;
    void SetUp() { dropdown->options = Options(); }
    static void Describe(TypeBuilder<AbstractDropdown>& type);
};
class EnumDropdown : public AbstractDropdown {
public:
    const vector<string>& Options() override; // the names, in the order of their values
    void SetUp(const TypeRecord& newEnum);
    static void Describe(TypeBuilder<EnumDropdown>& type) { type.Base<AbstractDropdown>(); }

private:
    const TypeRecord* enumType = nullptr;
    vector<string> options;
};
class EnumPropertyDropdown : public EnumDropdown {
public:
    void SetUp(Object& newTarget, const Member& property); // one that is no enum: an exception
    void OnValueChanged(int) {}                            // only shows
    static void Describe(TypeBuilder<EnumPropertyDropdown>& type);

private:
    const Member* field = nullptr;
    Ref<Object> target;
};
} // namespace Tovan

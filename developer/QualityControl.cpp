/*
 * Shows the static properties of the quality settings and lets them be changed while the game
 * runs. QualityControl is the card: it finds the properties by reflection, steps through the
 * levels and refreshes the rows below it. Each QualitySettingProperty is a row that looks up its
 * property by name in the card above it and picks a toggle, an input field or a dropdown to suit
 * the type. A change goes from the control through Write into the property, and Refresh then reads
 * it back.
 */
#include "developer/QualityControl.h"

#include "engine/drawing/Drawing.h"
#include "foundation/Logger.h"
#include "foundation/ReflectionUtils.h"

using namespace Engine;
using namespace Tovan;

static Value Current(const Member& setting) { // it belongs to no object
    return setting.Read(static_cast<const Object*>(nullptr));
}

// ---- the card ----
QualityControl::Members QualityControl::Properties() const {
    // Only static members, because they are read and written without an object.
    return ReflectionUtils::GetMembers(*settings, Member::Property, Helper::MemberScope::Static);
}
QualityControl::Members QualityControl::EnumProperties() const {
    Members properties = Properties();
    std::erase_if(properties, [](const Member* each) { return each->type->shape != TypeRecord::Enum; });
    return properties;
}
const Member* QualityControl::GetProperty(string_view name) const {
    for (const Member* property : Properties())
        if (property->name == name) return property;
    return nullptr;
}
void QualityControl::ShowCurrentQualityLevel() {
    currentLevel->text = Quality::levels[std::size_t(Quality::Level())];
    // A change of level can change many settings at once, so each row reads its own again.
    for (auto* row : object->GetAllBelow<QualitySettingProperty>(true)) row->Refresh();
}
void QualityControl::ChangeQualityLevel(int steps) {
    Quality::SetLevel(Quality::Level() + steps);
    // Reads the level back instead of trusting the sum, so the label names the level that is
    // really set.
    ShowCurrentQualityLevel();
}
void QualityControl::OnSliderChanged(float value) {
    object->Get<Graphic>()->color.a = value;
}
void QualityControl::OnEnable() {
    ShowCurrentQualityLevel();
    // Starts the slider at the card's present opacity, so that the first drag doesn't make it
    // jump.
    alphaSlider->Set(object->Get<Graphic>()->color.a);
    LogSettings();
}
// Writes the shadow strength of each light and then the settings as one block, a line for each
// with name, type and value.
void QualityControl::LogSettings() const {
    for (auto* light : FindAll<Light>())
        Logger::Log<QualityControl>("{0}: shadows {1}", light->object->name, light->shadowStrength);
    string lines = "Quality Settings Properties: \n";
    for (const Member* property : Properties())
        lines += Format("\t{0} ({1}) = {2}\n", string(property->name), property->type->shortName, Current(*property));
    Logger::Log<QualityControl>("{0}", lines);
}
void QualityControl::Describe(TypeBuilder<QualityControl>& type) {
    type.Base<Component>()
        .Field("currentLevel", &QualityControl::currentLevel)
        .Field("alphaSlider", &QualityControl::alphaSlider)
        .Method("ShowCurrentQualityLevel", &QualityControl::ShowCurrentQualityLevel)
        .Method("IncreaseQualityLevel", &QualityControl::IncreaseQualityLevel)
        .Method("DecreaseQualityLevel", &QualityControl::DecreaseQualityLevel)
        .Method("OnSliderChanged", &QualityControl::OnSliderChanged);
}
REGISTER_TYPE(QualityControl);

// ---- a row ----
const Member* QualitySettingProperty::Property() {
    auto* panel = object->GetAbove<QualityControl>();
    // The search runs once, so a wrong name is logged once and not at each refresh. isSought is
    // set only when there is a card, because || stops at the first true test; a row without one
    // yet tries again next time.
    if (!panel || std::exchange(isSought, true)) return property;
    property = panel->GetProperty(propertyName);
    if (!property) Logger::Error<QualitySettingProperty>(this, "No property named '{0}'", propertyName);
    return property;
}
vector<string> QualitySettingProperty::Choices() {
    vector<string> names;
    // An enum offers its names. Other types offer optionValues, and only if options is set; an
    // empty result means that any value may be typed.
    for (auto& [name, number] : property->type->enumNames) names.emplace_back(name);
    if (names.empty() && options)
        for (int value : optionValues) names.push_back(std::to_string(value));
    return names;
}
void QualitySettingProperty::Refresh() {
    // A row whose property isn't found hides itself whole.
    if (!Property()) return object->SetActive(false);
    vector<string> choices = Choices();
    bool isSwitch = property->type == &RecordOf<bool>();
    using Wanted = std::pair<Ref<Component>, const char*>; // and what is said where it is missing
    // A bool gets the toggle even if it has options. Otherwise the choices decide: an int with the
    // options 0, 2 and 4 gets the dropdown, and one without options gets the input field.
    auto [control, missing] = isSwitch          ? Wanted(toggle, "No toogle {0} ({1})")
                              : choices.empty() ? Wanted(inputfield, "No input field {0} ({1})")
                                                : Wanted(dropdown, "No dropdown {0} ({1})");
    Control = control;
    if (!Control) return Logger::Error<QualitySettingProperty>(this, missing, object->name, propertyName);
    // All three are hidden first, so that only the chosen one is left showing at the end.
    for (Component* each : std::initializer_list<Component*>{dropdown.Get(), inputfield.Get(), toggle.Get()})
        if (each) each->object->SetActive(false);
    Value value = Current(*property);
    if (isSwitch)
        toggle->on = value.As<bool>();
    else if (choices.empty())
        inputfield->text = Engine::ToText(value);
    else {
        // The place must be found before the next line moves the choices away. With 0, 2, 4 and a
        // current value of 2 it is 1.
        dropdown->selected = int(std::ranges::find(choices, Engine::ToText(value)) - choices.begin());
        dropdown->options = std::move(choices);
    }
    Control->object->SetActive(true);
}
// Turns what the control gave into the property's own type before setting it. A value that doesn't
// fit is logged and not written, and the refresh puts the control back to what is set. Refresh
// must have found the property before this is called.
void QualitySettingProperty::Write(const Node& value) {
    if (!property->CanWrite())
        return Logger::Error<QualitySettingProperty>(this, "No set accessor for property {0}", propertyName);
    Value fitting = property->type->read(value);
    if (fitting.IsNone())
        Logger::Error<QualitySettingProperty>(this, "{0} can't be {1}", propertyName, value.ToText());
    else {
        property->Write(nullptr, fitting);
        Logger::Log<QualitySettingProperty>(this, "{0} = {1}", propertyName, fitting);
    }
    Refresh(); // it may have been held within limits
}
void QualitySettingProperty::OnDropdownChanged(int index) {
    // The index counts in the list that Refresh put into the dropdown, so Choices has to give the
    // same order each time.
    string chosen = Choices().at(std::size_t(index));
    // An enum is written by its name. The other choices are texts made from optionValues in order,
    // so the same index leads back to the number.
    if (property->type->shape == TypeRecord::Enum)
        Write({.kind = Node::Text, .text = chosen});
    else
        Write({.kind = Node::Number, .number = double(optionValues.at(std::size_t(index)))});
}
void QualitySettingProperty::OnInputFieldEndEdit(const string& text) {
    auto number = ParseNumber<double>(text);
    // Text that reads as a number is sent as one, and anything else as text: 12 becomes a Number,
    // abc a Text. The typed text goes along in both cases.
    Write({.kind = number ? Node::Number : Node::Text, .number = number.value_or(0), .text = text});
}
void QualitySettingProperty::OnToggleChanged(bool value) {
    // A flag travels in the number field, as 1 or 0.
    Write({.kind = Node::Flag, .number = double(value)});
}
void QualitySettingProperty::Describe(TypeBuilder<QualitySettingProperty>& type) {
    type.Base<Component>()
        .Field("propertyName", &QualitySettingProperty::propertyName)
        .Field("dropdown", &QualitySettingProperty::dropdown)
        .Field("inputfield", &QualitySettingProperty::inputfield)
        .Field("toggle", &QualitySettingProperty::toggle)
        .Field("options", &QualitySettingProperty::options)
        .Field("optionValues", &QualitySettingProperty::optionValues)
        .Method("OnDropdownChanged", &QualitySettingProperty::OnDropdownChanged)
        .Method("OnInputFieldEndEdit", &QualitySettingProperty::OnInputFieldEndEdit)
        .Method("OnToggleChanged", &QualitySettingProperty::OnToggleChanged);
}
REGISTER_TYPE(QualitySettingProperty);

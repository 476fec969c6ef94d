/*
 * Turns taps, drags and typing into changed values and events. Where a widget holds a value, it is
 * stored before the change event fires, so listeners read the new one. Input fields share one
 * active field: Activate() takes over the keyboard and the typed text, Leave() gives both back,
 * and edits in between go through Change().
 */
#include "engine/ui/Widgets.h"

#include <algorithm>

#include "engine/input/Input.h"
#include "engine/types/Letters.h"
#include "engine/ui/TextLines.h"

namespace Engine {
void Button::OnPointerClick(const Pointer&) {
    if (interactable) onClick();
}
void Button::Describe(TypeBuilder<Button>& type) {
    type.Base<Component>().Field("interactable", &Button::interactable).Field("onClick", &Button::onClick);
}
REGISTER_TYPE(Button);

// ---- values ----
void Slider::Set(float newValue) {
    float held = newValue > low ? std::min(newValue, high) : low; // also for NaN
    // An unchanged value is shown again but fires no event, so listeners that set the slider in
    // turn do not go round for ever.
    if (held == value) return Show();
    value = held;
    Show();
    onChange(value);
}
void Slider::Show() {
    // Held again here because the limits and the value can also change without Set().
    value = value > low ? std::min(value, high) : low;
    if (fill) fill->fill = high > low ? (value - low) / (high - low) : 0;
}
void Slider::Follow(const Pointer& p) {
    if (onChange.calls.empty() && onChange.IsEmpty()) return;
    Rect area = PixelArea(static_cast<RectTransform&>(*transform));
    // The pointer's share of the width becomes a value: a quarter of the way from 0 to 8 gives 2.
    // Beyond the edges the ends hold.
    if (area.width > 0) Set(low + (high - low) * std::clamp((p.position.x - area.x) / area.width, 0.f, 1.f));
}
void Slider::Describe(TypeBuilder<Slider>& type) {
    type.Base<Component>()
        .Needs<RectTransform>()
        .Field("low", &Slider::low)
        .Field("high", &Slider::high)
        .Field("value", &Slider::value)
        .Field("fill", &Slider::fill)
        .Field("onChange", &Slider::onChange)
        .Method("Set", &Slider::Set);
}
REGISTER_TYPE(Slider);

void Toggle::OnPointerClick(const Pointer&) {
    on = !on;
    onChange(on);
}
void Toggle::Describe(TypeBuilder<Toggle>& type) {
    type.Base<Component>().Field("on", &Toggle::on).Main().Field("onChange", &Toggle::onChange);
}
REGISTER_TYPE(Toggle);

string Dropdown::Caption() const {
    // A selection outside the options is allowed and gives an empty caption.
    bool isThere = selected >= 0 && selected < int(options.size());
    return isThere ? options[std::size_t(selected)] : string();
}
void Dropdown::OnLateUpdate() {
    if (options.empty()) return;
    // Written in every late update, so a selection changed by code appears too, without an event.
    if (auto* caption = object->GetBelow<Text>()) caption->text = Caption();
}
void Dropdown::OnPointerClick(const Pointer&) {
    if (options.empty()) return;
    // After the last option comes the first: with three options, 2 becomes 0. The check above
    // keeps the division from having zero options.
    selected = (selected + 1) % int(options.size());
    onChange(selected);
}
void Dropdown::Describe(TypeBuilder<Dropdown>& type) {
    type.Base<Component>()
        .Field("options", &Dropdown::options)
        .Field("selected", &Dropdown::selected)
        .Field("onChange", &Dropdown::onChange);
}
REGISTER_TYPE(Dropdown);

// ---- writing ----
static Ref<InputField> activeField; // one at a time
bool InputField::IsActive() const {
    return activeField.Get() == this;
}
void InputField::Activate() {
    if (IsActive() || !IsRunning()) return;
    // The other field must leave first: its Leave() switches text input off and would undo what
    // follows here.
    if (activeField) activeField->Leave();
    activeField = this;
    Input::wantsText = true;
    Input::onText.Add(this, &InputField::Write);
    Show();
}
void InputField::Leave() {
    if (!IsActive()) return;
    // Cleared before onEnd fires, so a listener that calls Leave() again gets no second event.
    activeField = nullptr;
    Input::wantsText = false;
    Input::onText.Remove(this, &InputField::Write);
    Show();
    onEnd(text);
}
void InputField::Submit() {
    if (!IsActive()) return;
    // Fires while the field is still active; Leave() then brings onEnd. If the listener has
    // already ended the edit, that call does nothing.
    onSubmit(text);
    Leave();
}
void InputField::Write(const string& typed) {
    string longer = text;
    for (std::size_t at = 0, next = 0; at < typed.size(); at = next) {
        NextCode(typed, next);
        // The limit counts characters, not bytes, and drops what is beyond it: with 9 letters and
        // limit 10, typing "ab" adds "a". The whole input leads to one change event at most.
        if (limit <= 0 || LetterCount(longer) < limit) longer += typed.substr(at, next - at);
    }
    Change(std::move(longer));
}
void InputField::Erase() {
    Change(string(FirstLetters(text, LetterCount(text) - 1)));
}
void InputField::Change(string newText) {
    if (newText == text) return;
    text = std::move(newText);
    Show();
    onChange(text);
}
void InputField::OnUpdate() {
    // Repeated in each update, so text set from code appears as well.
    Show();
    if (!IsActive()) return;
    constexpr float patience = 0.4f, pace = 0.05f; // a held key goes on erasing
    erasing = Input::Key(keyErase) ? erasing + Time::UnscaledDelta() : 0;
    bool isRepeated = erasing > patience;
    // Taking off the pace leaves the time just around the patience, so while the key is held about
    // 20 letters a second go after the first 0.4 seconds. The first press erases through KeyDown,
    // and letting go resets the time.
    if (isRepeated) erasing -= pace;
    if (Input::KeyDown(keyErase) || isRepeated) Erase();
    if (Input::KeyDown(keyEnter)) Submit();
}
void InputField::Show() {
    auto* shown = object->Get<Text>();
    if (!shown) return;
    bool isHint = text.empty() && !IsActive();
    // Typed angle brackets are to appear as they are, not to be read as tags.
    shown->hasTags = false;
    // The cursor is added to the shown text alone, so events and limit do not see it. The hint
    // appears, half transparent, while the field is empty and inactive.
    shown->text = isHint ? hint : IsActive() ? text + "|" : text;
    shown->color.a = isHint ? 0.5f : 1;
}
void InputField::Describe(TypeBuilder<InputField>& type) {
    type.Base<Component>()
        .Field("text", &InputField::text)
        .Field("hint", &InputField::hint)
        .Field("limit", &InputField::limit)
        .Field("onSubmit", &InputField::onSubmit)
        .Field("onEnd", &InputField::onEnd)
        .Field("onChange", &InputField::onChange)
        .Method("Activate", &InputField::Activate);
}
REGISTER_TYPE(InputField);
} // namespace Engine

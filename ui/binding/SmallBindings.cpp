#include "ui/binding/SmallBindings.h"

#include "engine/types/Format.h"
#include "foundation/Logger.h"
#include "ui/binding/DataConverter.h"

namespace Tovan {
string Formatter::Text() const {
    return Engine::Format(_template, _param1, _param2);
}
void Formatter::SetTemplate(const string& text) {
    _template = text;
    Format();
}
void Formatter::SetParam1(const string& text) {
    _param1 = text;
    Format();
}
void Formatter::SetParam2(const string& text) {
    _param2 = text;
    Format();
}
void Formatter::Format() {
    if (!std::exchange(_initialized, true)) target.Setup(this);
    if (target.IsValid())
        target.SetValue(Text());
    else
        Logger::Error<Formatter>(this, "Target is not valid (gameObject={0})", object->name);
}
void Formatter::Describe(TypeBuilder<Formatter>& type) {
    type.Base<Component>()
        .Field("target", &Formatter::target)
        .Field("template", &Formatter::_template)
        .Field("param1", &Formatter::_param1)
        .Field("param2", &Formatter::_param2)
        .Property("Template", &Formatter::Template, &Formatter::SetTemplate)
        .Property("Param1", &Formatter::Param1, &Formatter::SetParam1)
        .Property("Param2", &Formatter::Param2, &Formatter::SetParam2)
        .Method("TriggerChanged", &Formatter::Format)
        .Method("_Format", &Formatter::_Format);
}
REGISTER_TYPE(Formatter);

void TextConcat::Clear(Value text) {
    auto& shown = *object->Get<Engine::Text>();
    shown.text = Engine::ToText(text);
}
void TextConcat::Append(Value text) {
    auto& shown = *object->Get<Engine::Text>();
    shown.text += (shown.text.empty() ? "" : separator) + Engine::ToText(text);
}
void TextConcat::Describe(TypeBuilder<TextConcat>& type) {
    type.Base<Component>()
        .Needs<Engine::Text>()
        .Field("separator", &TextConcat::separator)
        .Method("Clear", &TextConcat::Clear)
        .Method("Append", &TextConcat::Append);
}
REGISTER_TYPE(TextConcat);

void SimpleBranch::SetText(const string& newText) {
    text = newText;
    Bind();
}
void SimpleBranch::SetDefaultText(const string& newText) {
    _defaultText = newText;
    Bind();
}
void SimpleBranch::Bind() {
    if (!std::exchange(initialized, true)) {
        condition.Setup(this);
        target.Setup(this);
    }
    target.SetValue(DataConverter().ToBool(condition.GetValue()) ? text : DefaultText());
}
void SimpleBranch::Describe(TypeBuilder<SimpleBranch>& type) {
    type.Base<Component>()
        .Field("condition", &SimpleBranch::condition)
        .Field("target", &SimpleBranch::target)
        .Field("text", &SimpleBranch::text)
        .Field("defaultText", &SimpleBranch::defaultText)
        .Property("Text", &SimpleBranch::Text, &SimpleBranch::SetText)
        .Property("DefaultText", &SimpleBranch::DefaultText, &SimpleBranch::SetDefaultText)
        .Method("_Bind", &SimpleBranch::_Bind);
}
REGISTER_TYPE(SimpleBranch);

void DataExchanger::Exchange() {
    src.Setup(this);
    dst.Setup(this);
    if (src.IsValid() && dst.IsValid()) dst.SetValue(src.GetValue());
}
void DataExchanger::Describe(TypeBuilder<DataExchanger>& type) {
    type.Base<Component>()
        .Field("src", &DataExchanger::src)
        .Field("dst", &DataExchanger::dst)
        .Method("Exchange", &DataExchanger::Exchange);
}
REGISTER_TYPE(DataExchanger);
} // namespace Tovan

namespace Tovan::UI {
void IntConditionalToggler::Describe(TypeBuilder<IntConditionalToggler>& type) {
    type.Base<Component>()
        .Field("key", &IntConditionalToggler::key)
        .Field("toggle", &IntConditionalToggler::toggle)
        .Method("Toggle", &IntConditionalToggler::Toggle);
}
REGISTER_TYPE(IntConditionalToggler);
void ConditionalTrigger::Describe(TypeBuilder<ConditionalTrigger>& type) {
    type.Base<Component>()
        .Field("key", &ConditionalTrigger::key)
        .Field("onTriggered", &ConditionalTrigger::onTriggered)
        .Method("Trigger", &ConditionalTrigger::Trigger);
}
REGISTER_TYPE(ConditionalTrigger);
} // namespace Tovan::UI

#include "ui/binding/StateSwitcher.h"

#include "foundation/Logger.h"

namespace Tovan {
static void AddFixedValue(StateSwitcher::State& state, const string& target, const Node& value) {
    StateSwitcher::Binder binder;
    Node written{.kind = Node::Text, .number = 0, .key = {}, .text = target, .items = {}};
    ReadData(written, binder.target);
    binder.data.kind = BindingData::Kind::AssetRef; // until the target's type is known
    binder.data.text = value.Is(Node::Text)   ? value.text
                       : value.Is(Node::Flag) ? std::to_string(int(value.number))
                                              : value.ToText();
    state.bindings.push_back(std::move(binder));
}
bool ReadData(const Node& node, StateSwitcher::State& state) {
    for (const Node& part : node.items) {
        if (part.Is(Node::Text)) {
            bool isPicture = Assets::Exists(part.text);
            AddFixedValue(state, part.key + (isPicture ? ".Image.sprite" : ".Text.text"), part);
            continue;
        }
        for (const Node& component : part.items)
            if (component.Is(Node::Map))
                for (const Node& field : component.items)
                    AddFixedValue(state, part.key + "." + component.key + "." + field.key, field);
            else
                AddFixedValue(state, part.key + "." + component.key, component);
    }
    return node.Is(Node::Map);
}

// Gives a text from the data the kind that its target takes.
static void FitToTarget(BindingData& data, const TypeRecord& type) {
    if (type.shape == TypeRecord::Reference) {
        data.kind = BindingData::Kind::Asset;
        data.asset = Assets::Load(data.text, *type.element);
    } else if (&type == &RecordOf<Color>()) {
        Color color;
        ReadData(Node{.kind = Node::Text, .number = 0, .key = {}, .text = data.text, .items = {}}, color);
        data.kind = BindingData::Kind::Color;
        data.SetValue(color);
    } else if (&type == &RecordOf<bool>())
        data.kind = BindingData::Kind::Bool;
    else if (&type == &RecordOf<float>())
        data.kind = BindingData::Kind::Float;
    else if (&type == &RecordOf<int>())
        data.kind = BindingData::Kind::Int;
    else
        data.kind = BindingData::Kind::Text;
}
void StateSwitcher::Binder::Init(const Component& context) {
    target.Setup(&context);
    if (data.kind == BindingData::Kind::AssetRef && target.ValueType()) FitToTarget(data, *target.ValueType());
}
void StateSwitcher::Binder::Bind() {
    target.SetValue(converter.Convert(data.Value()));
}
void StateSwitcher::State::Apply(const Component& context) {
    if (!std::exchange(initialized, true))
        for (Binder& binding : bindings) binding.Init(context);
    for (Binder& binding : bindings) binding.Bind();
}

void StateSwitcher::Switch(Value state) {
    if (auto* flag = state.If<bool>())
        Apply(*flag);
    else if (auto number = NumberIn(state))
        Apply(int(*number));
    else
        Apply(int(NumberOf(state)));
}
void StateSwitcher::Apply(int index) {
    if (index >= 0 && index < StateCount())
        states[std::size_t(index)].Apply(*this);
    else
        Logger::Error<StateSwitcher>(this, "No state {0}", index);
}

void StateSwitcher::Binder::Describe(TypeBuilder<Binder>& type) {
    type.Field("data", &Binder::data).Field("converter", &Binder::converter).Field("target", &Binder::target);
}
void StateSwitcher::State::Describe(TypeBuilder<State>& type) {
    type.Field("bindings", &State::bindings);
}
void StateSwitcher::Describe(TypeBuilder<StateSwitcher>& type) {
    type.Base<Kz::KzMono>()
        .Field("states", &StateSwitcher::states)
        .Method("Switch", &StateSwitcher::Switch)
        .Method("Apply", &StateSwitcher::Apply);
}
REGISTER_TYPE(StateSwitcher);
} // namespace Tovan

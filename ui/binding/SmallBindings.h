#pragma once
#include <optional>

#include "engine/objects/Event.h"
#include "engine/ui/Graphics.h"
#include "ui/binding/Members.h"

// Small components behind binders and buttons that shape what a screen shows.
namespace Tovan {
// Fills a template with two parameters.
class Formatter : public Component {
public:
    string Text() const;
    const string& Template() const { return _template; }
    const string& Param1() const { return _param1; }
    const string& Param2() const { return _param2; }
    void SetTemplate(const string& text);
    void SetParam1(const string& text);
    void SetParam2(const string& text);
    void Format();
    void _Format(Value) { Format(); }
    static void Describe(TypeBuilder<Formatter>& type);

private:
    MemberSelector target;
    string _template = "{0}", _param1, _param2;
    bool _initialized = false;
};

// Collects lines in the text on its object.
class TextConcat : public Component {
public:
    string separator = "\n";
    void Clear(Value text);
    void Append(Value text);
    static void Describe(TypeBuilder<TextConcat>& type);
};

// Shows one of two texts.
class SimpleBranch : public Component {
public:
    const string& Text() const { return text; }
    void SetText(const string& newText);
    const string& DefaultText() const { return _defaultText ? *_defaultText : defaultText; }
    void SetDefaultText(const string& newText);
    void Bind();
    void _Bind(Value) { Bind(); }
    static void Describe(TypeBuilder<SimpleBranch>& type);

private:
    MemberSelector condition, target;
    string text, defaultText;
    std::optional<string> _defaultText;
    bool initialized = false;
};

// Copies one member into another.
class DataExchanger : public Component {
public:
    MemberSelector src, dst;
    void Exchange();
    static void Describe(TypeBuilder<DataExchanger>& type);
};
} // namespace Tovan

namespace Tovan::UI {
class IntConditionalToggler : public Component {
public:
    int key = 0;
    SceneEvent<bool> toggle;
    void Toggle(int value) { toggle(value == key); }
    static void Describe(TypeBuilder<IntConditionalToggler>& type);
};
class ConditionalTrigger : public Component {
public:
    string key;
    SceneEvent<> onTriggered;
    void Trigger(const string& value) {
        if (value == key) onTriggered();
    }
    static void Describe(TypeBuilder<ConditionalTrigger>& type);
};
} // namespace Tovan::UI

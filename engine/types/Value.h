#pragma once
#include <any>
#include <stdexcept>

#include "engine/types/Object.h"

namespace Engine {
template <class T> struct RefTo : std::false_type {};
template <class T> struct RefTo<Ref<T>> : std::true_type { using Target = T; };
template <class T> constexpr std::string_view CppName();
template <class T> TypeRecord& RecordOf();

// Any value that data binding and look-ups by name pass around. It keeps its exact type; references to engine
// objects of every class are kept alike.
class Value {
public:
    Value() = default;
    template <class T>
    requires(!std::is_same_v<std::decay_t<T>, Value>) Value(T value) {
        if constexpr (std::is_null_pointer_v<T>)
            data = Ref<Object>();
        else if constexpr (RefTo<T>::value)
            data = Ref<Object>(value.Whole());
        else if constexpr (std::is_convertible_v<T, string_view> && !std::is_same_v<T, string>)
            data = string(string_view(value));
        else if constexpr (std::is_pointer_v<T>)
            data = Ref<Object>(AsObject(value));
        else {
            data = std::move(value);
            if constexpr (std::is_enum_v<T> || std::is_class_v<T>)
                RecordOf<T>(); // so that its names are found, though no class has such a field
        }
    }
    bool IsNone() const { return !data.has_value(); }
    const TypeRecord* Type() const;  // none for no value
    template <class T> T As() const; // another type: an exception
    template <class T> const T* If() const { return std::any_cast<T>(&data); }
    std::any data;

private:
    template <class T> static Object* AsObject(T* pointer) {
        using Plain = std::remove_const_t<T>;
        if constexpr (std::is_base_of_v<Object, Plain>)
            return const_cast<Plain*>(pointer);
        else
            return dynamic_cast<Object*>(const_cast<Plain*>(pointer));
    }
};

template <class T> T Value::As() const {
    using Plain = std::remove_cvref_t<T>;
    if constexpr (std::is_same_v<Plain, Value>)
        return *this;
    else if constexpr (RefTo<Plain>::value || std::is_pointer_v<Plain>) {
        if (IsNone()) return nullptr;
        if (auto* reference = If<Ref<Object>>()) {
            if constexpr (RefTo<Plain>::value)
                return Plain(dynamic_cast<typename RefTo<Plain>::Target*>(reference->Get()));
            else
                return dynamic_cast<Plain>(reference->Get());
        }
    } else if (auto* exact = If<Plain>())
        return *exact;
    throw std::invalid_argument("a value of another type than " + string(CppName<Plain>()));
}

template <class T> constexpr std::string_view CppName() {
    string_view text = __PRETTY_FUNCTION__; // "... [with T = Game::Gate; std::string_view = ...]"
    text.remove_prefix(text.find("T = ") + 4);
    int depth = 0;
    std::size_t end = 0;
    for (; end < text.size(); ++end) {
        char c = text[end];
        if (c == '<')
            ++depth;
        else if (c == '>')
            --depth;
        else if ((c == ';' || c == ']') && !depth)
            break;
    }
    return text.substr(0, end);
}
} // namespace Engine

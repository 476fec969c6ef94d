#pragma once
#include <optional>

#include "engine/objects/Event.h"

namespace Tovan::Common {
// A typed cell in front of a store: it asks once and remembers, and writes through at once.
template <class TData> class AbstractLazyValue {
public:
    AbstractLazyValue(std::function<TData()> getter, std::function<void(TData)> setter)
        : getter(std::move(getter)), setter(std::move(setter)) {}
    AbstractLazyValue(const AbstractLazyValue&) = delete;

    Engine::Event<TData> Changed; // at every write, also of the same value
    TData Value() const {
        if (!value) value = getter();
        return *value;
    }
    operator TData() const { return Value(); }
    void SetValue(TData newValue) {
        value = newValue;
        setter(newValue);
        Changed(newValue);
    }
    void Reset() { value.reset(); } // the next read asks the store again

private:
    const std::function<TData()> getter;
    const std::function<void(TData)> setter;
    mutable std::optional<TData> value;
};

// Bound to one key of a store, with a default for a missing one.
template <class TData> class PlayerPrefsValue : public AbstractLazyValue<TData> {
public:
    using Getter = std::function<TData(std::string_view key, TData defaultValue)>;
    using Setter = std::function<void(std::string_view key, TData value)>;
    PlayerPrefsValue(std::string key, Getter getter, Setter setter, TData defaultValue)
        : AbstractLazyValue<TData>([key, getter, defaultValue] { return getter(key, defaultValue); },
                                   [key, setter](TData value) { setter(key, value); }) {}
};
} // namespace Tovan::Common

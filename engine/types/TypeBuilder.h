#pragma once
// How a class explains itself to its record: public static void Describe(TypeBuilder<T>& type), and REGISTER_TYPE(T)
// in its .cpp. Included by TypeRecord.h.
#include "engine/types/TypeRecord.h"

namespace Engine {
template <class T> class TypeBuilder;
template <class T> struct ListOf : std::false_type {};
template <class E> struct ListOf<vector<E>> : std::true_type { using Element = E; };
template <class T> struct SharedTo : std::false_type {};
template <class E> struct SharedTo<std::shared_ptr<E>> : std::true_type { using Target = E; };
template <class T>
concept Described = requires(TypeBuilder<T>& builder) {
    T::Describe(builder);
};
template <class T>
concept HasNames = requires {
    Names(T{});
}; // enums: a constexpr list of (name, value), found beside the enum
template <class T>
concept ReadsItself = requires(const Node& node, T& value) {
    { ReadData(node, value) } -> std::same_as<bool>;
};
template <class T>
concept FromNumber = std::is_class_v<T> && std::is_convertible_v<double, T> && !std::is_same_v<T, Value>;
template <class T>
concept ToNumber =
    !std::is_same_v<T, bool> && !std::is_enum_v<T> && !std::is_pointer_v<T> && std::is_convertible_v<T, double>;
template <class T> struct NumberBehind { using Type = double; };
template <class T>
requires requires {
    typename T::Number;
}
struct NumberBehind<T> { // masked numbers say what they mask
    using Type = typename T::Number;
};
template <class T>
concept LoadsItself = requires(string_view path) {
    { T::Read(path) } -> std::convertible_to<std::unique_ptr<Object>>;
};
template <class T>
concept CompletesData = requires(Node& fields) {
    T::Complete(fields);
};

template <class T>
concept IFormattable = requires(const T& value, string_view pattern) {
    { value.ToString(pattern) } -> std::same_as<string>;
}; // values that write themselves into texts: masked numbers in units, for example

// Templates have a record of their own, which accepts everything that was made from them.
template <template <class...> class D> struct Template {};
template <class T> struct Instance {
    static void Note(TypeRecord&) {}
};
template <template <class...> class D, class... A> struct Instance<D<A...>> {
    static void Note(TypeRecord& record) {
        record.definition = &RecordOf<Template<D>>();
        (record.arguments.push_back(&RecordOf<A>()), ...);
    }
};
template <class T> constexpr bool isTemplateRecord = false;
template <template <class...> class D> constexpr bool isTemplateRecord<Template<D>> = true;

// A member that was not overridden has the type of the base's: known while compiling, so idle classes cost no frame
// time.
template <class T>
concept Updates = !std::is_same_v<decltype(&T::OnUpdate), void (Component::*)()> ||
                  !std::is_same_v<decltype(&T::OnLateUpdate), void (Component::*)()>;

template <class T> void ExplainClass(TypeRecord& record) {
    record.shape = TypeRecord::Class;
    record.isAbstract = std::is_abstract_v<T>;
    if constexpr (std::is_base_of_v<Object, T>) {
        constexpr std::ptrdiff_t somewhere = 0x10000; // only the distance between the two counts
        record.fromObject =
            somewhere - reinterpret_cast<std::ptrdiff_t>(static_cast<Object*>(reinterpret_cast<T*>(somewhere)));
        if constexpr (std::is_default_constructible_v<T> && !std::is_abstract_v<T>)
            record.make = []() -> Object* { return new T; };
        if constexpr (LoadsItself<T>)
            record.load = [](string_view path) -> std::unique_ptr<Object> { return T::Read(path); };
        if constexpr (CompletesData<T>) record.complete = &T::Complete;
        if constexpr (requires { &T::OnUpdate; }) record.updates = Updates<T>;
    }
}
template <class T> void ExplainList(TypeRecord& record) {
    record.shape = TypeRecord::List;
    record.element = &RecordOf<typename ListOf<T>::Element>();
    record.resize = [](void* list, std::size_t count) { static_cast<T*>(list)->resize(count); };
    if constexpr (!std::is_same_v<T, vector<bool>>) {
        record.at = [](void* list, std::size_t index) -> void* { return &(*static_cast<T*>(list))[index]; };
    }
    record.count = [](const void* list) { return static_cast<const T*>(list)->size(); };
}
template <class T> void ExplainReference(TypeRecord& record) {
    using Target = typename RefTo<T>::Target;
    record.shape = TypeRecord::Reference;
    record.element = &RecordOf<Target>();
    record.refer = [](void* reference, Object* target) {
        auto* fitting = dynamic_cast<Target*>(target);
        if (reference) *static_cast<T*>(reference) = T(fitting);
        return fitting || !target;
    };
    record.referred = [](const void* reference) { return static_cast<const T*>(reference)->Whole(); };
}
template <class T> void ExplainShared(TypeRecord& record) {
    using Target = typename SharedTo<T>::Target;
    record.shape = TypeRecord::Shared;
    record.element = &RecordOf<std::remove_const_t<Target>>();
    record.inside = [](const Value& value) -> const void* {
        auto* shared = value.If<T>();
        return shared ? shared->get() : nullptr;
    };
    if constexpr (!std::is_const_v<Target> && !std::is_abstract_v<Target>)
        record.share = [](const std::shared_ptr<void>& whole) {
            return Value(std::static_pointer_cast<Target>(whole));
        };
    if constexpr (!std::is_const_v<Target> && std::is_polymorphic_v<Target>)
        record.reveal = [](const Value& value) {
            const T& shared = *value.If<T>();
            if (!shared) return TypeRecord::Whole(typeid(Target), nullptr);
            Target& target = *shared;
            return TypeRecord::Whole(typeid(target), std::shared_ptr<void>(shared, dynamic_cast<void*>(&target)));
        };
}
template <class T> void ExplainEnum(TypeRecord& record) {
    record.shape = TypeRecord::Enum;
    record.number = [](void* place, std::int64_t value) { *static_cast<T*>(place) = T(value); };
    record.toNumber = [](const void* place) { return std::int64_t(*static_cast<const T*>(place)); };
    if constexpr (HasNames<T>)
        for (auto [name, value] : Names(T{})) record.enumNames.emplace_back(name, std::int64_t(value));
}
template <class T> void Explain(TypeRecord& record) {
    if constexpr (isTemplateRecord<T>)
        return;
    else {
        if constexpr (!std::is_base_of_v<Object, T> && std::is_copy_constructible_v<T>)
            record.inside = [](const Value& value) -> const void* { return value.If<T>(); };
        if constexpr (ListOf<T>::value)
            ExplainList<T>(record);
        else if constexpr (RefTo<T>::value)
            ExplainReference<T>(record);
        else if constexpr (SharedTo<T>::value)
            ExplainShared<T>(record);
        else if constexpr (std::is_enum_v<T>)
            ExplainEnum<T>(record);
        else if constexpr (std::is_base_of_v<SceneCalls, T>)
            record.shape = TypeRecord::Calls;
        else if constexpr (std::is_base_of_v<Object, T> || std::is_abstract_v<T>)
            ExplainClass<T>(record);
        else if constexpr (Described<T>)
            record.shape = TypeRecord::Record;
        if constexpr (std::is_base_of_v<SceneCalls, T>) {
            // Only what the data says is copied: listeners that were added at run time stay with the original.
            record.copy = [](void* to, const void* from) {
                static_cast<SceneCalls&>(*static_cast<T*>(to)) = *static_cast<const T*>(from);
            };
        } else if constexpr (!std::is_base_of_v<Object, T> && std::is_copy_constructible_v<T> &&
                             std::is_copy_assignable_v<T>) {
            record.copy = [](void* to, const void* from) { *static_cast<T*>(to) = *static_cast<const T*>(from); };
            record.get = [](const void* place) { return Value(*static_cast<const T*>(place)); };
            record.set = [](void* place, const Value& value) { *static_cast<T*>(place) = value.As<T>(); };
        }
        if constexpr (IFormattable<T> && std::is_copy_constructible_v<T>)
            record.toText = [](const Value& value, string_view pattern) { return value.If<T>()->ToString(pattern); };
        if constexpr (ReadsItself<T>)
            record.parse = [](const Node& node, void* place) { return ReadData(node, *static_cast<T*>(place)); };
        else if constexpr (std::is_enum_v<T>)
            record.parse = [](const Node& node, void* place) { return RecordOf<T>().ReadEnum(node, place); };
        else if constexpr (FromNumber<T>)
            record.parse = [](const Node& node, void* place) {
                typename NumberBehind<T>::Type number{};
                bool fits = ReadData(node, number);
                if (fits) *static_cast<T*>(place) = T(number);
                return fits;
            };
        if constexpr (ReadsItself<T> || std::is_enum_v<T> || FromNumber<T>)
            if constexpr (std::is_default_constructible_v<T> && std::is_copy_constructible_v<T>)
                record.read = [](const Node& node) {
                    T value{};
                    return RecordOf<T>().parse(node, &value) ? Value(value) : Value();
                };
        if constexpr (ToNumber<T>) record.toReal = [](const Value& value) { return double(*value.If<T>()); };
        if constexpr (!ListOf<T>::value && !RefTo<T>::value && !SharedTo<T>::value) Instance<T>::Note(record);
        if constexpr (Described<T>) {
            TypeBuilder<T> builder(record);
            T::Describe(builder);
        }
    }
}

// One function for each signature, whatever the class: members of any engine class are called as members of Object.
template <class R> struct Finish {
    template <class Call> static Value Do(Object*, Call&& call) { return Value(call()); }
};
template <> struct Finish<void> {
    template <class Call> static Value Do(Object*, Call&& call) {
        call();
        return {};
    }
};
template <> struct Finish<Routine>; // started on its component: Component.h
template <class R> using ResultRecord = std::conditional_t<std::is_same_v<R, Routine>, void, std::decay_t<R>>;

template <class M> struct Signature;
template <class R, class... A> struct Signature<R (Object::*)(A...)> {
    using Pointer = R (Object::*)(A...);
    static void Explain(Member& member) {
        member.type = &RecordOf<ResultRecord<R>>();
        (member.parameters.push_back(&RecordOf<std::decay_t<A>>()), ...);
        member.call = &Call;
        member.write = &Write;
    }
    static Value Call(Member::Method method, Object* target, span<const Value> values) {
        if (values.size() != sizeof...(A)) throw std::invalid_argument("wrong number of arguments");
        return [&]<std::size_t... I>(std::index_sequence<I...>) {
            return Finish<R>::Do(target, [&]() -> R {
                return (target->*std::bit_cast<Pointer>(method))(values[I].template As<std::decay_t<A>>()...);
            });
        }
        (std::index_sequence_for<A...>());
    }
    static void Write(Member::Method method, Object* target, const Value& value) { Call(method, target, {&value, 1}); }
};
template <class R, class... A> struct Signature<R (*)(A...)> { // static members
    using Pointer = R (*)(A...);
    static Member::Method Pack(Pointer function) {
        std::array<char, sizeof(Member::Method)> bytes{};
        std::memcpy(bytes.data(), &function, sizeof function);
        return std::bit_cast<Member::Method>(bytes);
    }
    static void Explain(Member& member) {
        member.isStatic = true;
        member.type = &RecordOf<std::decay_t<R>>();
        (member.parameters.push_back(&RecordOf<std::decay_t<A>>()), ...);
        member.call = &Call;
        member.write = &Write;
    }
    static Value Call(Member::Method method, Object* target, span<const Value> values) {
        if (values.size() != sizeof...(A)) throw std::invalid_argument("wrong number of arguments");
        Pointer function;
        std::memcpy(&function, &method, sizeof function);
        return [&]<std::size_t... I>(std::index_sequence<I...>) {
            return Finish<R>::Do(target, [&]() -> R { return function(values[I].template As<std::decay_t<A>>()...); });
        }
        (std::index_sequence_for<A...>());
    }
    static void Write(Member::Method method, Object* target, const Value& value) { Call(method, target, {&value, 1}); }
};

template <class T> class TypeBuilder {
public:
    explicit TypeBuilder(TypeRecord& record) : record(record) {}

    template <class B> TypeBuilder& Base() {
        static_assert(std::is_base_of_v<B, T>);
        if constexpr (std::is_base_of_v<Object, B> || !std::is_abstract_v<B>)
            record.base = &RecordOf<B>();
        else
            record.interfaces.push_back(&RecordOf<B>());
        return *this;
    }
    template <class C> TypeBuilder& Needs() { // a second component on the same object
        record.needs.push_back(&RecordOf<C>());
        return *this;
    }
    TypeBuilder& Mark(Value mark) { // of the member before it, or of the class if none precedes
        record.AddMark(std::move(mark));
        return *this;
    }
    TypeBuilder& Main() { // the member before it may be given alone: "Text": "OK"
        record.mainField = record.members.back().name;
        return *this;
    }
    template <class C, class F>
    requires(!std::is_function_v<F>) TypeBuilder& Field(string_view name, F C::*field) {
        record.AddField(name, RecordOf<F>(), std::bit_cast<std::ptrdiff_t>(static_cast<F T::*>(field)));
        return *this;
    }
    template <class C, class R, class... A>
    requires std::is_base_of_v<Object, C> TypeBuilder& Method(string_view name, R (C::*method)(A...)) {
        Add(Member::Operation, name, As(static_cast<R (T::*)(A...)>(method)));
        return *this;
    }
    template <class C, class R, class... A>
    requires std::is_base_of_v<Object, C> TypeBuilder& Method(string_view name, R (C::*method)(A...) const) {
        Add(Member::Operation, name, As(static_cast<R (T::*)(A...) const>(method)));
        return *this;
    }
    template <class C, class R>
    requires std::is_base_of_v<Object, C> TypeBuilder& Property(string_view name, R (C::*get)() const) {
        Add(Member::Property, name, As(static_cast<R (T::*)() const>(get))).write = nullptr;
        return *this;
    }
    template <class C, class R>
    requires std::is_base_of_v<Object, C> TypeBuilder& Property(string_view name, R (C::*get)()) {
        Add(Member::Property, name, As(static_cast<R (T::*)()>(get))).write = nullptr;
        return *this;
    }
    template <class C, class R, class S, class A>
    TypeBuilder& Property(string_view name, R (C::*get)() const, S (C::*set)(A)) {
        Member& member = Add(Member::Property, name, As(static_cast<R (T::*)() const>(get)));
        member.setter = std::bit_cast<Member::Method>(As(static_cast<S (T::*)(A)>(set)));
        member.write = &Signature<S (Object::*)(A)>::Write;
        return *this;
    }
    template <class C, class R> // of a plain record
    requires(!std::is_base_of_v<Object, C>) TypeBuilder& Property(string_view name, R (C::*get)() const) {
        record.AddField(name, RecordOf<std::decay_t<R>>(), 0);
        Member& member = record.members.back();
        member.kind = Member::Property;
        std::memcpy(member.getter.data(), &get, sizeof get);
        member.compute = [](const void* start, const Member& self) {
            R (C::*getter)() const;
            std::memcpy(&getter, self.getter.data(), sizeof getter);
            return Value((static_cast<const C*>(start)->*getter)());
        };
        return *this;
    }
    template <class R> TypeBuilder& StaticProperty(string_view name, R (*get)()) {
        Add(Member::Property, name, get).write = nullptr;
        return *this;
    }
    template <class R, class A> TypeBuilder& StaticProperty(string_view name, R (*get)(), void (*set)(A)) {
        Member& member = Add(Member::Property, name, get);
        member.setter = Signature<void (*)(A)>::Pack(set);
        member.write = &Signature<void (*)(A)>::Write;
        return *this;
    }
    template <class R, class... A> TypeBuilder& StaticMethod(string_view name, R (*function)(A...)) {
        Add(Member::Operation, name, function);
        return *this;
    }

private:
    // A member of a derived class may be named as one of its base, as long as the object has it when called.
    template <class R, class... A> static auto As(R (T::*method)(A...)) {
        return static_cast<R (Object::*)(A...)>(method);
    }
    template <class R, class... A> static auto As(R (T::*method)(A...) const) {
        return std::bit_cast<R (Object::*)(A...)>(static_cast<R (Object::*)(A...) const>(method));
    }
    template <class M> Member& Add(Member::Kind kind, string_view name, M method) {
        if constexpr (std::is_pointer_v<M>)
            return record.AddOperation(kind, name, Signature<M>::Pack(method), &Signature<M>::Explain);
        else
            return record.AddOperation(kind, name, std::bit_cast<Member::Method>(method), &Signature<M>::Explain);
    }
    TypeRecord& record;
};

// The commonest records and signatures are compiled once, in TypeRecord.cpp: 46 ms and 2.4 KB less for each class.
#define ENGINE_COMMON(prefix, T)                                                                                       \
    prefix template void Explain<T>(TypeRecord&);                                                                      \
    prefix template void Explain<vector<T>>(TypeRecord&);
#define ENGINE_COMMON_TYPES(prefix)                                                                                    \
    ENGINE_COMMON(prefix, int)                                                                                         \
    ENGINE_COMMON(prefix, std::int64_t)                                                                                \
    ENGINE_COMMON(prefix, float)                                                                                       \
    ENGINE_COMMON(prefix, double)                                                                                      \
    ENGINE_COMMON(prefix, string)                                                                                      \
    prefix template void Explain<bool>(TypeRecord&);                                                                   \
    prefix template struct Signature<void (Object::*)()>;                                                              \
    prefix template struct Signature<void (Object::*)(int)>;                                                           \
    prefix template struct Signature<void (Object::*)(bool)>;                                                          \
    prefix template struct Signature<void (Object::*)(float)>;                                                         \
    prefix template struct Signature<void (Object::*)(const string&)>;                                                 \
    prefix template struct Signature<int (Object::*)()>;                                                               \
    prefix template struct Signature<bool (Object::*)()>;                                                              \
    prefix template struct Signature<string (Object::*)()>;
ENGINE_COMMON_TYPES(extern)
} // namespace Engine

#define ENGINE_JOIN2(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN2(a, b)
#define REGISTER_TYPE(...)                                                                                             \
    static_assert(Engine::Described<__VA_ARGS__>, "needs a public Describe of its own");                               \
    [[maybe_unused]] static const auto& ENGINE_JOIN(typeRecord, __COUNTER__) = Engine::seed<__VA_ARGS__>.Get()

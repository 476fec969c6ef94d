#pragma once
#include <memory>

#include "engine/objects/Log.h"
#include "engine/types/TypeRecord.h"

namespace Engine {
// Calls its listeners in order of adding, from a snapshot: one that is removed meanwhile is still called if its target
// exists, a destroyed one never. A listener that throws is logged, and the rest are called.
template <class... Args> class Event {
public:
    // The operation is a member function of the target, or anything that can be called with the arguments.
    template <class T, class M> void Add(T* target, M operation) { Change().push_back(Listener(target, operation)); }
    template <class T, class M> void Remove(T* target, M operation) { // one of equal ones; an absent one is ignored
        Listener wanted(target, operation);
        auto& list = Change();
        for (auto i = list.begin(); i != list.end(); ++i)
            if (i->Equals(wanted)) return void(list.erase(i));
    }
    void operator()(Args... arguments) const {
        auto snapshot = listeners;
        if (!snapshot) return;
        for (const Listener& listener : *snapshot) listener.Call(arguments...);
    }
    bool IsEmpty() const { return !listeners || listeners->empty(); }

protected:
    void Clear() { listeners = nullptr; }

private:
    struct Listener {
        template <class T, class M> Listener(T* target, M operation) : target(target), kind(&typeid(M)) {
            if constexpr (std::is_base_of_v<Object, T>) {
                life = target;
                isObject = true;
            }
            if constexpr (std::is_member_function_pointer_v<M>) {
                std::memcpy(bits.data(), &operation, std::min(sizeof operation, bits.size()));
                call = [target, operation](Args... arguments) {
                    if constexpr (std::is_invocable_v<M, T*, Args...>)
                        (target->*operation)(arguments...);
                    else
                        (target->*operation)();
                };
            } else
                call = std::move(operation);
        }
        bool Equals(const Listener& other) const {
            return target == other.target && *kind == *other.kind && bits == other.bits;
        }
        void Call(Args... arguments) const {
            if (isObject && !life) return;
            try {
                call(arguments...);
            } catch (const std::exception& error) {
                Log(LogLevel::Error, (isObject ? life->name + ": " : string()) + "listener: " + error.what(),
                    life.Get());
            }
        }
        const void* target;
        Ref<Object> life;
        bool isObject = false;
        const std::type_info* kind;
        std::array<char, 16> bits{};
        std::function<void(Args...)> call;
    };
    vector<Listener>& Change() { // a running call keeps the list that it began with
        if (!listeners)
            listeners = std::make_shared<vector<Listener>>();
        else if (listeners.use_count() > 1)
            listeners = std::make_shared<vector<Listener>>(*listeners);
        return *listeners;
    }
    std::shared_ptr<vector<Listener>> listeners;
};

void Raise(const SceneCall& call, span<const Value> arguments); // a failing call is logged

// Calls that are written in scene data, plus listeners of run time.
template <class... Args> class SceneEvent : public SceneCalls, public Event<Args...> {
public:
    void operator()(Args... arguments) const {
        std::array<Value, sizeof...(Args)> given{Value(arguments)...};
        for (const SceneCall& call : vector<SceneCall>(calls)) Raise(call, given);
        Event<Args...>::operator()(arguments...);
    }
    void RemoveAll() { Event<Args...>::Clear(); } // the data's own calls stay
};
} // namespace Engine

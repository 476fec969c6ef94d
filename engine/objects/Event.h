#pragma once
#include <algorithm>
#include <memory>

#include "engine/objects/Log.h"
#include "engine/types/TypeRecord.h"

namespace Engine {
// One operation of one target: a member function, or anything that can be called with the arguments. Equal means same
// target and same operation; lambdas are equal if they also hold the same. Those that hold more than plain values are
// equal to no other.
template <class... Args> class Listener {
public:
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
        } else {
            if constexpr (!std::is_empty_v<M>) Keep(operation);
            call = std::move(operation);
        }
    }
    bool operator==(const Listener& other) const {
        return target == other.target && *kind == *other.kind && bits == other.bits;
    }
    Object* Target() const { return life.Get(); }     // none for what is no engine object
    bool IsGone() const { return isObject && !life; } // its target was destroyed
    void operator()(Args... arguments) const {
        if (!IsGone()) call(arguments...);
    }

private:
    template <class M> void Keep(M& lambda) {
        if constexpr (std::is_trivially_copyable_v<M> && sizeof(M) <= sizeof bits) {
            M plain = lambda;
            __builtin_clear_padding(&plain);
            std::memcpy(bits.data(), &plain, sizeof plain);
        } else {
            static std::uint64_t made = 0;
            std::memcpy(bits.data(), &++made, sizeof made);
        }
    }
    const void* target;
    Ref<Object> life;
    bool isObject = false;
    const std::type_info* kind;
    std::array<char, 32> bits{};
    std::function<void(Args...)> call;
};

// Calls its listeners in order of adding, from a snapshot: one that is removed meanwhile is still called if its target
// exists, a destroyed one never. A listener that throws is logged, and the rest are called.
template <class... Args> class Event {
public:
    template <class T, class M> void Add(T* target, M operation) { Change().emplace_back(target, operation); }
    template <class T, class M> void Remove(T* target, M operation) { // one of equal ones; an absent one is ignored
        auto& list = Change();
        auto found = std::find(list.begin(), list.end(), Listener<Args...>(target, operation));
        if (found != list.end()) list.erase(found);
    }
    void operator()(Args... arguments) const {
        auto snapshot = listeners;
        if (!snapshot) return;
        for (const auto& listener : *snapshot) {
            try {
                listener(arguments...);
            } catch (const std::exception& error) {
                Object* target = listener.Target();
                Log(LogLevel::Error, (target ? target->name + ": " : string()) + "listener: " + error.what(), target);
            }
        }
    }
    bool IsEmpty() const { return !listeners || listeners->empty(); }

protected:
    void Clear() { listeners = nullptr; }

private:
    vector<Listener<Args...>>& Change() { // a running call keeps the list that it began with
        if (!listeners)
            listeners = std::make_shared<vector<Listener<Args...>>>();
        else if (listeners.use_count() > 1)
            listeners = std::make_shared<vector<Listener<Args...>>>(*listeners);
        return *listeners;
    }
    std::shared_ptr<vector<Listener<Args...>>> listeners;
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

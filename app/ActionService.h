#pragma once
#include <list>
#include <map>
#include <typeindex>
#include <unordered_map>

#include "app/BaseApp.h"

namespace Tovan::Kz {
// What travels on the bus: a plain struct whose fields are filled from the dispatch's arguments, in their order.
//     struct CurrencyChangeAction : IAction { Currency Type; CollectType Collect; SecuredDouble OldValue, NewValue; };
struct IAction {};

struct ListenerPriority {
    static constexpr int LOWEST = 0, LOW = 250, MEDIUM = 500, HIGH = 750, HIGHEST = 1000; // the highest runs first
};

// The game's typed bus. Dispatched without arguments, an action still carries the last ones. A dispatch inside a
// listener of the same action changes what the later listeners of the outer one see; what the earlier ones were given
// lives until the outer one is over. An exception in a listener ends the dispatch and reaches whoever dispatched.
// Listeners are operations that take the action, an IAction or nothing; those of destroyed components are passed over.
//     actions->Subscribe<NewSecondAction>(this, &Mill::OnNewSecond);
//     actions->Dispatch<CurrencyChangeAction>(Currency::GOLD, CollectType::Add, before, now);
class IActionService : public virtual IManager {
public:
    template <class T, class... Datas> void Dispatch(Datas&&... datas) {
        ObjectDispatch<T>(&GLOBAL_OBJECT, std::forward<Datas>(datas)...);
    }
    // To the global listeners, then to those that belong to the instance.
    template <class T, class... Datas> void ObjectDispatch(const void* instance, Datas&&... datas) {
        if (!instance) return;
        auto& channel = ChannelOf<T>();
        if constexpr (sizeof...(Datas) > 0) {
            T action(IAction(), std::forward<Datas>(datas)...); // it may be made of the last one
            if (channel.running)
                channel.actions.push_back(std::move(action));
            else
                channel.actions.back() = std::move(action);
        }
        typename Channel<T>::Running running{channel};
        channel.Deliver(&GLOBAL_OBJECT);
        if (instance != &GLOBAL_OBJECT) channel.Deliver(instance);
    }

    template <class T, class O, class M>
    void Subscribe(O* target, M listener, int priority = ListenerPriority::MEDIUM) {
        Subscribe<T>(target, listener, &GLOBAL_OBJECT, priority);
    }
    template <class T, class O, class M>
    void Subscribe(O* target, M listener, const void* instance, int priority = ListenerPriority::MEDIUM) {
        ChannelOf<T>().Add(instance, priority, {target, listener});
    }
    template <class T, class O, class M> void Unsubscribe(O* target, M listener) {
        Unsubscribe<T>(target, listener, &GLOBAL_OBJECT);
    }
    template <class T, class O, class M> void Unsubscribe(O* target, M listener, const void* instance) {
        ChannelOf<T>().Remove(instance, {target, listener});
    }

protected:
    struct AnyChannel {
        virtual ~AnyChannel() = default;
    };
    virtual std::unique_ptr<AnyChannel>& Slot(std::type_index action) = 0;

private:
    // All about one type of action. A running dispatch keeps the priorities that it began with, and reads the listeners
    // of each when its turn comes.
    template <class T> struct Channel : AnyChannel {
        using Listener = Engine::Listener<const T&>;
        using Chain = std::shared_ptr<vector<Listener>>;
        using Chains = std::map<int, Chain, std::greater<>>;
        std::list<T> actions{T{}}; // the last one counts
        int running = 0;
        std::map<const void*, Chains> owners;

        struct Running {
            Channel& channel;
            explicit Running(Channel& channel) : channel(channel) { ++channel.running; }
            Running(const Running&) = delete;
            ~Running() {
                if (--channel.running == 0) channel.actions.erase(channel.actions.begin(), --channel.actions.end());
            }
        };

        void Deliver(const void* owner) {
            auto chains = owners.find(owner);
            if (chains == owners.end()) return;
            vector<int> priorities;
            for (auto& [priority, chain] : chains->second) priorities.push_back(priority);
            for (int priority : priorities)
                if (Chain chain = Find(owner, priority))
                    for (const Listener& listener : *chain) listener(actions.back());
        }
        Chain Find(const void* owner, int priority) const {
            auto chains = owners.find(owner);
            if (chains == owners.end()) return {};
            auto chain = chains->second.find(priority);
            return chain == chains->second.end() ? Chain() : chain->second;
        }
        void Add(const void* owner, int priority, Listener listener) {
            Require(owner);
            vector<Listener>& listeners = Change(owners[owner][priority]);
            if (listeners.size() == listeners.capacity()) // those that are gone make room first
                std::erase_if(listeners, [](const Listener& old) { return old.IsGone(); });
            listeners.push_back(std::move(listener));
        }
        void Remove(const void* owner, const Listener& listener) { // its last occurrence at each priority
            Require(owner);
            auto chains = owners.find(owner);
            if (chains == owners.end()) return;
            for (auto i = chains->second.begin(); i != chains->second.end();) {
                vector<Listener>& listeners = Change(i->second);
                auto last = std::find(listeners.rbegin(), listeners.rend(), listener);
                if (last != listeners.rend()) listeners.erase(std::next(last).base());
                i = listeners.empty() ? chains->second.erase(i) : std::next(i);
            }
            if (chains->second.empty()) owners.erase(chains);
        }
        static vector<Listener>& Change(Chain& chain) { // a running dispatch keeps the list that it reads
            if (!chain || chain.use_count() > 1)
                chain = chain ? std::make_shared<vector<Listener>>(*chain) : std::make_shared<vector<Listener>>();
            return *chain;
        }
        static void Require(const void* owner) {
            if (!owner) throw std::invalid_argument("instance is null");
        }
    };
    template <class T> Channel<T>& ChannelOf() {
        auto& slot = Slot(typeid(T));
        if (!slot) slot = std::make_unique<Channel<T>>();
        return static_cast<Channel<T>&>(*slot);
    }
    static constexpr char GLOBAL_OBJECT = 0; // owns the listeners that belong to nobody else
};

class ActionService : public IActionService {
public:
    void Init(IApp&) override {}
    void StartUp() override {}
    void Cleanup() override {}

protected:
    std::unique_ptr<AnyChannel>& Slot(std::type_index action) override;

private:
    std::unordered_map<std::type_index, std::unique_ptr<AnyChannel>> _channels;
};
} // namespace Tovan::Kz

#pragma once
#include <deque>
#include <unordered_map>

#include "engine/Engine.h"
#include "engine/types/EnumNames.h"
#include "foundation/Logger.h"
#include "foundation/PriorityContainers.h"

namespace Tovan {
using Engine::Value;

// Calls the listeners of a key in the order of their priorities, the smallest number first; within one priority mostly
// the newest first (see PriorityList). An exception in a listener ends the dispatch and reaches whoever dispatched.
// K: the key, T: the data, C: equality and hash of keys.
template <class K, class T, class C> class PriorityEventDispatcher {
public:
    // All dispatchers of the same types share one table, and a new one begins with an empty table.
    PriorityEventDispatcher() { nameToEvent.clear(); }
    bool Paused = false; // dispatches do nothing

    // The operation is a member function of the target, or anything that takes the key and the data.
    template <class Target, class M> void AddListener(K key, Target* target, M operation, int priority = 0) {
        auto& list = nameToEvent[key];
        list.RemoveAll([](const Listener& listener) { return listener.handler.IsGone(); });
        Listener listener{{target, operation}, priority};
        if (!list.Contains(listener)) return list.Add(std::move(listener));
        Object* object = listener.handler.Target();
        Engine::Log(Engine::LogLevel::Warning,
                    Engine::Format("PriorityEventDispatcher::AddListener : ({0}, {1}) already added", key, object),
                    object);
    }
    template <class Target, class M> void RemoveListener(K key, Target* target, M operation) {
        auto list = nameToEvent.find(key);
        if (list != nameToEvent.end()) list->second.Remove({{target, operation}, 0});
    }
    void RemoveAllListeners() { nameToEvent.clear(); }

    // Listeners that are removed meanwhile are still called if their target exists; new ones wait for the next time.
    void Dispatch(K key, const T& data = {}) {
        if (Paused) return;
        auto list = nameToEvent.find(key);
        if (list == nameToEvent.end()) return;
        auto snapshot = list->second;
        for (const Listener& listener : snapshot) listener.handler(key, data);
    }

private:
    struct Listener {
        Engine::Listener<K, const T&> handler;
        int priority;
        bool operator<(const Listener& other) const { return priority < other.priority; }
        bool operator==(const Listener& other) const { return handler == other.handler; }
    };
    static inline std::unordered_map<K, Common::PriorityList<Listener>, C, C> nameToEvent;
};

enum class EventType {
    LanguageChanged = -5,
    None = 0,
    GdprChanged = 1,
    MediationInitialized = 2,
    RewardedAvailabilityChanged = 3,
    AdsAudioStart = 4,
    AdsAudioFinish = 5,
    StoreInitialized = 6,
    PurchaseStart = 7, // with the product's id, like the next two
    PurchaseSuccess = 8,
    PurchaseFinish = 9, // delivered or failed
    IapRestoreStart = 10,
    IapRestoreFinish = 11,
    PopupChanged = 12, // with a PopupChangedEventData
    SheetChanged = 13,
    Bootstraped = 14,
    GoldChanged = 15,
    LevelChanged = 16,
    XpChanged = 17,
    DiamondChanged = 18,
    BizPointChanged = 19,
    ReputationChanged = 20,
    ChangeUserName = 21,
    OpenOrCloseShop = 22
};
constexpr auto& Names(EventType) {
    return Engine::namesBetween<EventType::LanguageChanged, EventType::OpenOrCloseShop>;
}
struct EventTypeComparer {
    bool operator()(EventType a, EventType b) const { return a == b; }
    std::size_t operator()(EventType type) const { return std::size_t(type); }
};

// The framework's own events: purchases, ads, popups, language. The game's are on the action bus.
//     EventDispatcher::Instance().AddListener(EventType::PurchaseSuccess, this, &Offer::OnPurchase);
class EventDispatcher : public PriorityEventDispatcher<EventType, Value, EventTypeComparer> {
public:
    static EventDispatcher& Instance();
};

// Hands one event on to what designers wired to it.
class EventListener : public Engine::Component {
public:
    string eventName; // of an EventType; another name: nothing happens
    int priority = 0;
    Engine::SceneEvent<EventType, Value> handler;

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<EventListener>& type);

private:
    void Relay(EventType key, const Value& data) { handler(key, data); }
    EventType eventType = EventType::None;
};

// Keeps items until somebody handles them, then delivers them in order. Each one is delivered once: what the handler
// throws at stays, with all behind it, for the next handler.
template <class T> class EventQueue {
public:
    using HandlerCall = std::function<void(const T&)>;

    void Queue(T item) {
        if (handler) return Deliver(item);
        Logger::Log<EventQueue>("No Handler. Queue event");
        queue.push_back(std::move(item));
    }
    const HandlerCall& Handler() const { return handler; }
    void SetHandler(HandlerCall call) {
        handler = std::move(call);
        if (!handler || queue.empty()) return;
        Logger::Log<EventQueue>("Delivering queued events");
        while (handler && !queue.empty()) {
            T item = std::move(queue.front());
            queue.pop_front();
            try {
                Deliver(item);
            } catch (...) {
                queue.push_front(std::move(item));
                throw;
            }
        }
    }

private:
    void Deliver(const T& item) {
        HandlerCall call = handler; // it may set another one
        call(item);
    }
    std::deque<T> queue;
    HandlerCall handler;
};
} // namespace Tovan

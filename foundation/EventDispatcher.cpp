#include "foundation/EventDispatcher.h"

namespace Tovan {
EventDispatcher& EventDispatcher::Instance() {
    static EventDispatcher instance;
    return instance;
}

void EventListener::OnEnable() {
    eventType = EventType::None;
    for (auto& [name, type] : Names(EventType()))
        if (name == eventName) eventType = type;
    if (eventType != EventType::None)
        EventDispatcher::Instance().AddListener(eventType, this, &EventListener::Relay, priority);
}
void EventListener::OnDisable() {
    EventDispatcher::Instance().RemoveListener(eventType, this, &EventListener::Relay);
}
void EventListener::Describe(Engine::TypeBuilder<EventListener>& type) {
    type.Base<Component>()
        .Field("eventName", &EventListener::eventName)
        .Field("priority", &EventListener::priority)
        .Field("handler", &EventListener::handler);
}
REGISTER_TYPE(EventListener);
} // namespace Tovan

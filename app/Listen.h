#pragma once
#include <type_traits>

#include "app/ActionService.h"

namespace Tovan::Kz {
// Subscribes a component's operations to the actions that they take, or ends that. For OnEnable and OnDisable.
//     Listen(this, true, &Mill::OnNewSecond, &Mill::OnUpgrade);
template <class Component, class... Actions>
void Listen(Component* component, bool on, void (std::type_identity_t<Component>::*... listeners)(const Actions&)) {
    IActionService* actions = component->template Get<IActionService>();
    if (!actions) return; // the app ends
    if (on)
        (actions->Subscribe<Actions>(component, listeners), ...);
    else
        (actions->Unsubscribe<Actions>(component, listeners), ...);
}
// The same for an operation that needs nothing of the actions it follows: ListenTo<DigAction>(this, true, &Mill::Turn);
template <class... Actions, class Component>
void ListenTo(Component* component, bool on, void (std::type_identity_t<Component>::*listener)()) {
    IActionService* actions = component->template Get<IActionService>();
    if (!actions) return; // the app ends
    if (on)
        (actions->Subscribe<Actions>(component, listener), ...);
    else
        (actions->Unsubscribe<Actions>(component, listener), ...);
}
} // namespace Tovan::Kz

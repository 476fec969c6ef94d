#pragma once
#include "app/ActionService.h"
#include "engine/types/Format.h"
#include "monetisation/EventNames.h"

namespace Tovan::Kz {
using Events = Analytics::EventNames;

// An event for analytics: its name, and the one of Events that it was made from.
struct EventsAction : IAction {
    string Name, Type;
};
template <class... Parts> void ReportEvent(IActionService& actions, const char* event, const Parts&... parts) {
    actions.Dispatch<EventsAction>(Engine::Format(event, parts...), event);
}
} // namespace Tovan::Kz

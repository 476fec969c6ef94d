#include "engine/objects/Event.h"

namespace Engine {
void Raise(const SceneCall& call, span<const Value> arguments) {
    Object* target = call.target.Get();
    if (!target || !call.operation) return;
    std::size_t wanted = call.operation->parameters.size();
    try {
        if (!call.constant.IsNone() && wanted)
            call.operation->Call(target, span(&call.constant, 1));
        else
            call.operation->Call(target, arguments.first(std::min(wanted, arguments.size())));
    } catch (const std::exception& error) {
        Log(LogLevel::Error, target->name + ": " + string(call.operation->name) + ": " + error.what(), target);
    }
}
} // namespace Engine

#include "engine/objects/Event.h"

#include "engine/objects/SceneObject.h"

namespace Engine {
void Raise(const SceneCall& call, span<const Value> arguments) {
    Object* target = call.target.Get();
    if (!target || !call.operation) return;
    std::size_t wanted = call.operation->parameters.size();
    try {
        if (!call.constants.empty())
            call.operation->Call(target, call.constants);
        else
            call.operation->Call(target, arguments.first(std::min(wanted, arguments.size())));
    } catch (const std::exception& error) {
        auto* part = dynamic_cast<Component*>(target);
        string owner = part && part->object ? part->object->name + ": " + part->Type().shortName : target->name;
        Log(LogLevel::Error, owner + "." + string(call.operation->name) + ": " + error.what(), target);
    }
}
} // namespace Engine

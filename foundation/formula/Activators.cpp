#include "foundation/formula/Activators.h"

#include "foundation/Logger.h"
#include "foundation/formula/Evaluators.h"

namespace Tovan::Formula {
void Activator::Activate(bool on) {
    if (!Switch(on)) Logger::Error<Activator>("Invalid src {0} or dst {1}", src.ToText(), dst.ToText());
}
void Activator::ActivateSilent(bool on) {
    Switch(on);
}
bool Activator::Switch(bool on) { // false: an end is missing
    if (activated == on) return true;
    if (on) {
        source = src.Value();
        target = dst.Value();
        if (!source || !target) return false;
    }
    if (!Connect(on))
        Logger::Error<Activator>("Failed to {0} from {1} ({2}) to {3} ({4})",
                                 std::array{"contribute", "valve", "bridge"}.at(std::size_t(mode)), source->Name(),
                                 source->Type().fullName, target->Name(), target->Type().fullName);
    activated = on;
    return true;
}
bool Activator::Connect(bool on) { // false: the target is of another kind than the mode needs
    if (auto* evaluator = dynamic_cast<AbstractEvaluator*>(target.get()); evaluator && mode == Mode::Contribute) {
        on ? evaluator->Add(source) : evaluator->Remove(source);
        return true;
    }
    if (auto* bridge = dynamic_cast<BridgeParameter*>(target.get()); bridge && mode == Mode::Bridge) {
        bridge->Connect(on ? source : nullptr);
        return true;
    }
    auto plain = std::dynamic_pointer_cast<Parameter>(target);
    if (!plain || mode != Mode::Valve) return false;
    if (on) {
        valve = std::make_shared<ParameterValve>(source, plain);
        valve->Release();
    } else if (auto open = std::exchange(valve, nullptr))
        open->Block();
    return true;
}
void Activator::Describe(TypeBuilder<Activator>& type) {
    type.Field("src", &Activator::src).Field("dst", &Activator::dst).Field("mode", &Activator::mode);
}

void ConditionalActivator::Setup() {
    activated = false;
    condition.Setup();
    for (Activator& activator : activators) activator.Setup();
}
void ConditionalActivator::TearDown() {
    Listen(false);
    condition.TearDown();
    for (Activator& activator : activators) activator.TearDown();
}
void ConditionalActivator::Listen(bool on) {
    condition.Changed.Remove(this, &ConditionalActivator::OnConditionChanged);
    if (on) condition.Changed.Add(this, &ConditionalActivator::OnConditionChanged);
}
void ConditionalActivator::Begin() {
    bool isMet = condition.Meets();
    Listen(!isMet);
    if (isMet) Activate(true);
}
void ConditionalActivator::OnConditionChanged() {
    if (activated || !condition.Meets()) return;
    Activate(true);
    Listen(false);
}
void ConditionalActivator::Activate(bool on) {
    activated = on;
    for (Activator& activator : activators) activator.Activate(on);
}
void ConditionalActivator::ActivateSilent(bool on) {
    activated = on;
    for (Activator& activator : activators) activator.ActivateSilent(on);
}
void ConditionalActivator::Describe(TypeBuilder<ConditionalActivator>& type) {
    type.Field("name", &ConditionalActivator::name)
        .Field("condition", &ConditionalActivator::condition)
        .Field("activators", &ConditionalActivator::activators);
}
} // namespace Tovan::Formula

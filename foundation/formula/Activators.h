#pragma once
#include "engine/types/EnumNames.h"
#include "foundation/Conditions.h"
#include "foundation/formula/Parameter.h"

// Edges between numbers that are switched while the game runs.
namespace Tovan::Formula {
struct IActivator {
    virtual ~IActivator() = default;
    virtual bool Activated() const = 0;
    virtual void Setup() = 0;
    virtual void TearDown() = 0;
    virtual void Activate(bool on) = 0;
};

class Activator : public IActivator {
public:
    // The source becomes an input of an evaluator, gives its value to a plain number, or is what a bridge leads to.
    enum class Mode { Contribute, Valve, Bridge };
    ParameterSelector src, dst;
    Mode mode = Mode::Contribute;

    bool Activated() const override { return activated; }
    void Setup() override { TearDown(); } // of an earlier set-up nothing may stay
    void TearDown() override { ActivateSilent(false); }
    void Activate(bool on) override;
    void ActivateSilent(bool on);
    static void Describe(TypeBuilder<Activator>& type);

private:
    bool Switch(bool on);
    bool Connect(bool on);
    bool activated = false;
    ParameterPtr source, target; // while it is on: the very ones that it connected
    std::shared_ptr<ParameterValve> valve;
};
constexpr auto& Names(Activator::Mode) {
    return Engine::namesBetween<Activator::Mode::Contribute, Activator::Mode::Bridge>;
}

// Several that are switched on together, once, when a condition is met.
class ConditionalActivator : public IActivator {
public:
    string name;
    ValueCondition condition;
    vector<Activator> activators;

    ConditionalActivator() = default;
    ConditionalActivator(const ConditionalActivator&) = default;
    ConditionalActivator& operator=(const ConditionalActivator&) = default;
    bool Activated() const override { return activated; }
    void Setup() override;
    void TearDown() override;
    void Begin();
    void Activate(bool on) override;
    void ActivateSilent(bool on);
    static void Describe(TypeBuilder<ConditionalActivator>& type);

private:
    void Listen(bool on);
    void OnConditionChanged();
    bool activated = false;
};
} // namespace Tovan::Formula

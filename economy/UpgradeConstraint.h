#pragma once
#include "foundation/Conditions.h"

namespace Tovan::Idle {
using Engine::TypeBuilder;
using std::string, std::vector;

// Levels that open only when something else is reached.
class UpgradeConstraint {
public:
    struct Constraint {
        int level = 0;
        ValueCondition condition;
        string Description() const { return condition.Description(); }
        bool Meets() const { return condition.Meets(); }
        bool Valid() const { return condition.Valid(); }
        static void Describe(TypeBuilder<Constraint>& type);
    };
    vector<Constraint> constraints, DynamicConstraints; // by designers; while the game runs
    Engine::Event<> Changed;                            // something that a gate ahead looks at

    void Setup(const Engine::Object& parent);
    void TearDown();
    void UpdateLevel(int level);                      // gates below it listen no longer
    const Constraint* GetConstraint(int level) const; // none: the way is free
    bool Meets(int level) const;
    string ConstraintString(int level) const;
    static void Describe(TypeBuilder<UpgradeConstraint>& type);

private:
    vector<Constraint*> All();
    void Stop(Constraint& constraint);
    void OnValueChanged() { Changed(); }
};
} // namespace Tovan::Idle

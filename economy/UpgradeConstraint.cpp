#include "economy/UpgradeConstraint.h"

#include "foundation/Logger.h"

namespace Tovan::Idle {
vector<UpgradeConstraint::Constraint*> UpgradeConstraint::All() {
    vector<Constraint*> all;
    for (auto* list : {&constraints, &DynamicConstraints})
        for (Constraint& constraint : *list) all.push_back(&constraint);
    return all;
}
void UpgradeConstraint::Setup(const Engine::Object& parent) {
    for (Constraint* constraint : All()) {
        constraint->condition.Setup();
        if (constraint->Valid())
            constraint->condition.Changed.Add(this, &UpgradeConstraint::OnValueChanged);
        else
            Logger::Error<UpgradeConstraint>(&parent, "Invalid constraint of level {0} on {1}", constraint->level,
                                             parent.ToText());
    }
}
void UpgradeConstraint::Stop(Constraint& constraint) {
    constraint.condition.Changed.Remove(this, &UpgradeConstraint::OnValueChanged);
}
void UpgradeConstraint::TearDown() {
    for (Constraint* constraint : All()) {
        Stop(*constraint);
        constraint->condition.TearDown();
    }
}
void UpgradeConstraint::UpdateLevel(int level) {
    for (Constraint* constraint : All())
        if (constraint->level < level) Stop(*constraint);
}
const UpgradeConstraint::Constraint* UpgradeConstraint::GetConstraint(int level) const {
    for (auto* list : {&constraints, &DynamicConstraints})
        for (const Constraint& constraint : *list)
            if (constraint.level == level) return &constraint;
    return nullptr;
}
bool UpgradeConstraint::Meets(int level) const {
    auto* constraint = GetConstraint(level);
    return !constraint || constraint->Meets();
}
string UpgradeConstraint::ConstraintString(int level) const {
    auto* constraint = GetConstraint(level);
    return constraint ? constraint->Description() : "";
}
void UpgradeConstraint::Constraint::Describe(TypeBuilder<Constraint>& type) {
    type.Field("level", &Constraint::level).Field("condition", &Constraint::condition);
}
void UpgradeConstraint::Describe(TypeBuilder<UpgradeConstraint>& type) {
    type.Field("constraints", &UpgradeConstraint::constraints);
}
} // namespace Tovan::Idle

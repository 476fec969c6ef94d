#pragma once
#include "foundation/Conditions.h"

// Values that somebody sets by hand, to try out what depends on them.
class ManualValueTrigger : public Engine::Asset, public Tovan::IValueTrigger {
public:
    struct Value {
        std::string category;
        double value = 0;
        static void Describe(Engine::TypeBuilder<Value>& type);
    };
    std::vector<Value> values;
    void TriggerAll(); // the first value of each category

    std::vector<std::string> CategoryNames() const override;
    double GetValue(int category) const override;
    std::string GetDescription(int category, double value) const override;
    std::pair<bool, std::string> Validate(int, double) const override { return {true, "Just Good"}; }
    static void Describe(Engine::TypeBuilder<ManualValueTrigger>& type);
};

#pragma once
#include "engine/Engine.h"
#include "engine/types/EnumNames.h"
#include "foundation/Secured.h"

// What a level costs or brings.
namespace Tovan::Formula {
using Engine::TypeBuilder;
using std::vector;

class AbstractFormula : public Engine::Asset {
public:
    virtual SecuredDouble Evaluate(int level) const = 0;
    virtual SecuredDouble AggregatedValue(int start, int count) const; // of so many levels
    static void Describe(TypeBuilder<AbstractFormula>& type);
};
class LinearFormula : public AbstractFormula { // a + b * n
public:
    SecuredDouble a = 1, b = 1;
    SecuredDouble Evaluate(int level) const override { return a + b * level; }
    SecuredDouble AggregatedValue(int start, int count) const override;
    static void Describe(TypeBuilder<LinearFormula>& type);
};
class ExponentialFormula : public AbstractFormula { // a + b * c ^ n
public:
    SecuredDouble a = 0, b = 1, c = 1.15;
    SecuredDouble Evaluate(int level) const override { return a + b * std::pow(double(c), level); }
    SecuredDouble AggregatedValue(int start, int count) const override;
    static void Describe(TypeBuilder<ExponentialFormula>& type);
};
// A value that holds from its level on, until the next one.
class StepFormula : public AbstractFormula {
public:
    struct Step {
        int level = 0;
        SecuredDouble value;
        static void Describe(TypeBuilder<Step>& type);
    };
    enum class EvaluationMode { Single, Sum, Product }; // of that level alone, or of all from 0 on
    vector<Step> steps;
    EvaluationMode evaluationMode = EvaluationMode::Single;

    vector<Step> OrderedSteps() const; // by level; equal ones as they are written
    SecuredDouble Evaluate(int level) const override;
    SecuredDouble AggregatedValue(int start, int count) const override;
    static void Describe(TypeBuilder<StepFormula>& type);

private:
    template <class Fold> double Walk(int from, int to, double start, Fold fold) const;
    double Sum(int from, int to) const;
};
constexpr auto& Names(StepFormula::EvaluationMode) {
    return Engine::namesBetween<StepFormula::EvaluationMode::Single, StepFormula::EvaluationMode::Product>;
}
struct Levelable : Engine::Asset {
    virtual SecuredDouble GetValue(int level) const = 0;
};
} // namespace Tovan::Formula

namespace Tovan {
// Buying several levels at once. Level i costs a * b^i, or a + b * i; a discount is a factor on every price.
struct UpgradeUtils {
    using Number = const SecuredDouble&;
    struct Upgrades {
        std::int64_t count = 0;
        SecuredDouble cost; // of the wanted levels, where the money buys none
    };
    static SecuredDouble GetBulkCost(Number a, Number b, int currentLevel, int levelCount, double discount);
    static std::int64_t GetMaxUpgrades(Number a, Number b, int currentLevel, Number money, double discount);
    static Upgrades GetUpgrades(Number a, Number b, int currentLevel, Number money, int maxLvls, double discount);
    static SecuredDouble GetBulkCost_Linear(Number a, Number b, int currentLevel, int levelCount, double discount);
    static std::int64_t GetMaxUpgrades_Linear(Number a, Number b, int currentLevel, Number money, double discount);
    static Upgrades GetUpgrades_Linear(Number a, Number b, int currentLevel, Number money, int maxLvls,
                                       double discount);
};
} // namespace Tovan

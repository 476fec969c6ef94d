#include "foundation/formula/Evaluators.h"

#include "foundation/Logger.h"

namespace Tovan::Formula {
// ---- any number of inputs ----
AbstractEvaluator::~AbstractEvaluator() {
    StopListening();
}
void AbstractEvaluator::StopListening() {
    for (const ParameterPtr& input : parameters) input->Changed.Remove(this, &AbstractEvaluator::Invalidate);
}
void AbstractEvaluator::Invalidate() {
    dirty = true;
    OnChanged();
}
void AbstractEvaluator::Add(const ParameterPtr& input) {
    if (std::find(parameters.begin(), parameters.end(), input) != parameters.end()) {
        Logger::Error<AbstractEvaluator>(this, "[{0}] already contains {1}", Description(), input->Description());
        return;
    }
    if (!CanDepend(*this, *input)) return;
    input->Changed.Add(this, &AbstractEvaluator::Invalidate);
    parameters.push_back(input);
    Invalidate();
}
void AbstractEvaluator::Remove(const ParameterPtr& input) {
    auto found = std::find(parameters.begin(), parameters.end(), input);
    if (found != parameters.end()) {
        input->Changed.Remove(this, &AbstractEvaluator::Invalidate);
        parameters.erase(found);
    }
    Invalidate();
}
void AbstractEvaluator::RemoveAll() {
    StopListening();
    parameters.clear();
    Invalidate();
}
SecuredDouble AbstractEvaluator::Evaluate() const {
    if (std::exchange(dirty, false)) value = Compute(value);
    return value;
}
void AbstractEvaluator::SetValue(SecuredDouble) {
    Logger::Error<AbstractEvaluator>(this, "Setting value for Evaluator is not allowed");
}
string AbstractEvaluator::ListInputs(string_view function) const {
    string text(function);
    for (const ParameterPtr& input : parameters)
        text += (&input == &parameters.front() ? "(" : ",") + input->Description();
    return text + (parameters.empty() ? "()" : ")");
}
vector<IParameter*> AbstractEvaluator::Inputs() const {
    vector<IParameter*> inputs;
    for (const ParameterPtr& input : parameters) inputs.push_back(input.get());
    return inputs;
}
void AbstractEvaluator::TakeInputs(const vector<ParameterPtr>& inputs) {
    for (const ParameterPtr& input : inputs) Add(input);
}

double SumEvaluator::Compute(double) const {
    double sum = 0;
    for (const ParameterPtr& input : Parameters()) sum += input->Value();
    return sum;
}
double SumStackEvaluator::Compute(double previous) const {
    return Parameters().empty() ? 1 : SumEvaluator::Compute(previous);
}
OneSumEvaluator::OneSumEvaluator(string_view name, double value)
    : SumEvaluator(name), oneParam(std::make_shared<Parameter>("Constant", value)) {
    Add(oneParam);
}
double SumInversedEvaluator::Compute(double) const {
    double sum = 0;
    for (const ParameterPtr& input : Parameters()) sum += 1 / double(input->Value());
    return sum;
}
double ProductEvaluator::Compute(double) const {
    double product = 1;
    for (const ParameterPtr& input : Parameters()) product *= input->Value();
    return product;
}
double AdaptProductEvaluator::Compute(double) const {
    double product = 1;
    for (const ParameterPtr& input : Parameters())
        if (double value = input->Value(); value > 1) product += value - 1;
    return product;
}
double AverageEvaluator::Compute(double) const {
    double sum = 0;
    for (const ParameterPtr& input : Parameters()) sum += input->Value();
    return Parameters().empty() ? 0 : sum / double(Parameters().size());
}
double NonZeroAverageEvaluator::Compute(double) const {
    double sum = 0, count = 0;
    for (const ParameterPtr& input : Parameters())
        if (double value = input->Value(); value != 0) {
            sum += value;
            ++count;
        }
    return count == 0 ? 0 : sum / count;
}
double FirstNonZeroEvaluator::Compute(double previous) const {
    for (const ParameterPtr& input : Parameters())
        if (double value = input->Value(); value != 0) return value;
    return previous;
}
double MinEvaluator::Compute(double) const {
    if (Parameters().empty()) return defaultValue;
    double least = std::numeric_limits<double>::max();
    for (const ParameterPtr& input : Parameters())
        if (double value = input->Value(); least > value) least = value;
    return least;
}
double MaxEvaluator::Compute(double) const {
    if (Parameters().empty()) return defaultValue;
    double most = std::numeric_limits<double>::lowest();
    for (const ParameterPtr& input : Parameters())
        if (double value = input->Value(); most < value) most = value;
    return most;
}

// ---- named inputs ----
TwoParamsEvaluator::TwoParamsEvaluator(string_view name, const ParameterPtr& a, const ParameterPtr& b) {
    this->name = name;
    SetA(a ? a : std::make_shared<Parameter>("A"));
    SetB(b ? b : std::make_shared<Parameter>("B"));
}
TwoParamsEvaluator::~TwoParamsEvaluator() {
    SetA(nullptr);
    SetB(nullptr);
}
string TwoParamsEvaluator::Description() const {
    return Engine::Format("{0} ({1}, A={2}, B={3})", name, ClassName(), a.Name(), b.Name());
}
vector<IParameter*> TwoParamsEvaluator::Inputs() const {
    return {a.Get().get(), b.Get().get()};
}
void TwoParamsEvaluator::TakeInputs(const vector<ParameterPtr>& inputs) {
    SetA(inputs.at(0));
    SetB(inputs.at(1));
}

TernaryEvaluator::TernaryEvaluator(string_view name, const ParameterPtr& condition, const ParameterPtr& a,
                                   const ParameterPtr& b) {
    this->name = name;
    SetCondition(condition);
    SetA(a);
    SetB(b);
}
TernaryEvaluator::~TernaryEvaluator() {
    SetCondition(nullptr);
    SetA(nullptr);
    SetB(nullptr);
}
SecuredDouble TernaryEvaluator::Value() const {
    return condition.Value() > double(0.00001f) ? a.Value() : b.Value();
}
void TernaryEvaluator::SetValue(SecuredDouble) {
    Logger::Error<TernaryEvaluator>(this, "{0}: setter is not allowed", name);
}
string TernaryEvaluator::Description() const {
    return Engine::Format("{0} ({1}, Condition = {2}, A={3}, B={4})", name, ClassName(), condition.Name(), a.Name(),
                          b.Name());
}
vector<IParameter*> TernaryEvaluator::Inputs() const {
    vector<IParameter*> inputs;
    for (const InputSlot* slot : {&condition, &a, &b})
        if (slot->Get()) inputs.push_back(slot->Get().get());
    return inputs;
}
void TernaryEvaluator::TakeInputs(const vector<ParameterPtr>& inputs) {
    SetCondition(inputs.at(0));
    SetA(inputs.at(1));
    SetB(inputs.at(2));
}
REGISTER_TYPE(TernaryEvaluator);

REGISTER_TYPE(SumEvaluator);
REGISTER_TYPE(SumStackEvaluator);
REGISTER_TYPE(OneSumEvaluator);
REGISTER_TYPE(SumInversedEvaluator);
REGISTER_TYPE(ProductEvaluator);
REGISTER_TYPE(AdaptProductEvaluator);
REGISTER_TYPE(AverageEvaluator);
REGISTER_TYPE(NonZeroAverageEvaluator);
REGISTER_TYPE(FirstNonZeroEvaluator);
REGISTER_TYPE(MinEvaluator);
REGISTER_TYPE(MaxEvaluator);
REGISTER_TYPE(SubtractEvaluator);
REGISTER_TYPE(DivEvaluator);
REGISTER_TYPE(PowEvaluator);
} // namespace Tovan::Formula

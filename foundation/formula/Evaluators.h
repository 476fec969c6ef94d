#pragma once
#include "foundation/formula/Parameter.h"

// Numbers that are computed from others.
namespace Tovan::Formula {
struct IEvaluator {
    virtual ~IEvaluator() = default;
    virtual SecuredDouble Evaluate() const = 0;
};

// Of any number of inputs, which come and go. It computes once after a change, when it is read.
class AbstractEvaluator : public IParameter, public IEvaluator {
public:
    ~AbstractEvaluator() override;
    void Add(const ParameterPtr& input);
    void Remove(const ParameterPtr& input);
    void RemoveAll();
    const vector<ParameterPtr>& Parameters() const { return parameters; }

    SecuredDouble Evaluate() const override;
    SecuredDouble Value() const override { return Evaluate(); }
    void SetValue(SecuredDouble value) override; // refused
    virtual string LongDescription() const { return Description(); }
    vector<IParameter*> Inputs() const override;
    void TakeInputs(const vector<ParameterPtr>& inputs) override;

protected:
    explicit AbstractEvaluator(string_view name) { this->name = name; }
    virtual double Compute(double previous) const = 0;
    string ListInputs(string_view function) const;

private:
    void Invalidate();
    void StopListening();
    vector<ParameterPtr> parameters;
    mutable bool dirty = true;
    mutable SecuredDouble value;
};

class SumEvaluator : public AbstractEvaluator {
public:
    explicit SumEvaluator(string_view name = {}) : AbstractEvaluator(name) {}
    string LongDescription() const override { return ListInputs("SUM"); }

protected:
    double Compute(double previous) const override;
};
class SumStackEvaluator : public SumEvaluator { // of none: 1
public:
    using SumEvaluator::SumEvaluator;

protected:
    double Compute(double previous) const override;
};
class OneSumEvaluator : public SumEvaluator { // begins with a number of its own
public:
    explicit OneSumEvaluator(string_view name = {}, double value = 1);
    SecuredDouble ConstValue() const { return oneParam->Value(); }
    void SetConstValue(SecuredDouble value) { oneParam->SetValue(value); }

private:
    ParameterPtr oneParam;
};
class SumInversedEvaluator : public AbstractEvaluator { // 1/a + 1/b ...
public:
    explicit SumInversedEvaluator(string_view name = {}) : AbstractEvaluator(name) {}
    string LongDescription() const override { return ListInputs("SUM_INVERSED"); }

protected:
    double Compute(double previous) const override;
};
class ProductEvaluator : public AbstractEvaluator {
public:
    explicit ProductEvaluator(string_view name = {}) : AbstractEvaluator(name) {}
    string LongDescription() const override { return ListInputs("Product"); }

protected:
    double Compute(double previous) const override;
};
class AdaptProductEvaluator : public AbstractEvaluator { // two doublings are three times as much, not four
public:
    explicit AdaptProductEvaluator(string_view name = {}) : AbstractEvaluator(name) {}
    string LongDescription() const override { return ListInputs("SUM"); }

protected:
    double Compute(double previous) const override;
};
class AverageEvaluator : public AbstractEvaluator {
public:
    explicit AverageEvaluator(string_view name = {}) : AbstractEvaluator(name) {}

protected:
    double Compute(double previous) const override;
};
class NonZeroAverageEvaluator : public AbstractEvaluator {
public:
    explicit NonZeroAverageEvaluator(string_view name = {}) : AbstractEvaluator(name) {}

protected:
    double Compute(double previous) const override;
};
class FirstNonZeroEvaluator : public AbstractEvaluator { // keeps its last result while all are 0
public:
    explicit FirstNonZeroEvaluator(string_view name = {}) : AbstractEvaluator(name) {}

protected:
    double Compute(double previous) const override;
};
class MinEvaluator : public AbstractEvaluator {
public:
    explicit MinEvaluator(string_view name = {}, double defaultValue = std::numeric_limits<double>::max())
        : AbstractEvaluator(name), defaultValue(defaultValue) {}
    string LongDescription() const override { return ListInputs("MIN"); }

protected:
    double Compute(double previous) const override;

private:
    SecuredDouble defaultValue;
};
class MaxEvaluator : public AbstractEvaluator {
public:
    explicit MaxEvaluator(string_view name = {}, double defaultValue = std::numeric_limits<double>::lowest())
        : AbstractEvaluator(name), defaultValue(defaultValue) {}
    string LongDescription() const override { return ListInputs("MAX"); }

protected:
    double Compute(double previous) const override;

private:
    SecuredDouble defaultValue;
};

// An input with a place of its own.
class InputSlot {
public:
    explicit InputSlot(IParameter& owner) : owner(owner) {}
    const ParameterPtr& Get() const { return input; }
    double Value() const { return input ? double(input->Value()) : 0; }
    string Name() const { return input ? input->Name() : ""; }
    template <class Owner> void Set(const ParameterPtr& other, void (Owner::*onChanged)()) {
        if (other && !CanDepend(owner, *other)) return;
        if (input) input->Changed.Remove(static_cast<Owner*>(&owner), onChanged);
        input = other;
        if (input) input->Changed.Add(static_cast<Owner*>(&owner), onChanged);
    }

private:
    IParameter& owner;
    ParameterPtr input;
};

// Of two named inputs, computed at each reading.
class TwoParamsEvaluator : public IParameter {
public:
    ~TwoParamsEvaluator() override;
    const ParameterPtr& A() const { return a.Get(); }
    const ParameterPtr& B() const { return b.Get(); }
    void SetA(const ParameterPtr& input) { a.Set(input, &TwoParamsEvaluator::OnInputChanged); }
    void SetB(const ParameterPtr& input) { b.Set(input, &TwoParamsEvaluator::OnInputChanged); }
    SecuredDouble Value() const override { return Compute(a.Value(), b.Value()); }
    void SetValue(SecuredDouble) override {}
    string Description() const override;
    vector<IParameter*> Inputs() const override;
    void TakeInputs(const vector<ParameterPtr>& inputs) override;

protected:
    TwoParamsEvaluator(string_view name, const ParameterPtr& a, const ParameterPtr& b);
    virtual double Compute(double a, double b) const = 0;

private:
    void OnInputChanged() { OnChanged(); }
    InputSlot a{*this}, b{*this};
};
class SubtractEvaluator : public TwoParamsEvaluator {
public:
    explicit SubtractEvaluator(string_view name = {}, const ParameterPtr& a = {}, const ParameterPtr& b = {})
        : TwoParamsEvaluator(name, a, b) {}

protected:
    double Compute(double a, double b) const override { return a - b; }
};
class DivEvaluator : public TwoParamsEvaluator {
public:
    explicit DivEvaluator(string_view name = {}, const ParameterPtr& a = {}, const ParameterPtr& b = {})
        : TwoParamsEvaluator(name, a, b) {}

protected:
    double Compute(double a, double b) const override { return a / b; }
};
class PowEvaluator : public TwoParamsEvaluator {
public:
    explicit PowEvaluator(string_view name = {}, const ParameterPtr& a = {}, const ParameterPtr& b = {})
        : TwoParamsEvaluator(name, a, b) {}

protected:
    double Compute(double a, double b) const override { return std::pow(a, b); }
};

// The first of two inputs while the condition is above 0, else the second.
class TernaryEvaluator : public IParameter {
public:
    explicit TernaryEvaluator(string_view name = {}, const ParameterPtr& condition = {}, const ParameterPtr& a = {},
                              const ParameterPtr& b = {});
    ~TernaryEvaluator() override;
    void SetCondition(const ParameterPtr& input) { condition.Set(input, &TernaryEvaluator::OnInputChanged); }
    void SetA(const ParameterPtr& input) { a.Set(input, &TernaryEvaluator::OnInputChanged); }
    void SetB(const ParameterPtr& input) { b.Set(input, &TernaryEvaluator::OnInputChanged); }
    SecuredDouble Value() const override;
    void SetValue(SecuredDouble value) override; // refused
    string Description() const override;
    vector<IParameter*> Inputs() const override;
    void TakeInputs(const vector<ParameterPtr>& inputs) override;

private:
    void OnInputChanged() { OnChanged(); }
    InputSlot condition{*this}, a{*this}, b{*this};
};
} // namespace Tovan::Formula

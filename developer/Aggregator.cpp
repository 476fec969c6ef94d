#include "developer/Aggregator.h"

#include <numeric>

#include "engine/drawing/Drawing.h"
#include "foundation/Logger.h"

namespace Tovan::tils {
using Engine::Material, Engine::Value, std::vector;

template <class Kind, class Total> static bool SumUp(const vector<Value>& values, const char* format) {
    vector<Kind> numbers;
    for (const Value& value : values)
        if (auto* number = value.If<Kind>()) numbers.push_back(*number);
    if (!numbers.empty()) Logger::Log<Aggregator>(format, std::accumulate(numbers.begin(), numbers.end(), Total()));
    return !numbers.empty();
}
void Aggregator::Sum(const vector<Value>& values) const {
    if (SumUp<int, std::int64_t>(values, "SUM(int) = {0}") || SumUp<float, float>(values, "SUM(float) = {0}") ||
        SumUp<double, double>(values, "SUM(double) = {0}"))
        return;
    Logger::Error<Aggregator>("Data Failed");
}
void Aggregator::SetQueue(const vector<Value>& values) const {
    for (const Value& each : values)
        if (auto* object = each.If<Engine::Ref<Engine::Object>>())
            if (auto* material = dynamic_cast<Material*>(object->Get()))
                Logger::Log<Aggregator>("{0} queue {1}", material->name, value);
}
void Aggregator::Describe(Engine::TypeBuilder<Aggregator>& type) {
    type.Base<Component>()
        .Field("value", &Aggregator::value)
        .Method("Sum", &Aggregator::Sum)
        .Method("SetQueue", &Aggregator::SetQueue);
}
REGISTER_TYPE(Aggregator);
} // namespace Tovan::tils

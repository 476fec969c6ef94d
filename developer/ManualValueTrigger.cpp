/*
 * Answers for hand-set values by category number, where the number is the place of the name in a
 * sorted list without duplicates. That list is built anew at each call, so adding or renaming a
 * category can shift the numbers of others.
 */
#include "developer/ManualValueTrigger.h"

#include <set>

#include "engine/types/Format.h"
#include "foundation/MasterTool.h"

using std::string, std::vector;

vector<string> ManualValueTrigger::CategoryNames() const {
    std::set<string> names;
    for (const Value& each : values) names.insert(each.category);
    return {names.begin(), names.end()};
}
double ManualValueTrigger::GetValue(int category) const {
    // The first entry of a category wins: with b=1, a=2, b=3 the names are a, b, and category 1
    // gives 1. A number outside the list makes at() throw.
    auto found = std::ranges::find(values, CategoryNames().at(std::size_t(category)), &Value::category);
    return found == values.end() ? -1 : found->value;
}
string ManualValueTrigger::GetDescription(int category, double value) const {
    return Engine::Format("Category {0}: {1}", category, value);
}
void ManualValueTrigger::TriggerAll() {
    for (int category = 0; category < int(CategoryNames().size()); ++category)
        ValueChanged(category, GetValue(category));
}
void ManualValueTrigger::Value::Describe(Engine::TypeBuilder<Value>& type) {
    type.Field("category", &Value::category).Field("value", &Value::value);
}
void ManualValueTrigger::Describe(Engine::TypeBuilder<ManualValueTrigger>& type) {
    type.Base<Asset>()
        .Base<IValueTrigger>()
        .Field("values", &ManualValueTrigger::values)
        .Method("TriggerAll", &ManualValueTrigger::TriggerAll)
        .Mark(Tovan::MasterTool::MethodAttribute{"", "Trigger All"});
}
REGISTER_TYPE(ManualValueTrigger);

#include "foundation/MasterTool.h"

#include "foundation/ObjectExtensions.h"

namespace Tovan::Helper {
void MasterTool::Setup() {
    Tools.clear();
    for (auto* provider : ObjectUtils::GetSceneObjectsOfType<IToolProvider>()) Tools.emplace_back(provider);
    std::ranges::stable_sort(Tools, {}, [](const auto& provider) { return provider->Order(); });
}

vector<MasterTool::ToolMethod> MasterTool::FindMethods(const Object& target) {
    vector<ToolMethod> tools;
    for (auto [method, attribute] : ReflectionUtils::GetAttributedMethods<MethodAttribute>(target.Type()))
        tools.push_back({attribute, method});
    std::ranges::stable_sort(tools, {}, [](const ToolMethod& tool) { return tool.attribute->order; });
    return tools;
}
vector<MasterTool::ToolMethod> MasterTool::GetMethods(const Object& target) const {
    bool isFound = std::ranges::any_of(Tools, [&](const auto& provider) { return provider.Whole() == &target; });
    return isFound ? FindMethods(target) : vector<ToolMethod>();
}

static double AverageOrder(const MasterTool::Group& group) {
    double sum = 0;
    for (const auto& tool : group.second) sum += tool.attribute->order;
    return sum / double(group.second.size());
}
vector<MasterTool::Group> MasterTool::GetGroups(const Object& target) const {
    vector<Group> groups;
    for (const ToolMethod& tool : GetMethods(target)) {
        auto group = std::ranges::find(groups, tool.attribute->group, &Group::first);
        if (group == groups.end()) group = groups.insert(group, {tool.attribute->group, {}});
        group->second.push_back(tool);
    }
    std::ranges::stable_sort(groups, {}, AverageOrder);
    return groups;
}
} // namespace Tovan::Helper

#include "developer/ToolList.h"

using namespace Tovan;
using std::string, std::vector;

// ---- the page ----
static vector<Tool> ToolsOf(Engine::Object& provider, const MasterTool::Group& group) {
    vector<Tool> tools;
    for (const auto& method : group.second)
        if (!method.attribute->gui || method.method->type == &Engine::RecordOf<string>())
            tools.push_back({&provider, method});
    return tools;
}
UI::ListData ToolList::Groups() const {
    vector<ToolGroup> groups;
    for (const auto& provider : shown)
        for (const auto& group : registry.GetGroups(*provider.Whole()))
            if (auto tools = ToolsOf(*provider.Whole(), group); !tools.empty())
                groups.push_back({provider->Label() + (group.first.empty() ? "" : ": " + group.first), tools});
    return UI::MakeListData(groups);
}
ToolList::Providers ToolList::Offering() const {
    Providers offering;
    std::ranges::copy_if(registry.Tools, std::back_inserter(offering),
                         [](const auto& provider) { return provider && provider->HasTarget(); });
    return offering;
}
void ToolList::Refresh() {
    if (Ready()) Cleanup();
    registry.Setup();
    shown = Offering();
    Setup({});
}
void ToolList::OnUpdate() {
    if (Offering() != shown) Refresh();
}
void ToolList::Describe(Engine::TypeBuilder<ToolList>& type) {
    type.Base<CanvasView>().Property("Groups", &ToolList::Groups);
}
REGISTER_TYPE(ToolList);

void ToolGroupView::Describe(Engine::TypeBuilder<ToolGroupView>& type) {
    type.Base<CanvasView>().Property("Name", &ToolGroupView::Name).Property("Tools", &ToolGroupView::Tools);
}
REGISTER_TYPE(ToolGroupView);

// ---- a button, or the text that stands in its place ----
string ToolButtonView::Label() const {
    return IsText() ? Data().method.Invoke(*Data().provider).As<string>() : Data().method.Label();
}
void ToolButtonView::Invoke() {
    Data().method.Invoke(*Data().provider);
}
void ToolButtonView::OnUpdate() {
    if (Ready() && IsText()) TriggerChanged(-1);
}
void ToolButtonView::Describe(Engine::TypeBuilder<ToolButtonView>& type) {
    type.Base<CanvasView>()
        .Property("IsText", &ToolButtonView::IsText)
        .Property("Label", &ToolButtonView::Label)
        .Method("Invoke", &ToolButtonView::Invoke);
}
REGISTER_TYPE(ToolButtonView);

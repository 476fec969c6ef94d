#include "ui/views/SplitTestConsole.h"

#include "foundation/CoroutineUtils.h"

namespace Tovan::SplitTest {
static UI::ListData OpenTests() {
    vector<Ref<SplitTest>> open;
    if (SplitTestManager::Instance)
        for (SplitTest* test : SplitTestManager::Instance->Tests())
            if (!test->finalized) open.emplace_back(test);
    return UI::MakeListData(open);
}
void SplitTestConsole::OnEnable() {
    constexpr float staysFor = 10; // seconds
    if (!tests) tests = OpenTests();
    list->Setup(tests);
    CoroutineUtils::Delay(*this, staysFor, [this] { object->SetActive(false); });
    TriggerChangedAll();
}
void SplitTestConsole::OnDisable() {
    if (list) list->Cleanup();
}
void SplitTestConsole::Describe(TypeBuilder<SplitTestConsole>& type) {
    type.Base<ProviderComponent>()
        .Field("list", &SplitTestConsole::list)
        .Property("Count", &SplitTestConsole::Count)
        .Method("Show", &SplitTestConsole::Show)
        .Mark(MasterTool::MethodAttribute{"", "Show"});
}
REGISTER_TYPE(SplitTestConsole);
} // namespace Tovan::SplitTest

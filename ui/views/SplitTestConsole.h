#pragma once
#include "app/SplitTest.h"
#include "foundation/MasterTool.h"
#include "ui/binding/Providers.h"
#include "ui/views/CanvasListView.h"

namespace Tovan::SplitTest {
// Shows developers for a few seconds which tests run, and with which variants.
class SplitTestConsole : public ProviderComponent, public MasterTool::IToolProvider {
public:
    Ref<UI::CanvasListView> list; // one row for each test
    void Show() { object->SetActive(true); }
    int Count() const { return tests ? tests->Count() : 0; }
    int Order() const override { return 60; }
    string Label() const override { return "Split tests"; }
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<SplitTestConsole>& type);

private:
    UI::ListData tests; // those of the first time
};
} // namespace Tovan::SplitTest

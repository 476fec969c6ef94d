#include "app/SplitTest.h"
#include "engine/ui/Graphics.h"
#include "ui/binding/StateSwitcher.h"
#include "ui/views/CanvasView.h"
#include "ui/views/Copies.h"

namespace Tovan::SplitTest {
// One split test, and which of its variants this installation has.
class SplittestView : public UI::CanvasView<Ref<SplitTest>> {
public:
    string Title() const { return Data() ? (Data()->RemoteConfigured ? "[R] " : "") + Data()->name : ""; }
    void Select(int) {} // only shows
    void Setup(Ref<SplitTest> test) override;
    const vector<string>& BindingFilters() const override;
    static void Describe(TypeBuilder<SplittestView>& type);

private:
    Ref<SceneObject> variantPrefab;
    UI::Copies variants;
};
void SplittestView::Setup(Ref<SplitTest> test) {
    CanvasView::Setup(test);
    variantPrefab->SetActive(false);
    auto shown = variants.Show<StateSwitcher>(test->variants.size(), *variantPrefab, *variantPrefab->parent->transform);
    for (std::size_t i = 0; i < shown.size(); ++i) {
        shown[i]->Switch(int(i) == test->ActiveVariantIndex); // at first its states still go by the template's name
        SceneObject& row = *shown[i]->object;
        row.name = row.GetBelow<Text>()->text = test->variants[i].name;
    }
    TriggerChanged(255);
}
const vector<string>& SplittestView::BindingFilters() const {
    static const vector<string> filters{"default"};
    return filters;
}
void SplittestView::Describe(TypeBuilder<SplittestView>& type) {
    type.Base<CanvasView>()
        .Field("variantPrefab", &SplittestView::variantPrefab)
        .Property("Title", &SplittestView::Title)
        .Method("Select", &SplittestView::Select);
}
REGISTER_TYPE(SplittestView);
} // namespace Tovan::SplitTest

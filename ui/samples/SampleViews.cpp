#include "ui/samples/SampleViews.h"

#include <cmath>

#include "engine/assets/Assets.h"
#include "engine/objects/Time.h"
#include "engine/types/Format.h"

namespace Tovan::Sample::UI {
ListData HeaderCanvas::CurrencyData() const {
    return Tovan::UI::MakeListData<string>({"vq_currency_cash", "vq_currency_soft", "vq_currency_premium"});
}
void HeaderCanvas::Describe(TypeBuilder<HeaderCanvas>& type) {
    type.Base<CanvasView>().Property("CurrencyData", &HeaderCanvas::CurrencyData);
}
float CanvasCurrencyView::Amount() const {
    return std::nearbyint(Random::Range(0.f, 150.f) * 10) / 10;
}
void CanvasCurrencyView::Describe(TypeBuilder<CanvasCurrencyView>& type) {
    type.Base<CanvasView>()
        .Property("CurrencyId", &CanvasCurrencyView::CurrencyId)
        .Property("Amount", &CanvasCurrencyView::Amount);
}

Ref<Sprite> CanvasGoalView::Icon() const {
    return Assets::Load<Sprite>("Sprites/cat");
}
void CanvasGoalView::TriggerChanged(span<const string> filters) {
    TriggerChanged(DataProviderExtension::GetFilters(*this, filters));
}
const vector<string>& CanvasGoalView::BindingFilters() const {
    static const vector<string> filters{"Static", "Upgrade", "Progress"};
    return filters;
}
void CanvasGoalView::Describe(TypeBuilder<CanvasGoalView>& type) {
    type.Base<Component>()
        .Base<IDataProvider>()
        .Property("Ready", &CanvasGoalView::Ready, &CanvasGoalView::SetReady)
        .Property("Icon", &CanvasGoalView::Icon)
        .Property("Description", &CanvasGoalView::Description);
}

void SimpleCanvasViewData::GenerateData() {
    GenerateName();
    GenerateValue();
}
void SimpleCanvasViewData::GenerateName() {
    Name = Format("Text {0:0}", Random::Range(0.f, 1000.f));
    NameChanged();
}
void SimpleCanvasViewData::GenerateValue() {
    Value = Random::Range(0.f, 100.f);
    ValueChanged();
}
void SimpleCanvasView::DoSetup() {
    CanvasView::DoSetup();
    Data()->NameChanged.Add(this, &SimpleCanvasView::OnName);
    Data()->ValueChanged.Add(this, &SimpleCanvasView::OnValue);
}
void SimpleCanvasView::DoCleanup() {
    CanvasView::DoCleanup();
    Data()->NameChanged.Remove(this, &SimpleCanvasView::OnName);
    Data()->ValueChanged.Remove(this, &SimpleCanvasView::OnValue);
}
float SimpleCanvasView::FloatValue() const {
    return Random::Range(0.f, 100.f);
}
const vector<string>& SimpleCanvasView::BindingFilters() const {
    static const vector<string> filters{"Name", "Value"};
    return filters;
}
void SimpleCanvasView::Describe(TypeBuilder<SimpleCanvasView>& type) {
    type.Base<CanvasView>()
        .Property("Text", &SimpleCanvasView::Text)
        .Property("FloatValue", &SimpleCanvasView::FloatValue);
}
void CanvasViewTest::DoSetup() {
    CanvasView::DoSetup();
    simpleCanvasViewData = std::make_shared<SimpleCanvasViewData>();
}
void CanvasViewTest::Describe(TypeBuilder<CanvasViewTest>& type) {
    type.Base<CanvasView>().Field("SimpleCanvasViewData", &CanvasViewTest::simpleCanvasViewData);
}

REGISTER_TYPE(DummyCanvasView);
REGISTER_TYPE(FloatCanvasView);
REGISTER_TYPE(HeaderCanvas);
REGISTER_TYPE(CanvasCurrencyView);
REGISTER_TYPE(CanvasGoalView);
REGISTER_TYPE(SimpleCanvasView);
REGISTER_TYPE(CanvasViewTest);
} // namespace Tovan::Sample::UI

// Popups with long lists: opening them, and what a bound value costs.
#include <benchmark/benchmark.h>

#include "engine/assets/TreeReader.h"
#include "engine/ui/Canvases.h"
#include "engine/ui/Widgets.h"
#include "ui/popups/PopupController.h"
#include "ui/popups/PopupLife.h"
#include "ui/views/CanvasListView.h"

using namespace Tovan;

namespace Bench {
class OfferView : public UI::CanvasView<int> { // bound like a row of the upgrades
public:
    string Name() const { return "Offer " + std::to_string(Data()); }
    string Info() const { return "Walk faster, everywhere"; }
    string Cost() const { return std::to_string(Data() * 10 + change); }
    bool IsOpen() const { return Data() % 2; }
    int change = 0;
    static void Describe(TypeBuilder<OfferView>& type) {
        type.Base<CanvasView>()
            .Property("Name", &OfferView::Name)
            .Property("Info", &OfferView::Info)
            .Property("Cost", &OfferView::Cost)
            .Property("IsOpen", &OfferView::IsOpen);
    }
};
REGISTER_TYPE(OfferView);
class OffersPopup : public UI::Popup<UI::DummyData> {
public:
    UI::ListData Offers() const {
        vector<int> offers(60);
        for (int i = 0; i < 60; ++i) offers[std::size_t(i)] = i;
        return UI::MakeListData(offers);
    }
    static void Describe(TypeBuilder<OffersPopup>& type) {
        type.Base<PopupView>().Property("Offers", &OffersPopup::Offers);
    }
};
REGISTER_TYPE(OffersPopup);
class OffersCanvas : public UI::BasePopupController {
public:
    static void Describe(TypeBuilder<OffersCanvas>& type) { type.Base<BasePopupController>(); }
};
REGISTER_TYPE(OffersCanvas);

constexpr const char* screen = R"({ "name": "Canvas", "dock": "fill", "Canvas": {}, "children": [
    { "name": "Popups", "dock": "fill", "CanvasGroup": {}, "PopupContainer": {}, "SuperImage": {}, "OffersCanvas": { "popups": [
        { "template": "Widgets/Popup", "name": "Offers", "OffersPopup": {}, "children": [
            { "name": "List", "size": [832, 980], "ScrollView": "vertical", "children": [
                { "name": "Rows", "dock": "fill top", "data": "Offers", "Column": { "gap": 20 }, "CanvasListView": { "itemTemplate":
                    { "name": "Row", "size": [832, 196], "Image": "Textures/UI/Panels/card", "OfferView": {}, "children": [
                        { "name": "Tile", "dock": "left", "size": [148, 148], "Image": "Textures/UI/Panels/round", "children": [ { "name": "Icon", "size": [120, 120], "Image": "Textures/Upgrades/bag" } ] },
                        { "name": "Texts", "dock": "left", "at": [196, 0], "size": [362, 0], "Column": { "gap": 2 }, "children": [
                            { "name": "Name", "size": [362, 52], "Text": { "style": "name" }, "bind": { "text": "Name" } },
                            { "name": "Info", "size": [362, 0], "Text": { "style": "note" }, "bind": { "text": "Info" } } ] },
                        { "name": "Price", "dock": "right", "size": [236, 116], "Image": {}, "click": "Close", "children": [
                            { "name": "Ready", "dock": "fill", "Image": "Textures/UI/Buttons/green", "bind": { "active": "IsOpen" } },
                            { "name": "TooDear", "dock": "fill", "Image": "Textures/UI/Buttons/grey", "bind": { "active": "!IsOpen" } },
                            { "name": "Cost", "dock": "fill", "Text": { "style": "button" }, "bind": { "text": "Cost" } } ] } ] } } } ] } ] } ] } } ] })";

struct Stage : ILogSink {
    Stage() {
        UseLog(this);
        Node tree = ParseJson(screen);
        popups = Hang(std::move(TreeReader("screen").ReadObjects(tree).front()), nullptr)->GetBelow<OffersCanvas>();
        popups->Setup({});
    }
    ~Stage() override { UseLog(nullptr); }
    void Write(LogLevel, string_view, const Object*) override {}
    void Open() {
        popups->Show<OffersPopup>(UI::DummyData());
        world.Part<Canvases>().Step(); // laid out
    }
    void Close() {
        popups->DismissAll();
        world.Part<Canvases>().Step();
    }
    World world;
    OffersCanvas* popups;
};
} // namespace Bench
using namespace Bench;

static void SixtyRowsOpenFirst(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        auto stage = std::make_unique<Stage>();
        state.ResumeTiming();
        stage->Open();
        state.PauseTiming();
        stage.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(SixtyRowsOpenFirst)->Unit(benchmark::kMillisecond);

static void SixtyRowsOpenAgain(benchmark::State& state) {
    Stage stage;
    stage.Open();
    for (auto _ : state) {
        state.PauseTiming();
        stage.Close();
        stage.world.Frame(1 / 60.f);
        state.ResumeTiming();
        stage.Open();
    }
}
BENCHMARK(SixtyRowsOpenAgain)->Unit(benchmark::kMillisecond);

static void BoundValueChanges(benchmark::State& state) { // up to the widget that shows it
    Stage stage;
    stage.Open();
    auto* row = stage.popups->object->GetBelow<OfferView>();
    for (auto _ : state) {
        ++row->change;
        row->TriggerChanged(UI::CanvasViewCore::Progress);
    }
}
BENCHMARK(BoundValueChanges)->Unit(benchmark::kMicrosecond);

static void OpenListIsDragged(benchmark::State& state) {
    Stage stage;
    stage.Open();
    for (int i = 0; i < 60; ++i) stage.world.Frame(1 / 60.f);
    auto* list = stage.popups->object->GetBelow<ScrollView>();
    float place = 0;
    for (auto _ : state) {
        list->SetNormalized({0, place = place < 1 ? place + 0.01f : 0});
        stage.world.Frame(1 / 60.f);
    }
}
BENCHMARK(OpenListIsDragged)->Unit(benchmark::kMillisecond);

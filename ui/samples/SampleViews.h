#pragma once
#include "engine/drawing/Pictures.h"
#include "ui/views/CanvasListView.h"

// How views, providers and binders fit together. No screen of the game uses these.
namespace Tovan::Sample::UI {
using Tovan::UI::CanvasView, Tovan::UI::DummyData, Tovan::UI::ListData;

// The smallest views: binders below them read "Data".
class DummyCanvasView : public CanvasView<DummyData> {
public:
    static void Describe(TypeBuilder<DummyCanvasView>& type) { type.Base<CanvasView>(); }
};
class FloatCanvasView : public CanvasView<float> {
public:
    static void Describe(TypeBuilder<FloatCanvasView>& type) { type.Base<CanvasView>(); }
};

// A list of counters: the header gives the list its data, and the list each row its item.
class HeaderCanvas : public CanvasView<DummyData> {
public:
    ListData CurrencyData() const;
    static void Describe(TypeBuilder<HeaderCanvas>& type);
};
class CanvasCurrencyView : public CanvasView<string> {
public:
    const string& CurrencyId() const { return Data(); }
    float Amount() const;
    static void Describe(TypeBuilder<CanvasCurrencyView>& type);
};

// A provider that isn't a view: what changes always is told every frame.
class CanvasGoalView : public Component, public virtual IDataProvider {
public:
    enum BindingFilterEnum { Static = 1, Upgrade = 2, Progress = 4 };
    Ref<Sprite> Icon() const;
    string Description() const { return "This is a goal!"; }
    void TriggerChanged(int mask) { DataChanged(this, mask); }
    void TriggerChanged(span<const string> filters);

    bool Ready() const override { return ready; }
    void SetReady(bool on) { ready = on; }
    const TypeRecord* GetDataType() const override { return &Type(); }
    Value GetData() override { return this; }
    const vector<string>& BindingFilters() const override;
    void OnUpdate() override { TriggerChanged(Progress); }
    static void Describe(TypeBuilder<CanvasGoalView>& type);

private:
    bool ready = false;
};

// A model that tells its own changes, the view that hands them to its binders, and the view above that makes the model.
struct SimpleCanvasViewData {
    string Name;
    float Value = 0;
    Event<> NameChanged, ValueChanged;
    SimpleCanvasViewData() { GenerateData(); }
    void GenerateData();
    void GenerateName();
    void GenerateValue();
};
using SimpleModel = std::shared_ptr<SimpleCanvasViewData>;
class SimpleCanvasView : public CanvasView<SimpleModel> {
public:
    enum Filters { Name = 1, Value = 2 };
    string Text() const { return Data()->Name; }
    float FloatValue() const;
    const vector<string>& BindingFilters() const override;
    static void Describe(TypeBuilder<SimpleCanvasView>& type);

protected:
    void DoSetup() override;
    void DoCleanup() override;

private:
    void OnName() { TriggerChanged(Name); }
    void OnValue() { TriggerChanged(Value); }
};
class CanvasViewTest : public CanvasView<DummyData> {
public:
    SimpleModel simpleCanvasViewData;
    void OnEnable() override { Setup({}); }
    void OnDisable() override { Cleanup(); }
    static void Describe(TypeBuilder<CanvasViewTest>& type);

protected:
    void DoSetup() override;
};
} // namespace Tovan::Sample::UI

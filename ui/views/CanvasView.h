#pragma once
#include "app/ActionService.h"
#include "ui/views/View.h"

namespace Tovan::UI {
class CanvasViewCore;

// A child view, and the property of its parent that it is set up with. A child that fails is logged: the others go on.
struct SubviewHolder {
    string property;
    Ref<CanvasViewCore> subview;
    const Member* subviewDataProperty = nullptr; // found at every set-up

    void Construct(const CanvasViewCore& parent);
    void Setup(const CanvasViewCore& parent);
    void Cleanup();
    static void Describe(TypeBuilder<SubviewHolder>& type);
};

// What all canvas views share, whatever their data. Binders read a view's own members: its Data, and every property
// that it computes.
class CanvasViewCore : public Kz::Framework::KzMono, public virtual IViewBase, public virtual ICanvasElement {
public:
    enum BindingFilterEnum { Static = 1, Upgrade = 2, Progress = 4 };
    string elementID;
    vector<SubviewHolder> subviews;

    void Cleanup() override;
    void ResetSubviews() override;
    void TriggerChanged(int mask); // one or more filters, -1 for all
    void TriggerChanged(span<const string> filters);
    template <class TView> TView* FindSubView() const; // among its direct subviews

    DummyData NoData() const { return {}; }
    bool Ready() const override { return ready; }
    const TypeRecord* GetDataType() const override { return &Type(); }
    Value GetData() override { return this; }
    const vector<string>& BindingFilters() const override;

    const string& ElementID() const override { return elementID; }
    Transform* ElementTransform() override { return transform; }
    bool Enabled() const override { return object->ActiveInHierarchy(); }
    void SetEnabled(bool on) override { object->SetActive(on); }
    bool Interactable() const override { return Enabled(); }
    void SetInteractable(bool on) override { SetEnabled(on); }
    ICanvasElement* Parent() override;
    vector<ICanvasElement*> Children() override;
    ICanvasElement* GetChild(string_view path) override;

    bool FeedFrom(const string& property); // another member of the view above; empty: set up by code alone
    void OnRead() override;                // the view above sets it up with its DummyData
    void OnDestroy() override;
    static void Describe(TypeBuilder<CanvasViewCore>& type);

protected:
    virtual void Construct();
    virtual void DoSetup() {}
    virtual void DoCleanup() {}
    // Calls an operation of the view at each of these actions, until its clean-up. For Setup and DoSetup:
    //     Hear<UpgradeAction, PlacePieceAction>(&PriceTag::Refresh);
    template <class... Actions, class View, class... Data> void Hear(void (View::*listener)(Data...));
    void SetupSubviews();
    void CleanupSubviews();
    void FinishSetup();

private:
    friend class PopupLife;
    bool ready = false;
    vector<function<void()>> endHearing;
};
template <class... Actions, class View, class... Data> void CanvasViewCore::Hear(void (View::*listener)(Data...)) {
    auto* view = static_cast<View*>(this);
    auto* actions = Get<Kz::IActionService>();
    (actions->Subscribe<Actions>(view, listener), ...);
    endHearing.push_back([=, this] {
        if (auto* still = Get<Kz::IActionService>())
            (still->Unsubscribe<Actions>(view, listener), ...); // else the app ends
    });
}

// The data-bound view on which every screen element is built. A derived view extends Setup and Cleanup, or the hooks
// DoSetup and DoCleanup, and calls the base's.
template <class TData> class CanvasView : public CanvasViewCore, public virtual ICanvasView<TData> {
public:
    const TData& Data() const override { return data; }
    void SetData(TData value) override { data = std::move(value); }
    void Setup(TData value) override {
        Construct();
        data = std::move(value);
        DoSetup();
        FinishSetup();
    }
    const TypeRecord& DataType() const override { return RecordOf<TData>(); }
    void SetupWith(const Value& value) override { Setup(value.As<TData>()); }

    static void Describe(TypeBuilder<CanvasView>& type) {
        type.template Base<CanvasViewCore>().Property("Data", &CanvasView::Data);
    }

private:
    TData data{};
};

template <class TView> TView* CanvasViewCore::FindSubView() const {
    for (const SubviewHolder& holder : subviews)
        if (holder.subview)
            if (TView* view = holder.subview->object->Get<TView>()) return view;
    return nullptr;
}
} // namespace Tovan::UI

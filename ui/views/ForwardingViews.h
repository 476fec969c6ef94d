#pragma once
#include "foundation/Logger.h"
#include "ui/views/CanvasView.h"

// Views that hand their data to others.
namespace Tovan::UI {
// Shows the one of its views that takes the kind of data it has.
template <class TData> class CanvasMediatorView : public CanvasView<TData> {
public:
    vector<Ref<CanvasViewCore>> mediatedViews;
    CanvasViewCore* CurrentView() const { return currentView.Get(); }
    void UpdateMediating(Value = {}) { // after other data came
        CanvasViewCore* candidate = FindCandidateView();
        if (candidate == currentView.Get()) return;
        if (currentView) {
            currentView->Cleanup();
            HandleNonMediatedView(*currentView);
        }
        currentView = candidate;
        if (!candidate) {
            Logger::Error("CanvasMediatorView", "({0}) No view to handle data of type {1}", this->object->name,
                          RecordOf<TData>().fullName);
            return;
        }
        candidate->object->SetActive(true);
        candidate->SetupWith(Concrete(this->Data()));
    }
    static void Describe(TypeBuilder<CanvasMediatorView>& type) {
        type.template Base<CanvasView<TData>>()
            .Field("mediatedViews", &CanvasMediatorView::mediatedViews)
            .Method("UpdateMediating", &CanvasMediatorView::UpdateMediating);
    }

protected:
    virtual CanvasViewCore* FindCandidateView() { // the first that fits
        const Value data = Concrete(this->Data());
        const TypeRecord* type = data.Type();
        CanvasViewCore* candidate = nullptr;
        for (auto& view : mediatedViews) {
            if (!view || !type || !Takes(view->DataType(), *type)) continue;
            if (candidate)
                Logger::Error("CanvasMediatorView", "({0}) Found multiple candidate views for data of type {1}",
                              this->object->name, RecordOf<TData>().fullName);
            else
                candidate = view.Get();
        }
        return candidate;
    }
    virtual void HandleNonMediatedView(CanvasViewCore& view) { view.object->SetActive(false); }
    void DoSetup() override {
        CanvasView<TData>::DoSetup();
        for (auto& view : mediatedViews)
            if (view) HandleNonMediatedView(*view);
        currentView = nullptr;
        UpdateMediating();
    }
    void DoCleanup() override {
        CanvasView<TData>::DoCleanup();
        if (currentView) currentView->Cleanup();
    }

private:
    Ref<CanvasViewCore> currentView;
};

// Hands its data on while a condition holds, and hides the other view else.
template <class TData> class CanvasProxyView : public CanvasView<TData> {
public:
    Ref<CanvasViewCore> proxiedView;
    virtual bool ShouldProxy() const { return false; }
    void UpdateProxying(Value = {}) {
        auto* view = dynamic_cast<IView<TData>*>(proxiedView.Get());
        if (!view) return;
        if (view->Ready()) view->Cleanup();
        if (!ShouldProxy()) return HandleNoProxy();
        proxiedView->object->SetActive(true);
        view->Setup(this->Data());
    }
    static void Describe(TypeBuilder<CanvasProxyView>& type) {
        type.template Base<CanvasView<TData>>()
            .Field("proxiedView", &CanvasProxyView::proxiedView)
            .Method("UpdateProxying", &CanvasProxyView::UpdateProxying);
    }

protected:
    virtual void HandleNoProxy() { proxiedView->object->SetActive(false); }
    void DoSetup() override {
        CanvasView<TData>::DoSetup();
        if (!dynamic_cast<IView<TData>*>(proxiedView.Get()))
            Logger::Error("CanvasProxyView", "{0} cannot accept data of type {1}",
                          proxiedView ? proxiedView->object->name : "", RecordOf<TData>().fullName);
        UpdateProxying();
    }
    void DoCleanup() override {
        CanvasView<TData>::DoCleanup();
        if (proxiedView && proxiedView->Ready()) proxiedView->Cleanup();
    }
};
} // namespace Tovan::UI

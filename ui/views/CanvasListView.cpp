#include "ui/views/CanvasListView.h"

#include "engine/ui/Layout.h"
#include "foundation/Logger.h"

namespace Tovan::UI {
bool CanvasListView::Accepts(const ICanvasListViewData& data) const {
    if (!itemTemplate) {
        Logger::Error<CanvasListView>("Item template is not a view ({0})", object->name);
        return false;
    }
    const TypeRecord &accepted = itemTemplate->DataType(), &given = data.ElementType();
    if (Takes(accepted, given)) return true;
    Logger::Error<CanvasListView>("DataType {0} is not compatible with {1} ({2})", accepted.fullName, given.fullName,
                                  object->name);
    return false;
}
void CanvasListView::Setup(ListData data) {
    CanvasView::Setup(data);
    if (staticChildrenCount < 0) staticChildrenCount = transform->ChildCount();
    if (!data || !Accepts(*data)) return;
    std::exception_ptr failure;
    try {
        for (int i = 0; i < data->Count(); ++i) AddRow(data->Get(i));
    } catch (...) {
        failure = std::current_exception(); // the list stays whole
    }
    PlaceRows();
    for (auto& row : cachedDynamicViews) row->object->SetActive(false);
    if (auto* rectangle = dynamic_cast<RectTransform*>(transform)) Layout::MarkDirty(*rectangle);
    if (failure) std::rethrow_exception(failure);
}
void CanvasListView::AddRow(const Value& item) {
    if (cachedDynamicViews.empty()) {
        auto copy = Twin(*itemTemplate->object); // hung in inactive: its number and its item come first
        copy->SetActive(false);
        cachedDynamicViews.emplace_back(Hang(std::move(copy), object)->Get<CanvasViewCore>());
    }
    Ref<CanvasViewCore> row = cachedDynamicViews.front();
    row->object->SetActive(true);
    row->object->name = itemTemplate->object->name + " (" + std::to_string(dynamicViews.size() + 1) + ")";
    row->SetupWith(item); // one that fails waits on
    cachedDynamicViews.pop_front();
    dynamicViews.push_back(row);
}
void CanvasListView::PlaceRows() {
    int first = keepStaticChildrenOnTop ? staticChildrenCount : 0;
    for (std::size_t i = 0; i < dynamicViews.size(); ++i) dynamicViews[i]->transform->SetSiblingIndex(first + int(i));
}
void CanvasListView::Cleanup() {
    CanvasView::Cleanup();
    for (auto& row : dynamicViews) {
        row->Cleanup();
        cachedDynamicViews.push_back(row);
    }
    dynamicViews.clear();
}
void CanvasListView::Describe(TypeBuilder<CanvasListView>& type) {
    type.Base<CanvasView<ListData>>()
        .Field("itemTemplate", &CanvasListView::itemTemplate)
        .Field("keepStaticChildrenOnTop", &CanvasListView::keepStaticChildrenOnTop);
}
REGISTER_TYPE(CanvasListView);
} // namespace Tovan::UI

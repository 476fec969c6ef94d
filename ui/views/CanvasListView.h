#pragma once
#include <deque>

#include "ui/views/CanvasView.h"

namespace Tovan::UI {
// What a list shows, whatever its items are.
struct ICanvasListViewData {
    virtual ~ICanvasListViewData() = default;
    virtual const TypeRecord& ElementType() const = 0;
    virtual int Count() const = 0;
    virtual Value Get(int i) const = 0;
};
using ListData = std::shared_ptr<ICanvasListViewData>;
template <class TData> struct SimpleCanvasListViewData : ICanvasListViewData {
    explicit SimpleCanvasListViewData(vector<TData> items) : items(std::move(items)) {}
    const vector<TData> items;
    const TypeRecord& ElementType() const override { return RecordOf<TData>(); }
    int Count() const override { return int(items.size()); }
    Value Get(int i) const override { return items[std::size_t(i)]; }
};
template <class TData> ListData MakeListData(vector<TData> items) {
    return std::make_shared<SimpleCanvasListViewData<TData>>(std::move(items));
}

// Shows one row for each item. Rows are copies of a template, and are used again: Cleanup and Setup refresh a list.
class CanvasListView : public CanvasView<ListData> {
public:
    Ref<CanvasViewCore> itemTemplate;
    bool keepStaticChildrenOnTop = true;
    const vector<Ref<CanvasViewCore>>& DynamicViews() const { return dynamicViews; }

    void Setup(ListData data) override;
    void Cleanup() override;
    static void Describe(TypeBuilder<CanvasListView>& type);

private:
    bool Accepts(const ICanvasListViewData& data) const;
    void AddRow(const Value& item);
    void PlaceRows();
    vector<Ref<CanvasViewCore>> dynamicViews;
    std::deque<Ref<CanvasViewCore>> cachedDynamicViews; // cleaned up, waiting for their next item
    int staticChildrenCount = -1;
};
} // namespace Tovan::UI

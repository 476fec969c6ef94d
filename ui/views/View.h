#pragma once
#include "ui/binding/DataProvider.h"

namespace Tovan::UI {
// The data of views that need none.
struct DummyData {
    static void Describe(TypeBuilder<DummyData>&) {}
};

// Any view, whatever its data: how a parent or a list sets up views that it doesn't know.
struct IViewBase : virtual IDataProvider {
    virtual const TypeRecord& DataType() const = 0;
    virtual void SetupWith(const Value& data) = 0; // a value of another type: an exception
    virtual void Cleanup() = 0;
    virtual void ResetSubviews() = 0;
};
bool Takes(const TypeRecord& viewData, const TypeRecord& given); // whether such a view can show such a value

template <class TData> struct IView : virtual IViewBase {
    virtual const TData& Data() const = 0;
    virtual void SetData(TData data) = 0; // raises nothing
    virtual void Setup(TData data) = 0;
};

// An element of a screen that can be addressed by its id.
struct ICanvasElement {
    virtual ~ICanvasElement() = default;
    virtual const string& ElementID() const = 0;
    virtual Transform* ElementTransform() = 0;
    virtual bool Enabled() const = 0; // with all that it hangs on
    virtual void SetEnabled(bool on) = 0;
    virtual bool Interactable() const = 0;
    virtual void SetInteractable(bool on) = 0;
    virtual ICanvasElement* Parent() = 0;
    virtual vector<ICanvasElement*> Children() = 0;
    virtual ICanvasElement* GetChild(string_view path) = 0; // ids of direct children, joined by slashes
};
template <class TData> struct ICanvasView : virtual IView<TData>, virtual ICanvasElement {};
} // namespace Tovan::UI

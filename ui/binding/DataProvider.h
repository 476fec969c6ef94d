#pragma once
#include "engine/objects/Event.h"
#include "ui/Names.h"

namespace Tovan {
// A source of bound data: views, and the provider components. Binders read members of what GetData answers.
struct IDataProvider {
    IDataProvider() = default;
    IDataProvider(const IDataProvider&) = delete;
    IDataProvider& operator=(const IDataProvider&) = delete;
    virtual ~IDataProvider() = default;
    Event<IDataProvider*, int> DataChanged; // the mask says what: bit i stands for filter i, -1 for all
    virtual bool Ready() const = 0;
    virtual const TypeRecord* GetDataType() const = 0; // the same from the first binder on
    virtual Value GetData() = 0;
    virtual const vector<string>& BindingFilters() const = 0;
};

struct DataProviderExtension {
    static int GetFilters(const IDataProvider& provider, span<const string> filters); // unknown names add nothing
};
} // namespace Tovan

#include "ui/binding/DataProvider.h"

#include <algorithm>

namespace Tovan {
int DataProviderExtension::GetFilters(const IDataProvider& provider, span<const string> filters) {
    const auto& known = provider.BindingFilters();
    unsigned mask = 0;
    for (const string& filter : filters) {
        auto found = std::find(known.begin(), known.end(), filter);
        if (found != known.end()) mask |= 1u << ((found - known.begin()) % 32);
    }
    return int(mask);
}
} // namespace Tovan

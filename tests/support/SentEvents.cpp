#include "tests/support/SentEvents.h"

#include <algorithm>
#include <fstream>

#include "platform/Services.h"
#include "platform/local/Analytics.h"

std::vector<std::string> SentEvents(Platform::Services& services, std::string_view service) {
    static_cast<Platform::LocalGeneralAnalytics&>(*services.generalAnalytics).events->Flush();
    std::ifstream file(services.options.data / "analytics.txt");
    std::vector<std::string> events;
    for (std::string line; std::getline(file, line);) {
        std::size_t name = line.find('\t') + 1, event = line.find('\t', name) + 1;
        if (std::string_view(line).substr(name, event - name - 1) != service) continue;
        line.erase(0, event);
        std::ranges::replace(line, '\t', ' ');
        events.push_back(line);
    }
    return events;
}

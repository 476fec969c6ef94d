#pragma once
#include <string>
#include <vector>

namespace Platform {
struct Services;
}
// What an analytics service was told, from the file in which that is recorded: "level_start level=1
// level_mode=tutorial".
std::vector<std::string> SentEvents(Platform::Services& services, std::string_view service = "general");

#pragma once
#include <algorithm>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {
// Stands for a file while the files that it needs are read. One that leads back to itself, by whatever detour, has no
// end.
class OpenFile {
public:
    explicit OpenFile(std::string_view path) : isCircle(std::find(open.begin(), open.end(), path) != open.end()) {
        open.emplace_back(path);
    }
    ~OpenFile() { open.pop_back(); }
    OpenFile(const OpenFile&) = delete;
    const bool isCircle;

private:
    static inline std::vector<std::string> open;
};
} // namespace Engine

#pragma once
#include <memory>
#include <utility>

namespace Tovan {
// Keeps a SharedSwitch on while it lives; so does each of its copies. Set it to null to let go earlier.
using Hold = std::shared_ptr<const void>;

// Something of the whole game that several may want at once: it is on as long as anybody keeps a Hold of it.
class SharedSwitch {
public:
    SharedSwitch() = default;
    explicit SharedSwitch(void (*turned)(bool on)) : turned(turned) {}

    [[nodiscard]] Hold Keep() {
        if (count++ == 0 && turned) turned(true);
        return {this, [this](const void*) {
                    if (--count == 0 && turned) turned(false);
                }};
    }
    operator int() const { return count; } // how many want it

private:
    int count = 0;
    void (*turned)(bool on) = nullptr;
};
} // namespace Tovan

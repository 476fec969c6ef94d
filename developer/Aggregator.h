#pragma once
#include "engine/Engine.h"

namespace Tovan::tils {
// Writes what a list of things has in common into the log.
class Aggregator : public Engine::Component {
public:
    int value = 0;
    void Sum(const std::vector<Engine::Value>& values) const;      // of the first kind of number that is there
    void SetQueue(const std::vector<Engine::Value>& values) const; // only told: the renderer sorts by itself
    static void Describe(Engine::TypeBuilder<Aggregator>& type);
};
} // namespace Tovan::tils

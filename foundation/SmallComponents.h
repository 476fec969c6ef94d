#pragma once
#include "engine/Engine.h"

namespace Tovan {
struct IEscapeResponder {
    virtual ~IEscapeResponder() = default;
    virtual bool HandleEscape() = 0; // true: nobody else is asked
};

// Offers the back key to a chain of responders, in order.
class EscapePropagator : public Engine::Component {
public:
    std::vector<Engine::Ref<Engine::Component>> responders; // others than IEscapeResponders are passed over
    std::vector<Engine::Ref<IEscapeResponder>> Responders;  // of these, once created

    void OnCreate() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<EscapePropagator>& type);
};
} // namespace Tovan

#pragma once
#include "app/KzMono.h"
#include "game/core/Currency.h"

namespace Engine {
class Text;
}
namespace Tovan::Kz {
// Money on the ground: whoever walks up to it sees a video and gets it. It asks only once.
class GroundAds : public KzMono {
public:
    Currency Type = Currency::GOLD;
    int64_t Quantity = 0;

    void SetUp(Currency type, int64_t quantity);
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<GroundAds>& type);

private:
    void Ask();
    Ref<Engine::Text> textValue;
    float nextTimeCheck = 0;
    bool isRunning = false;
};
} // namespace Tovan::Kz

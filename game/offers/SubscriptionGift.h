#pragma once
#include "app/KzMono.h"

namespace Tovan::Kz {
// Hands out what members of a club get every day or every week.
class SubscriptionGift : public KzMono {
public:
    void Claim();
    static void Describe(Engine::TypeBuilder<SubscriptionGift>& type);

private:
    string reward; // "diamond:5"
    bool weekly = false;
};
} // namespace Tovan::Kz

#pragma once
#include "engine/types/Math.h"
#include "foundation/Secured.h"

namespace Tovan::Kz {
// Something to pay for: where the money is short, a video is offered beside it.
struct INoMoneyAdsAttachCondition {
    virtual ~INoMoneyAdsAttachCondition() = default;
    virtual float NoAdsRadius() const = 0; // the offer shows up while the player is that near
    virtual bool NoAdsEnabled() const = 0;
    virtual SecuredDouble MoneyNeeded() const = 0;
    virtual Engine::Vec3 Position() const = 0;
};
} // namespace Tovan::Kz

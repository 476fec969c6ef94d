#pragma once
#include "engine/drawing/Pictures.h"
#include "game/core/CurrencyActions.h"

namespace Tovan::Kz {
// The wallet. Every change is announced and saved at once.
struct ICurrencyService : virtual IManager {
    virtual SecuredDouble Get(Currency type) = 0;
    virtual void Set(Currency type, SecuredDouble quantity) = 0;
    // Income: gold of the current region gets the profit boosts and is rounded. Answers what was added.
    virtual SecuredDouble Add(Currency type, SecuredDouble quantity, CollectType collectType = CollectType::Add) = 0;
    virtual SecuredDouble AddDirect(Currency type, SecuredDouble quantity,
                                    CollectType collectType = CollectType::Add) = 0;
    virtual bool Sub(Currency type, SecuredDouble quantity) = 0; // false: too little, and the player is told
    virtual bool Sub(Cost cost) = 0;
    virtual Engine::SpriteSet GetSpriteAsset(Currency type) const = 0; // the signs that texts show for it
};
} // namespace Tovan::Kz

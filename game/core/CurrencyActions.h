#pragma once
#include "app/ActionService.h"
#include "foundation/Secured.h"
#include "game/core/Currency.h"

namespace Tovan::Kz {
struct CurrencyChangeAction : IAction { // after every change of a balance
    Currency Type = Currency::GOLD;
    CollectType Collect = CollectType::Add;
    SecuredDouble OldValue, NewValue;
};
struct CurrencyCollectAction : IAction {
    Currency Type = Currency::GOLD;
    CollectType Collect = CollectType::Add;
};
struct KeyNumberChangeAction : IAction {};
struct OfflineClaimAction : IAction { // a row of the helpers' offline list was claimed
    int Index = 0;
};
} // namespace Tovan::Kz

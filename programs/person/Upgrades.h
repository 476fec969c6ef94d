#pragma once
#include <optional>

#include "game/core/UpgradableAttribute.h"
#include "programs/person/Finger.h"
#include "programs/person/Journal.h"

// Buys upgrades: for gold the cheapest first, up to a share of the income; for diamonds workers only.
class Upgrades {
public:
    Upgrades(Finger& finger, const Journal& journal, double share) : finger(finger), journal(journal), share(share) {}
    bool Buy(); // false: there was nothing to do

private:
    std::optional<Tovan::Kz::UpgradableAttribute> Wish() const;
    bool IsWorthIt(Tovan::Kz::UpgradableAttribute upgrade, double cost) const;
    bool BuyRow(Tovan::Kz::UpgradableAttribute upgrade);

    Finger& finger;
    const Journal& journal;
    double share, spent = 0, looked = -1000;
};

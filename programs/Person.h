#pragma once
#include <optional>

#include "game/core/UpgradableAttribute.h"
#include "programs/Hand.h"
#include "programs/Journal.h"

namespace Tovan::Kz {
struct CurrencyChangeAction;
} // namespace Tovan::Kz

// Plays by itself, and sees no more than a person does: digs whenever a site is open, shows what it finds, buys the
// cheapest next step, and puts a share of the income into upgrades.
class Person {
public:
    Person(IHand& hand, double upgradeShare);
    ~Person();
    void Play(double minutes); // an exception when it is stuck

    template <class T> T* Get() const { return journal.Get<T>(); }

private:
    struct Step { // something for sale
        double cost = 0;
        Engine::Vec3 place{0};
    };
    void Listen(bool on);
    void OnGold(const Tovan::Kz::CurrencyChangeAction& change);

    void Act();
    void WorkInPit();
    void WorkInHall();

    // ---- the finger ----
    bool IsCovered() const; // by a popup or a notice
    void LeavePopup();
    bool IsOnScreen(const std::string& text) const;
    void Wait(double seconds);
    bool GoTo(Engine::Vec3 place, float reach = 0.3f); // false: something came in between
    bool GoTo(const std::string& name);
    bool Press(const std::string& name); // false: nobody could touch it

    // ---- in the hall ----
    bool TakeMoney();
    bool PlacePieces();
    bool EnterPit();
    bool Pay();
    bool BuyUpgrades();
    bool TravelOn();
    Tovan::Kz::Region NextMuseum() const; // that one can go to and isn't complete
    bool LeadTour();
    bool Clean();
    void SellTickets();

    std::vector<Step> Steps() const; // cheapest first
    bool CanPlace() const;
    bool CanPay() const;
    double Gold() const;
    std::optional<Tovan::Kz::UpgradableAttribute> Wish() const;
    bool IsWorthIt(Tovan::Kz::UpgradableAttribute upgrade, double cost) const;
    bool BuyRow(Tovan::Kz::UpgradableAttribute upgrade);

    IHand& hand;
    Journal journal;
    double upgradeShare;
    double earned = 0, spentOnUpgrades = 0;
    double entered = -1, looked = -1000; // the pit; at the upgrades
    double nextStep = 0;                 // what the cheapest one cost when the hall was last seen
    double coveredSince = -1;
};

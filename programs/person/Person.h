#pragma once
#include "programs/person/Errands.h"
#include "programs/person/Journal.h"
#include "programs/person/Upgrades.h"

struct Sittings { // without: all in one
    double minutes = INFINITY, hoursBetween = 0;
};

// Plays by itself, and sees no more than a person does: digs whenever a site is open, shows what it finds, buys the
// cheapest next step, and looks after whatever else the game offers.
class Person {
public:
    Person(IHand& hand, double upgradeShare, const Sittings& sittings); // a share of the income
    // For so long, or until so many museums are complete. An exception when it is stuck, or doesn't complete them.
    void Play(double minutes, int museums);

private:
    struct Step { // something for sale
        double cost = 0;
        Engine::Vec3 place{0};
    };
    bool HasEnough(int museums) const { return museums > 0 && journal.Completed() >= museums; }
    void RestNowAndThen();
    void Act();
    void LeavePopup();
    void WorkInPit();
    void WorkInHall();

    // ---- in the hall ----
    bool TakeMoney();
    bool PlacePieces();
    bool EnterPit();
    bool Pay();
    bool TravelOn();
    Tovan::Kz::Region NextMuseum() const; // that one can go to and isn't complete
    bool LeadTour();
    bool Clean();
    void SellTickets();

    std::vector<Step> Steps() const; // cheapest first
    bool CanPlace() const;
    bool CanPay() const;
    double Gold() const;

    Finger finger;
    Journal journal;
    Upgrades upgrades;
    Errands errands;
    Sittings sittings;
    double satDown = 0;
    double entered = -1; // the pit
    double nextStep = 0; // what the cheapest one cost when the hall was last seen
    double coveredSince = -1;
};

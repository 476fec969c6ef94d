#pragma once
#include "programs/Hand.h"

// Somebody who presses whatever there is, runs about, and never waits for anything to end. Afterwards he wants to walk:
// an exception tells that he can't.
class Restless {
public:
    explicit Restless(IHand& hand) : hand(hand) {}
    void Play(double minutes);

private:
    void Fidget();
    void PressSomething();
    void RunAbout(double seconds);
    void Wait(double seconds);
    bool CanWalk();
    IHand& hand;
};

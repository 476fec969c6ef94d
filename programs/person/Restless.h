#pragma once
#include "programs/person/Finger.h"

// Somebody who presses whatever there is, runs about, puts the game aside for a second or two days, and never waits for
// anything to end. Afterwards he wants to walk: an exception tells that he can't.
class Restless {
public:
    explicit Restless(IHand& hand) : finger(hand) {}
    void Play(double minutes);

private:
    void Fidget();
    void DragAbout();
    void PressSomething();
    void RunAbout(double seconds);
    bool CanWalk();
    Finger finger;
};

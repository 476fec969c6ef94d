#pragma once
#include "app/BaseApp.h"
#include "programs/Hand.h"

// What the automatic player does with one finger.
class Finger {
public:
    explicit Finger(IHand& hand) : hand(hand) {}
    double Seconds() const { return hand.Seconds(); } // of play so far
    void Wait(double seconds);
    bool IsCovered() const;                    // the game, by a popup or a notice
    bool Press(const std::string& textOrName); // false: nobody could touch it
    bool Press(const Engine::SceneObject& object);
    void GoBack();
    void PutAside(double seconds) { hand.PutAside(seconds); }
    void Tap(Engine::Vec2 pixel) { hand.Tap(pixel); }
    bool Seek(int pages, const std::function<bool()>& isFound); // in a list that long, down and up again
    void Drag(Engine::Vec2 from, Engine::Vec2 to, float seconds) { hand.Drag(from, to, seconds); }
    void Steer(Engine::Vec3 way) { hand.Steer(way); }
    bool GoTo(Engine::Vec3 place, float reach = 0.3f); // false: something came in between
    bool GoTo(const std::string& name);

private:
    IHand& hand;
};

template <class T> T* Get() {
    return Tovan::Kz::BaseApp::Instance->IApp::Get<T>();
}

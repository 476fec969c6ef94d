#pragma once
#include "app/ActionService.h"
#include "tests/support/TestGame.h"

template <class T> struct Heard { // what came over the bus
    explicit Heard(TestGame& game) { game.Get<Tovan::Kz::IActionService>().template Subscribe<T>(this, &Heard::Hear); }
    void Hear(const T& action) { actions.push_back(action); }
    std::vector<T> actions;
};

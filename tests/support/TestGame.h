#pragma once
#include "app/BaseApp.h"
#include "platform/Services.h"
#include "tests/support/TestWorld.h"

// The real game, from its first scene on, without a window.
struct TestGame : TestWorld {
    TestGame(const std::filesystem::path& data, double second, std::string_view scene);
    void Start(); // until the player is in the gallery
    template <class T> T& Get() { return *Tovan::Kz::BaseApp::Instance->IApp::Get<T>(); }
    void StayAway(double seconds); // in the background
    Platform::Services services;
};

// Somebody who plays again and again. Each time the game has a process of its own, since its statics are never reset;
// what stays is the folder with the player's data.
struct TestPlayer {
    TestFolder data;
    std::string scene = "SceneStart";
    double second = 0;                                                           // when the next game begins
    void Launch(const std::function<void(TestGame&)>& play, double lasting = 0); // the game isn't started yet
    void Play(const std::function<void(TestGame&)>& play, double lasting = 0) {
        Launch([&](TestGame& game) { game.Start(), play(game); }, lasting);
    }
};

#pragma once
#include "economy/Universe.h"
#include "ui/views/CanvasListView.h"

// A small economy that really runs: assets/Samples. A new game begins with a copy of it.
namespace Tovan::Sample {
using Engine::Ref, std::string, std::vector;

// Earns the gold, and tells the universe when the game comes and goes.
class SampleWorldView;
class SampleEconomy : public Engine::Component {
public:
    string universe = "Samples/Universe";
    Ref<SampleWorldView> screen; // shown once there is something to see
    void StartUniverse();
    void Prestige(); // the next rung, for its cost; then all begins anew

    void OnStart() override { StartRoutine(WaitForTime()); }
    void OnUpdate() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnDestroy() override;
    static void Describe(Engine::TypeBuilder<SampleEconomy>& type);

private:
    static constexpr double startGold = 10;
    Engine::Routine WaitForTime();
    void Earn();
    void EarnForTimeAway();
    void BeginAnew(Core::World& world);
    double owed = 0; // less than a whole coin
    float second = 0, unsaved = 0;
};

class SampleWorldView : public UI::CanvasView<UI::DummyData> {
public:
    UI::ListData Lines() const;
    Formula::ParameterPtr Earning() const;
    static void Describe(Engine::TypeBuilder<SampleWorldView>& type);

protected:
    void DoSetup() override;
};
} // namespace Tovan::Sample

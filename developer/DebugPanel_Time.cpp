#include "game/hud/CanvasViewBase.h"

// How fast time goes, in steps that a developer can feel.
class DebugPanel_Time : public Tovan::Kz::UI::CanvasViewBase<Tovan::UI::DummyData> {
public:
    static constexpr std::array TimeValues{0.025f, 0.05f, 0.1f, 0.2f, 0.3f, 0.5f, 0.75f, 0.9f, 1.f,
                                           1.25f,  1.5f,  2.f,  2.5f, 3.f,  3.5f, 4.f,   5.f,  7.f,
                                           10.f,   15.f,  20.f, 25.f, 30.f, 40.f, 50.f};
    float TimeScale() const { return Engine::Time::Scale(); }
    void ChangeTimeFaster() { ChangeTime(1); }
    void ChangeTimeSlower() { ChangeTime(-1); }
    void OnStart() override { Setup({}); }
    static void Describe(Engine::TypeBuilder<DebugPanel_Time>& type) {
        type.Base<CanvasViewBase>()
            .Property("TimeScale", &DebugPanel_Time::TimeScale)
            .Method("ChangeTimeFaster", &DebugPanel_Time::ChangeTimeFaster)
            .Method("ChangeTimeSlower", &DebugPanel_Time::ChangeTimeSlower);
    }

private:
    void ChangeTime(int steps) { // from the value next to what somebody else may have set
        auto distance = [now = TimeScale()](float value) { return std::abs(value - now); };
        auto nearest = std::ranges::min_element(TimeValues, {}, distance) - TimeValues.begin();
        Engine::Time::SetScale(
            TimeValues[std::size_t(std::clamp<std::ptrdiff_t>(nearest + steps, 0, TimeValues.size() - 1))]);
        TriggerChanged(-1);
    }
};
REGISTER_TYPE(DebugPanel_Time);

#pragma once
#include "economy/LifeCycle.h"
#include "economy/ParameterSets.h"

// Boosts that last for a while, on the device's clock.
namespace Tovan::Boost {
using Engine::Event, Engine::Ref, Engine::TypeBuilder;
using std::string, std::string_view, std::vector;
class PowerUpManager;

class PowerUp : public Engine::Asset,
                public IDataPersistent,
                public Formula::IParameterContainer,
                public Formula::IParameterUser {
public:
    SecuredDouble EndTime; // seconds since 1970
    PowerUpManager* Manager = nullptr;
    Event<PowerUp&, string_view> OnChanged; // "state" or "progress"
    Event<> OnNoThanks;

    const string& ID() const { return id.empty() ? name : id; }
    const string& DisplayName() const { return _name; }
    bool Activated() const { return activated; }
    SecuredDouble Factor() const { return factor; }
    SecuredDouble Duration() const { return duration; } // seconds
    SecuredDouble FinalFactor() const, FinalDuration() const;
    SecuredDouble DurationMinutes() const { return FinalDuration() / 60; }
    SecuredDouble Remaining() const;
    float RemainingLerp() const { return float(Remaining() / maxAccDuration); } // with a limit

    void Wakeup(), Begin(), Resume(), Shutdown();
    void Activate() { Activate(FinalDuration()); }
    void Activate(SecuredDouble seconds);
    void Activate(SecuredDouble seconds, SecuredDouble factor); // beyond any limit
    void ActivateRepeatedly() { ExtendDuration(FinalDuration()); }
    void ExtendDuration(SecuredDouble seconds);
    void EnsureRemaining(SecuredDouble seconds);
    void Deactivate();
    void PenaltyForTimeCheat();

    string Key() const override { return ID(); }
    void SavePersistentData(PersistentData& data) override { data.Set("EndTime", EndTime); }
    void LoadPersistentData(PersistentData& data) override { EndTime = data.Get("EndTime", SecuredDouble(0)); }
    vector<string> Keys() const override;
    Formula::ParameterPtr Get(string_view key) const override;
    void Link(Formula::ParameterLinks& links) override;
    static void Describe(TypeBuilder<PowerUp>& type);

private:
    void Start(double seconds);
    void Step();
    string id, _name;
    SecuredDouble factor, duration;
    double maxAccDuration = -1; // the longest time that can be stacked up; below 0: any
    Ref<Formula::PowerUpParameters> parameters;
    Formula::Activator activator;
    bool activated = false;
    Engine::RoutineHandle updating;
};
class PowerUpGold : public PowerUp {
public:
    float UpperBoundHours = 6;
    bool ShouldExtend() const { return Activated() && Remaining() < UpperBoundHours * 3600; }
    static void Describe(TypeBuilder<PowerUpGold>& type);
};
class PowerUpFlashSales : public PowerUp {
public:
    std::function<void()> OnDeny;
    float Threshold() const { return threshold; }
    static void Describe(TypeBuilder<PowerUpFlashSales>& type);

private:
    float threshold = 0.5f;
};

// One that is only on or off.
class PowerUpCommon : public Engine::Asset, public IDataPersistent, public Formula::IParameterContainer {
public:
    PowerUpManager* Manager = nullptr;
    Event<PowerUpCommon&, int> Changed;
    bool Activated() const { return activated; }
    SecuredDouble FinalFactor() const;
    virtual void Wakeup();
    virtual void Resume(); // after what was saved has been read
    void Activate(), Deactivate();

    string Key() const override { return id.empty() ? name : id; }
    void SavePersistentData(PersistentData& data) override { data.Set("activated", activated); }
    void LoadPersistentData(PersistentData& data) override { activated = data.Get("activated", false); }
    vector<string> Keys() const override;
    Formula::ParameterPtr Get(string_view key) const override;
    static void Describe(TypeBuilder<PowerUpCommon>& type);

protected:
    virtual void ActivateInternal(bool) {}
    Ref<Formula::PowerUpParameters> parameters;
    bool activated = false;

private:
    string id, _name;
    SecuredDouble factor;
    Formula::Activator activator;
};
class TimedPowerUp : public PowerUpCommon {
public:
    SecuredDouble EndTime;
    SecuredDouble Remaining() const, FinalDuration() const;
    void ExtendDuration(SecuredDouble seconds);
    void Wakeup() override;
    void Resume() override { activated = false; } // nobody knows when it would end
    static void Describe(TypeBuilder<TimedPowerUp>& type);

protected:
    void ActivateInternal(bool on) override;

private:
    SecuredDouble duration;
    Engine::RoutineHandle updating;
};
} // namespace Tovan::Boost

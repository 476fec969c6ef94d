#pragma once
#include "economy/PowerUp.h"
#include "foundation/KeyedValues.h"

namespace Tovan::Boost {
// The power-ups of a world. The time of an ad doesn't count against them.
class PowerUpManager : public Engine::Asset, public Core::IAppLifeCycle, public Core::ITimeCheatHandler {
public:
    Core::World* World = nullptr;
    ~PowerUpManager() override { UnRegisterAdEvents(); }
    Ref<PowerUp> VideoGold() const { return powerUpGold; }
    Ref<PowerUp> VideoSpeed() const { return powerUpSpeed; }
    Ref<PowerUp> VideoPower() const { return powerUpPower; }
    Ref<PowerUp> CostReducer() const { return powerUpCost; }
    Ref<PowerUp> VideoFlashSales() const { return powerUpFlashSales.Get(); }
    Ref<PowerUp> AdFree() const { return adFree; }
    vector<PowerUp*> PowerUps() const; // those that it has
    vector<std::pair<string, PowerUp*>> Meta() const;

    void Wakeup(Core::World& world) override;
    void Begin() override;
    void Shutdown() override;
    void Prestige() override; // all end but the one without ads
    void HandleTimeCheat() override;
    void UnRegisterAdEvents();
    string Key() const override { return id.empty() ? name : id; }
    void SavePersistentData(PersistentData& data) override;
    void LoadPersistentData(PersistentData& data) override;
    static void Describe(TypeBuilder<PowerUpManager>& type);

private:
    void OnAdShown();
    void OnAdDismissed();
    string id;
    Ref<PowerUp> powerUpGold, powerUpSpeed, powerUpPower, powerUpCost, adFree;
    Ref<PowerUpFlashSales> powerUpFlashSales;
    vector<std::pair<PowerUp*, double>> paused; // with the seconds that each has left
};

struct PowerUpSelector : Common::PropertySelector<PowerUpManager, PowerUp*> { // of the current world
    PowerUp* Value() const override;
    static void Describe(TypeBuilder<PowerUpSelector>& type) { type.Field("name", &PowerUpSelector::name); }
};
} // namespace Tovan::Boost

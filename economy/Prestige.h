#pragma once
#include "economy/LifeCycle.h"

namespace Engine {
struct Sprite;
}
namespace Tovan::Core {
// The rungs of a world: who begins it anew earns more.
class PrestigeBoost {
public:
    struct Prestige {
        SecuredDouble cost, reputationCost, multiplier = 1;
        Ref<Engine::Sprite> icon;
        string _title, _desc; // keys of texts
        string title() const, desc() const;
        static void Describe(TypeBuilder<Prestige>& type);
    };
    vector<Prestige> prestiges;
    const vector<Prestige>& Prestiges() const { return prestiges; }
    int MaxIndex() const { return int(prestiges.size()) - 1; }
    const Prestige* Get(int index) const; // none beyond either end
    SecuredDouble GetSelfMultiplier(const Prestige& rung) const;
    static void Describe(TypeBuilder<PrestigeBoost>& type) { type.Field("prestiges", &PrestigeBoost::prestiges); }
};

// How many golden chests each rung has paid out.
class PrestigeRewarded : public IAppLifeCycle {
public:
    struct Rewarded : IDataPersistent {
        int prestigeIndex = 0, goldenChest = 0;
        explicit Rewarded(int prestigeIndex) : prestigeIndex(prestigeIndex) {}
        string Key() const override { return "Rewarded_" + std::to_string(prestigeIndex); }
        void SavePersistentData(PersistentData& data) override { data.Set("goldenChest", goldenChest); }
        void LoadPersistentData(PersistentData& data) override { goldenChest = data.Get("goldenChest", 0); }
    };
    Core::World* World = nullptr;
    vector<Rewarded> Rewardeds;
    Rewarded* GetRewarded(int prestigeIndex);
    void ResetRewardeds();
    void RedataReset() { ResetRewardeds(); }

    void Wakeup(Core::World& world) override;
    void Begin() override {}
    void Shutdown() override {}
    void Prestige() override {}
    string Key() const override { return "PrestigeRewarded"; }
    void SavePersistentData(PersistentData& data) override;
    void LoadPersistentData(PersistentData& data) override;

private:
    vector<Rewarded*> All();
};
} // namespace Tovan::Core

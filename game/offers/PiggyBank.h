#pragma once
#include "foundation/Secured.h"
#include "game/core/SavableManager.h"

namespace Tovan::Kz {
struct PiggyBankConfig : Engine::Asset {
    int64_t minAccumulation = 40, maxAccumulation = 120, maxAccumulationVip = 150; // diamonds
    int64_t diamondPaidFor1Accumulation = 3;
    int64_t completeMainFossilAccumulation = 10, completeOtherFossilAccumulation = 2;
    int64_t clothUpgradeAccumulate = 2, completeDSAccumulate = 3;
    int64_t resetAfterFullTime = 86'400; // seconds
    string productID;
    static void Describe(Engine::TypeBuilder<PiggyBankConfig>& type);
};
struct PiggyBankAccumulateChangeAction : IAction {};

// Fills with diamonds while the player plays; buying it breaks it. Nothing falls into it yet.
class PiggyBank : public SavableManager {
public:
    string Key() const override { return "PiggyBank"; }
    void Init(IApp& app) override;
    void LoadPersistentData(PersistentData&) override {}
    void SavePersistentData(PersistentData&) override {}

    const PiggyBankConfig* Config() const { return config.Get(); }
    SecuredLong AccumulateDiamond() const { return 0; }
    bool IsEnable() const { return false; }
    bool IsFull() const { return false; }
    static void Describe(Engine::TypeBuilder<PiggyBank>& type);

private:
    Ref<PiggyBankConfig> config;
};
} // namespace Tovan::Kz

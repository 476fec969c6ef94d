#pragma once
#include "foundation/formula/ParameterSet.h"
#include "monetisation/Inventory.h"

namespace Tovan::Purchasing {
// What a product brings, as a number.
struct BonusParameterAssigner {
    string productId;
    BonusType bonusType = BonusType::Gold;
    Formula::ParameterSelector dst;
    void Assign(const Inventory::Product& product) const;
    static void Describe(Engine::TypeBuilder<BonusParameterAssigner>& type);
};
// An edge that is on as long as the product is owned.
struct ProductParamActivator : Formula::Activator {
    string productId;
    static void Describe(Engine::TypeBuilder<ProductParamActivator>& type);
};

// What purchases change in the numbers of the game.
class StoreParameters : public Formula::Parameters {
public:
    Formula::ParameterPtr OfflinePlus, GoldMultiplier, X2Gold;
    const vector<ProductParamActivator>& PurchaseActivators() const { return purchaseActivators; }
    void Setup() override;
    void TearDown() override;
    using Parameters::Activate;
    void Activate(string_view productId) { Switch(productId, true); }
    void Deactivate(string_view productId) { Switch(productId, false); }
    static void Describe(Engine::TypeBuilder<StoreParameters>& type);

protected:
    void Declare(Formula::Declarations& set) override;

private:
    void Switch(string_view productId, bool on);
    vector<BonusParameterAssigner> autoAssigns;
    vector<ProductParamActivator> purchaseActivators;
};
} // namespace Tovan::Purchasing

#pragma once
#include <map>

#include "monetisation/Inventory.h"
#include "platform/Purchasing.h"

namespace Tovan::Purchasing {
struct TransactionRecord { // a purchase that a server has confirmed
    string productID;
    static void Describe(Engine::TypeBuilder<TransactionRecord>& type) {
        type.Field("productID", &TransactionRecord::productID);
    }
};

// Connects the catalogue with the phone's shop, and remembers what was bought. Nobody hands goods out yet, so whatever
// is delivered stays pending and comes again at the next start.
class Store : public Platform::IStoreListener {
public:
    static Store& Instance();
    void Initialize();
    bool Ready() const { return state != State::Initializing; } // with or without success
    int GetBoughtCount(string_view productId) const;
    bool HasBought(string_view productId) const { return GetBoughtCount(productId) > 0; }
    float PaymentSum() const; // US dollars
    vector<TransactionRecord> ValidatedTransactions() const;
    bool GetIsVIP() const;
    bool GetNoAds() const;

    void OnReady() override { Finish(State::Initialized); }
    void OnInitFailed(string_view reason, string_view message) override;
    Platform::Delivery OnPurchased(const Platform::Product&) override { return Platform::Delivery::Pending; }
    void OnPurchaseFailed(const Platform::Product&, string_view) override {}

private:
    enum class State { Initializing, Initialized, InitializeFailed } state = State::Initializing;
    void Finish(State end);
    bool HasBoughtWith(const Inventory::Product& product, BonusType type) const;
    std::map<string, int, std::less<>> purchases; // counts above 0
};
} // namespace Tovan::Purchasing

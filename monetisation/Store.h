#pragma once
#include "monetisation/Inventory.h"
#include "platform/Purchasing.h"

namespace Tovan::Purchasing {
// Connects the catalogue with the shop of the phone. It is ready at once; what was bought is counted for good.
class Store : public Platform::IStoreListener {
public:
    static Store& Instance();
    void Initialize();
    bool Ready() const { return state != State::Initializing; } // with or without success
    static int GetBoughtCount(string_view productId);
    static bool HasBought(string_view productId) { return GetBoughtCount(productId) > 0; }
    static float PaymentSum();
    bool GetIsVIP() const;
    bool GetNoAds() const;

    void OnReady() override;
    void OnInitFailed(string_view reason, string_view message) override;
    Platform::Delivery OnPurchased(const Platform::Product& product) override;
    void OnPurchaseFailed(const Platform::Product& product, string_view reason) override;

private:
    enum class State { Initializing, Initialized, InitializeFailed } state = State::Initializing;
    void Finish(State end);
};
} // namespace Tovan::Purchasing

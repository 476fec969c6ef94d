#pragma once
#include <map>

#include "platform/Purchasing.h"

namespace Platform {
// A shop without money. What the game leaves pending is remembered and delivered again at the next start, as is the
// ownership of what is bought for good.
class LocalPurchasing : public IPurchasing {
public:
    bool startFails = false, buyFails = false; // on command

    void Start(IStoreListener& listener, span<const ProductSetup> products, string_view account) override;
    span<const Product> Products() override { return products; }
    const Subscription* SubscriptionOf(const Product& product) override;
    void Buy(string_view id) override;

private:
    Product* Find(string_view id);
    void Deliver(const string& id);
    void GiveReceipt(Product& product, const string& transaction);
    string PendingKey(string_view id) const { return "store-pending-" + string(id); }
    string OwnedKey(string_view id) const { return "store-owned-" + string(id); }

    IStoreListener* listener = nullptr;
    vector<Product> products;
    std::map<string, Subscription, std::less<>> subscriptions;
};
} // namespace Platform

#include "platform/local/Purchasing.h"

#include "engine/objects/Time.h"
#include "platform/Crypto.h"
#include "platform/Delays.h"
#include "platform/Preferences.h"
#include "platform/Services.h"

namespace Platform {
namespace {
constexpr double buyingTakes = 0.5;                                        // seconds
constexpr int64_t subscriptionLasts = 7 * 86'400 * Engine::ticksPerSecond; // a week

IPreferences& ShopMemory() {
    return *Services::now->preferences;
}
string PriceText(double price) {
    char text[32];
    std::snprintf(text, sizeof text, "$%.2f", price);
    return text;
}
} // namespace

Product* LocalPurchasing::Find(string_view id) {
    auto found = std::find_if(products.begin(), products.end(), [&](const Product& each) { return each.id == id; });
    return found == products.end() ? nullptr : &*found;
}
void LocalPurchasing::GiveReceipt(Product& product, const string& transaction) {
    product.transactionId = transaction;
    product.receipt =
        R"({"Store":"GooglePlay","TransactionID":")" + transaction + R"(","Payload":"{\"json\":\"{}\"}"})";
    if (product.kind != ProductKind::Subscription) return;
    int64_t expiry = std::stoll(ShopMemory().GetText(OwnedKey(product.id) + "-until", "0"));
    subscriptions[product.id] = {expiry > Engine::Time::UtcTicks(), false, expiry};
}
void LocalPurchasing::Start(IStoreListener& asked, span<const ProductSetup> setups, string_view) {
    listener = &asked;
    if (startFails) {
        Services::now->delays->OnMain(0, [this] { listener->OnInitFailed("PurchasingUnavailable", "no shop today"); });
        return;
    }
    products.clear();
    for (const ProductSetup& setup : setups) {
        Product product;
        product.id = product.storeId = setup.id;
        product.kind = setup.kind;
        product.price = setup.price;
        product.priceText = PriceText(setup.price);
        product.description = setup.description;
        product.currency = "USD";
        if (string owned = ShopMemory().GetText(OwnedKey(setup.id), ""); !owned.empty()) GiveReceipt(product, owned);
        products.push_back(std::move(product));
    }
    Services::now->delays->OnMain(0, [this] {
        listener->OnReady();
        for (const Product& product : vector<Product>(products))
            if (!ShopMemory().GetText(PendingKey(product.id), "").empty()) Deliver(product.id);
    });
}
const Subscription* LocalPurchasing::SubscriptionOf(const Product& product) {
    auto found = subscriptions.find(product.id);
    return found == subscriptions.end() ? nullptr : &found->second;
}

void LocalPurchasing::Buy(string_view id) {
    Services::now->delays->OnMain(buyingTakes, [this, id = string(id)] {
        Product* product = Find(id);
        if (!product || buyFails) {
            Product unknown;
            unknown.id = id;
            return listener->OnPurchaseFailed(product ? *product : unknown,
                                              product ? "UserCancelled" : "ProductUnavailable");
        }
        ShopMemory().SetText(PendingKey(id), NewIdentifier()); // paid: from here on it is owed
        ShopMemory().Flush();
        Deliver(id);
    });
}
void LocalPurchasing::Deliver(const string& id) {
    Product* product = Find(id);
    string transaction = ShopMemory().GetText(PendingKey(id), "");
    if (product->kind == ProductKind::Subscription)
        ShopMemory().SetText(OwnedKey(id) + "-until", std::to_string(Engine::Time::UtcTicks() + subscriptionLasts));
    GiveReceipt(*product, transaction);
    if (listener->OnPurchased(*product) == Delivery::Pending) return;
    if (product->kind != ProductKind::Consumable) ShopMemory().SetText(OwnedKey(id), transaction);
    ShopMemory().Remove(PendingKey(id));
    ShopMemory().Flush();
}
} // namespace Platform

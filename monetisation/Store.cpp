#include "monetisation/Store.h"

#include "app/Settings.h"
#include "app/storage/GameSettings.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Logger.h"
#include "platform/Services.h"

namespace Tovan::Purchasing {
Store& Store::Instance() {
    static Store store;
    return store;
}
void Store::Initialize() {
    vector<Platform::ProductSetup> products;
    for (const Inventory::Product* product : Inventory::Instance().Products()) {
        auto kind = Platform::ProductKind(product->productType);
        products.push_back({product->id, kind, {}, double(product->price), product->description});
        int count = Settings::SecuredPrefsGetInt("iap-" + product->id, 0);
        if (count > 0) purchases[product->id] = count;
    }
    Platform::Services::now->purchasing->Start(*this, products, Settings::DeviceId());
}
void Store::OnInitFailed(string_view reason, string_view message) {
    Logger::Error<Store>("no shop today: {0} {1}", string(reason), string(message));
    Finish(State::InitializeFailed);
}
void Store::Finish(State end) {
    state = end;
    EventDispatcher::Instance().Dispatch(EventType::StoreInitialized);
}

int Store::GetBoughtCount(string_view productId) const {
    auto found = purchases.find(productId);
    return found == purchases.end() ? 0 : found->second;
}
float Store::PaymentSum() const {
    float sum = 0;
    for (auto& [id, count] : purchases)
        if (auto* product = Inventory::Instance().Find(id)) sum += product->price * float(count);
    return sum;
}
vector<TransactionRecord> Store::ValidatedTransactions() const {
    return Settings::UniversalSettings().Get("transactions", vector<TransactionRecord>());
}
bool Store::HasBoughtWith(const Inventory::Product& product, BonusType type) const {
    auto* bonus = product.BonusByType(type);
    return bonus && bonus->amount > 0 && HasBought(product.id);
}
bool Store::GetIsVIP() const {
    if (purchases.empty()) return false;
    for (const Inventory::Product* product : Inventory::Instance().Products())
        if (HasBoughtWith(*product, BonusType::CharacterDamage)) return true;
    return false;
}
bool Store::GetNoAds() const { // VIPs see no ads for another reason
    if (purchases.empty()) return false;
    for (const Inventory::Product* product : Inventory::Instance().Products())
        if (HasBoughtWith(*product, BonusType::NoInterstitialAds) && !product->BonusByType(BonusType::CharacterDamage))
            return true;
    return false;
}
} // namespace Tovan::Purchasing

/*
 * Loads the shop's catalogue on first use and answers what its products cost, what they bring and
 * whether they are owned. Instance is the way in: it runs Initialize, which drops empty entries
 * and links each product to its category, and the lookups count on both. Whether something was
 * bought is asked of the Store by product id, while prices and subscriptions come through pointers
 * that are set from outside. The Describe functions tie members and computed values to the names
 * used in data.
 */
#include "monetisation/Inventory.h"

#include <algorithm>
#include <cmath>

#include "engine/types/Format.h"
#include "monetisation/Store.h"

using Engine::TypeBuilder;

namespace Tovan::Purchasing {
// ---- the catalogue ----
const Inventory& Inventory::Instance() {
    static Ref<Inventory> catalogue; // empty again after a restart of the engine
    static const Inventory nothing;
    // Initialize runs once for each catalogue loaded. While loading fails, each call tries again.
    if (!catalogue && (catalogue = Engine::Assets::Load<Inventory>("Inventory"))) catalogue->Initialize();
    // A caller that keeps the reference to the empty catalogue will not see one that loads later,
    // so ask again instead of storing it.
    return catalogue ? *catalogue : nothing;
}
void Inventory::Initialize() {
    for (Category& category : categories) {
        // Has to come first: the loop below and the lookups use each product without checking it
        // for null.
        std::erase(category.products, nullptr); // reported when the file was read
        // Points into the categories vector, so the link holds only as long as that vector is not
        // resized.
        for (auto& product : category.products) product->Category = &category;
    }
}
// The pointers are borrowed from the catalogue and follow its order. Categories marked
// ignoreOnBuild are left out.
vector<Inventory::Product*> Inventory::Products() const {
    vector<Product*> products;
    for (const Category& category : categories)
        if (!category.ignoreOnBuild)
            for (auto& product : category.products) products.push_back(product.Get());
    return products;
}
// With duplicate ids the first in catalogue order wins. A product in an ignored category is not
// found, though Category::Contains still sees it.
Inventory::Product* Inventory::Find(string_view id) const {
    for (const Category& category : categories)
        if (!category.ignoreOnBuild)
            for (auto& product : category.products)
                if (product->id == id) return product.Get();
    return nullptr;
}
vector<string> Inventory::IDs() const {
    vector<string> ids;
    for (const Product* product : Products()) ids.push_back(product->id);
    return ids;
}
const vector<float>& Inventory::PriceTiers() {
    // Built on the first call and shared from then on.
    static const vector<float> tiers = [] {
        vector<float> prices;
        auto add = [&prices](int first, int last, int step) {
            // Each whole dollar amount becomes a price one cent lower: 5 gives 4.99.
            for (int dollars = first; dollars <= last; dollars += step) prices.push_back(float(dollars) - 0.01f);
        };
        // The prices must be added in rising order, because PriceTier numbers them by position.
        // Here come 50, then 10, 17, 5 and 5 more, so the tiers run from 1 to 87. A price put in
        // between shifts the number of each later one.
        add(1, 50, 1);
        add(55, 100, 5);
        // First and last are the same here, so each call adds a single price.
        for (int dollars : {110, 120, 125, 130, 140, 150, 160, 170, 175, 180, 190, 200, 210, 220, 230, 240, 250})
            add(dollars, dollars, 1);
        add(300, 500, 50);
        add(600, 1000, 100);
        return prices;
    }();
    return tiers;
}
SubscriptionEditorSetting* Inventory::FindSubscriptionEditorSetting(string_view productId) const {
    return subscriptionEditorSettings ? subscriptionEditorSettings->Find(productId) : nullptr;
}
SubscriptionEditorSetting* Inventory::FindOrCreateSubscriptionEditorSetting(string_view productId) const {
    // May add an entry although the method is const: the change is made in the settings asset and
    // not in the catalogue.
    return subscriptionEditorSettings ? &subscriptionEditorSettings->OptionalAdd(productId) : nullptr;
}
// A list kept by hand: a new BonusType counts as having no data until it is added here.
bool Inventory::BonusWithData(BonusType type) {
    return type == BonusType::Powerup || type == BonusType::Blade || type == BonusType::Subscription ||
           type == BonusType::Supervisor;
}
// False for a category without products.
bool Inventory::Category::PurchasedAny() const {
    return std::ranges::any_of(products, [](auto& product) { return product->Purchased(); });
}
bool Inventory::Category::Contains(string_view pid) const {
    return std::ranges::any_of(products, [pid](auto& product) { return product->id == pid; });
}

// ---- one product ----
void Inventory::Product::UpdateSubscriptionInfo(const Platform::Subscription* info) {
    Logger::Log<Inventory>("UpdateSubscriptionInfo: {0} Subscribed?: {1}, Trial?: {2}", id,
                           info ? Engine::Value(info->subscribed) : "", info ? Engine::Value(info->freeTrial) : "");
    // Set before Changed fires, so that listeners already read the new state. Null is allowed and
    // makes Subscribed and FreeTrial false. Only the pointer is kept, so what it points to must
    // outlive its use here.
    SubscriptionInfo = info;
    Changed();
}
vector<Inventory::Bonus> Inventory::Product::BonusesByType(BonusType type) const {
    vector<Bonus> found;
    for (const Bonus& bonus : bonuses)
        if (bonus.type == type) found.push_back(bonus);
    return found;
}
// The pointer leads into this product's own list and is good only until that list changes.
const Inventory::Bonus* Inventory::Product::BonusByType(BonusType type) const {
    for (const Bonus& bonus : bonuses)
        if (bonus.type == type) return &bonus;
    return nullptr;
}
bool Inventory::Product::Purchased() const {
    // Asks with the catalogue's id and not with the id that a store uses.
    return Store::Instance().HasBought(id);
}
bool Inventory::Product::CategoryPurchased() const {
    // One purchase counts for the whole category: of three offers with one bought, all three
    // answer true. A product without a category answers for itself.
    return Category ? Category->PurchasedAny() : Purchased();
}
bool Inventory::Product::SameCategory(string_view otherID) const {
    // True for the product's own id as well, but false for any id while Category is null.
    return Category && Category->Contains(otherID);
}
bool Inventory::Product::HasFreeTrial() const {
    return productType == ProductType::Subscription && subscriptionPeriod.freeTrial > 0;
}
string Inventory::Product::IdIn(string_view store) const {
    auto found = std::ranges::find(storeIdOverrides, store, &StoreId::store);
    // Empty both when the store has no entry and when its entry is blank, as EnsureStoreIds leaves
    // it.
    return found == storeIdOverrides.end() ? string() : found->id;
}
// Adds blank entries only for stores that are missing, so ids already filled in stay and a second
// call changes nothing.
void Inventory::Product::EnsureStoreIds() {
    for (const char* store : {"AppleAppStore", "GooglePlay"})
        if (std::ranges::find(storeIdOverrides, store, &StoreId::store) == storeIdOverrides.end())
            storeIdOverrides.push_back({store, ""});
}
int Inventory::Product::PriceTier() const {
    auto& tiers = PriceTiers();
    // Takes the first tier less than half a dollar away. 4.99 is at position 4 and gives tier 5;
    // 52 lies between 49.99 and 54.99, near neither, and gives 0.
    auto near = std::ranges::find_if(tiers, [this](float tier) { return std::abs(tier - price) < 0.5f; });
    return near == tiers.end() ? 0 : int(near - tiers.begin()) + 1;
}
string Inventory::Product::LocalizedPriceString() const {
    // Until the store's product is known, this shows the catalogue's price behind a dollar sign.
    return InternalProduct ? InternalProduct->priceText : Engine::Format("${0}", price);
}

// ---- subscriptions that designers act out ----
SubscriptionEditorSetting* SubscriptionEditorSettings::Find(string_view productId) {
    auto found = std::ranges::find(settings, productId, &SubscriptionEditorSetting::productId);
    return found == settings.end() ? nullptr : &*found;
}
SubscriptionEditorSetting& SubscriptionEditorSettings::OptionalAdd(string_view productId) {
    auto* known = Find(productId);
    // Adding may move the whole list, so pointers and references from earlier calls must not be
    // used afterwards.
    return known ? *known : settings.emplace_back(SubscriptionEditorSetting{string(productId)});
}
void SubscriptionEditorSettings::DoClear() {
    // Entries stay and only their flags are reset, so pointers to them remain good.
    for (SubscriptionEditorSetting& setting : settings) setting.subscribed = setting.trial = false;
}

// ---- what designers write ----
void SubscriptionEditorSetting::Describe(TypeBuilder<SubscriptionEditorSetting>& type) {
    type.Field("productId", &SubscriptionEditorSetting::productId)
        .Field("subscribed", &SubscriptionEditorSetting::subscribed)
        .Field("trial", &SubscriptionEditorSetting::trial);
}
void SubscriptionEditorSettings::Describe(TypeBuilder<SubscriptionEditorSettings>& type) {
    type.Base<Asset>().Field("settings", &SubscriptionEditorSettings::settings);
}
void Inventory::Bonus::Describe(TypeBuilder<Bonus>& type) {
    type.Field("type", &Bonus::type).Field("amount", &Bonus::amount).Field("data", &Bonus::data);
}
void Inventory::SubscriptionPeriod::Describe(TypeBuilder<SubscriptionPeriod>& type) {
    type.Field("freeTrial", &SubscriptionPeriod::freeTrial)
        .Field("freeTrialUnit", &SubscriptionPeriod::freeTrialUnit)
        .Field("period", &SubscriptionPeriod::period)
        .Field("periodUnit", &SubscriptionPeriod::periodUnit);
}
void Inventory::StoreId::Describe(TypeBuilder<StoreId>& type) {
    type.Field("store", &StoreId::store).Field("id", &StoreId::id);
}
// Category, InternalProduct, SubscriptionInfo and Changed are left out, since they are set while
// the game runs and not written by designers. The properties are computed by methods instead of
// stored.
void Inventory::Product::Describe(TypeBuilder<Product>& type) {
    type.Base<Asset>()
        .Field("id", &Product::id)
        .Field("worldIndex", &Product::worldIndex)
        .Field("world", &Product::world)
        .Field("description", &Product::description)
        .Field("productType", &Product::productType)
        .Field("subscriptionPeriod", &Product::subscriptionPeriod)
        .Field("price", &Product::price)
        .Field("storeIdOverrides", &Product::storeIdOverrides)
        .Field("bonuses", &Product::bonuses)
        .Property("GoldBonus", &Product::GoldBonus)
        .Property("GemBonus", &Product::GemBonus)
        .Property("TicketBonus", &Product::TicketBonus)
        .Property("CharacterDamageBonus", &Product::CharacterDamageBonus)
        .Property("CharacterMovingSpeedBonus", &Product::CharacterMovingSpeedBonus)
        .Property("SmallBoxBonus", &Product::SmallBoxBonus)
        .Property("BigBoxBonus", &Product::BigBoxBonus)
        .Property("XmasTokenBonus", &Product::XmasTokenBonus)
        .Property("Purchased", &Product::Purchased)
        .Property("Subscribed", &Product::Subscribed)
        .Property("LocalizedPrice", &Product::LocalizedPrice)
        .Property("LocalizedPriceString", &Product::LocalizedPriceString)
        .Property("LocalizedDescription", &Product::LocalizedDescription);
}
void Inventory::Category::Describe(TypeBuilder<Category>& type) {
    type.Field("name", &Category::name)
        .Field("ignoreOnBuild", &Category::ignoreOnBuild)
        .Field("products", &Category::products);
}
void Inventory::Describe(TypeBuilder<Inventory>& type) {
    type.Base<Asset>()
        .Base<IKeyedValueProvider>()
        .Field("categories", &Inventory::categories)
        .Field("subscriptionEditorSettings", &Inventory::subscriptionEditorSettings);
}
// These three derive from Asset. Plain parts such as Bonus and Category have a Describe but are
// not registered here.
REGISTER_TYPE(SubscriptionEditorSettings);
REGISTER_TYPE(Inventory::Product);
REGISTER_TYPE(Inventory);
} // namespace Tovan::Purchasing

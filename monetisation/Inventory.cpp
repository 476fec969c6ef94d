#include "monetisation/Inventory.h"

using Engine::TypeBuilder;

namespace Tovan::Purchasing {
const Inventory& Inventory::Instance() {
    static Engine::Ref<Inventory> catalogue; // empty again after a restart of the engine
    if (!catalogue) catalogue = Engine::Assets::Load<Inventory>("Inventory");
    return *catalogue;
}
vector<const Inventory::Product*> Inventory::Products() const {
    vector<const Product*> products;
    for (const Category& category : categories)
        if (!category.ignoreOnBuild)
            for (const Product& product : category.products) products.push_back(&product);
    return products;
}
const Inventory::Product* Inventory::Find(string_view id) const {
    for (const Product* product : Products())
        if (product->id == id) return product;
    return nullptr;
}
const Inventory::Bonus* Inventory::Product::BonusByType(BonusType type) const {
    for (const Bonus& bonus : bonuses)
        if (bonus.type == type) return &bonus;
    return nullptr;
}
void Inventory::Bonus::Describe(TypeBuilder<Bonus>& type) {
    type.Field("type", &Bonus::type).Field("amount", &Bonus::amount);
}
void Inventory::SubscriptionPeriod::Describe(TypeBuilder<SubscriptionPeriod>& type) {
    type.Field("freeTrial", &SubscriptionPeriod::freeTrial)
        .Field("freeTrialUnit", &SubscriptionPeriod::freeTrialUnit)
        .Field("period", &SubscriptionPeriod::period)
        .Field("periodUnit", &SubscriptionPeriod::periodUnit);
}
void Inventory::Product::Describe(TypeBuilder<Product>& type) {
    type.Field("id", &Product::id)
        .Field("description", &Product::description)
        .Field("productType", &Product::productType)
        .Field("subscriptionPeriod", &Product::subscriptionPeriod)
        .Field("price", &Product::price)
        .Field("bonuses", &Product::bonuses);
}
void Inventory::Category::Describe(TypeBuilder<Category>& type) {
    type.Field("name", &Category::name)
        .Field("ignoreOnBuild", &Category::ignoreOnBuild)
        .Field("products", &Category::products);
}
void Inventory::Describe(TypeBuilder<Inventory>& type) {
    type.Base<Asset>().Field("categories", &Inventory::categories);
}
REGISTER_TYPE(Inventory);
} // namespace Tovan::Purchasing

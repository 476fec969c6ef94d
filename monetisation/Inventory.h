#pragma once
#include "engine/assets/Assets.h"
#include "engine/types/EnumNames.h"

namespace Tovan::Purchasing {
using std::string, std::string_view, std::vector;

enum class ProductType { Consumable = 0, NonConsumable = 1, Subscription = 2 };
constexpr auto& Names(ProductType) {
    return Engine::namesBetween<ProductType::Consumable, ProductType::Subscription>;
}
enum class PeriodUnit { Day = 0, Month = 1, Week = 2, Year = 3, NotAvailable = 4 };
constexpr auto& Names(PeriodUnit) {
    return Engine::namesBetween<PeriodUnit::Day, PeriodUnit::NotAvailable>;
}
// What a purchase can bring. The catalogue holds the names; most of them nothing in this game acts on.
enum class BonusType {
    Gold = 0,
    Gem = 1,
    Powerup = 2,
    Blade = 3,
    RemoveAds = 4,
    GoldMultiplier = 5,
    Subscription = 6,
    TimeTravel = 7,
    AdFree = 8,
    AdFreePermanent = 9,
    OfflinePlus = 10,
    ExtraLogs = 11,
    BizPoint = 12,
    OfflineMult = 13,
    OrderValueMult = 14,
    Supervisor = 15,
    BizChest = 16,
    Ticket = 17,
    Nail = 18,
    Paint = 19,
    WorkshopChest = 20,
    NoInterstitialAds = 21,
    CharacterDamage = 22,      // of VIPs, in percent
    CharacterMovingSpeed = 23, // the same
    SmallBox = 24,
    BigBox = 25,
    PremiumPass = 26,
    XmasToken = 27
};
constexpr auto& Names(BonusType) {
    return Engine::namesBetween<BonusType::Gold, BonusType::XmasToken>;
}

// The catalogue of all that the shop sells.
class Inventory : public Engine::Asset {
public:
    struct Bonus {
        BonusType type = BonusType::Gold;
        float amount = 0;
        int AmountInt() const { return int(amount); }
        static void Describe(Engine::TypeBuilder<Bonus>& type);
    };
    struct SubscriptionPeriod {
        int freeTrial = 0; // 0: none
        PeriodUnit freeTrialUnit = PeriodUnit::Day;
        int period = 0;
        PeriodUnit periodUnit = PeriodUnit::Day;
        static void Describe(Engine::TypeBuilder<SubscriptionPeriod>& type);
    };
    struct Product {
        string id, description;
        ProductType productType = ProductType::Consumable;
        Inventory::SubscriptionPeriod subscriptionPeriod;
        float price = 0; // US dollars
        vector<Bonus> bonuses;
        const Bonus* BonusByType(BonusType type) const; // the first one, or none
        static void Describe(Engine::TypeBuilder<Product>& type);
    };
    struct Category {
        string name;
        bool ignoreOnBuild = false;
        vector<Product> products;
        static void Describe(Engine::TypeBuilder<Category>& type);
    };
    static const Inventory& Instance();
    vector<const Product*> Products() const; // of all categories that count
    const Product* Find(string_view id) const;
    static void Describe(Engine::TypeBuilder<Inventory>& type);

private:
    vector<Category> categories;
};
} // namespace Tovan::Purchasing

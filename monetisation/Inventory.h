/*
 * Describes the shop's catalogue: categories hold products, and products hold the bonuses that
 * they bring. A product joins what designers wrote with pointers to what the store reports, and
 * its getters prefer the store's data where it is there. Inventory also offers its product ids as
 * keys through IKeyedValueProvider. The subscription settings are a separate asset that may be
 * absent, with flags for each product id.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/types/EnumNames.h"
#include "foundation/KeyedValues.h"
#include "platform/Purchasing.h"

namespace Tovan::Purchasing {
using Engine::Ref;
using std::string, std::string_view, std::vector, std::int64_t;

enum class ProductType { Consumable = 0, NonConsumable = 1, Subscription = 2 };
// The names cover the range between these two values, so one added after Subscription needs the
// upper end moved.
constexpr auto& Names(ProductType) {
    return Engine::namesBetween<ProductType::Consumable, ProductType::Subscription>;
}
// The numbers do not follow length: Week comes after Month. Do not compare units by value.
enum class PeriodUnit { Day = 0, Month = 1, Week = 2, Year = 3, NotAvailable = 4 };
constexpr auto& Names(PeriodUnit) {
    return Engine::namesBetween<PeriodUnit::Day, PeriodUnit::NotAvailable>;
}
// What a purchase can bring. The catalogue holds the names; most of them nothing in this game acts on.
enum class BonusType {
    // Each number is written out, so a line can be moved without changing what it stands for;
    // changing a number does change it.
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
// A bonus added after XmasToken lies outside this range until the upper end is moved.
constexpr auto& Names(BonusType) {
    return Engine::namesBetween<BonusType::Gold, BonusType::XmasToken>;
}

// What designers pretend that they are subscribed to.
struct SubscriptionEditorSetting {
    // The key by which Find and OptionalAdd recognise an entry.
    string productId;
    // A freshly added entry therefore counts as neither subscribed nor on trial.
    bool subscribed = false, trial = false;
    static void Describe(Engine::TypeBuilder<SubscriptionEditorSetting>& type);
};
class SubscriptionEditorSettings : public Engine::Asset {
public:
    const vector<SubscriptionEditorSetting>& Settings() const { return settings; }
    SubscriptionEditorSetting* Find(string_view productId); // none if there is none
    // Gives the entry with this id, or adds one. The reference is good only until the next entry
    // is added.
    SubscriptionEditorSetting& OptionalAdd(string_view productId);
    void DoClear();
    static void Describe(Engine::TypeBuilder<SubscriptionEditorSettings>& type);

private:
    vector<SubscriptionEditorSetting> settings;
};

// The catalogue of all that the shop sells.
class Inventory : public Engine::Asset, public Common::IKeyedValueProvider {
public:
    struct Bonus {
        BonusType type = BonusType::Gold;
        float amount = 0;
        Ref<Engine::Asset> data; // of the few that say more than a number
        // Cuts off the fraction instead of rounding: 2.9 gives 2.
        int AmountInt() const { return int(amount); }
        static void Describe(Engine::TypeBuilder<Bonus>& type);
    };
    // Each length is a count with its unit: freeTrial 3 with Day means three days. The trial
    // counts only for products of the type Subscription.
    struct SubscriptionPeriod {
        int freeTrial = 0; // 0: none
        PeriodUnit freeTrialUnit = PeriodUnit::Day;
        int period = 0;
        PeriodUnit periodUnit = PeriodUnit::Day;
        static void Describe(Engine::TypeBuilder<SubscriptionPeriod>& type);
    };
    struct StoreId {
        string store, id;
        static void Describe(Engine::TypeBuilder<StoreId>& type);
    };
    struct Category;

    // The fields up to bonuses come from the catalogue's data. Those from Changed to
    // SubscriptionInfo are filled in at run time, and the pointers among them may be null and own
    // nothing.
    class Product : public Engine::Asset {
    public:
        enum class TargetWorld { Any = 0, Main = 1, Event = 2 };
        string id, description;
        int worldIndex = -1;
        TargetWorld world = TargetWorld::Any;
        ProductType productType = ProductType::Consumable;
        Inventory::SubscriptionPeriod subscriptionPeriod;
        float price = 0; // US dollars
        vector<StoreId> storeIdOverrides;
        // The order matters where a type occurs twice, since Amount and BonusByType take the
        // first.
        vector<Bonus> bonuses;

        Engine::Event<> Changed; // its subscription is known anew
        // Set by Inventory::Initialize to the category that holds this product. The member shares
        // its name with the struct, hence the qualified type.
        const Inventory::Category* Category = nullptr;
        const Platform::Product* InternalProduct = nullptr; // the store's own, once that is ready
        // Stays null until UpdateSubscriptionInfo brings one. Setting it directly would not fire
        // Changed.
        const Platform::Subscription* SubscriptionInfo = nullptr;
        void UpdateSubscriptionInfo(const Platform::Subscription* info);

        vector<Bonus> BonusesByType(BonusType type) const;
        const Bonus* BonusByType(BonusType type) const; // the first one, or none
        // Bonuses of the same type are not added up: Gold 100 followed by Gold 50 gives 100.
        template <BonusType type> int Amount() const {  // of the first one, or 0
            const Bonus* bonus = BonusByType(type);
            return bonus ? bonus->AmountInt() : 0;
        }
        int GoldBonus() const { return Amount<BonusType::Gold>(); }
        int GemBonus() const { return Amount<BonusType::Gem>(); }
        int BizPointBonus() const { return Amount<BonusType::BizPoint>(); }
        int BizChestBonus() const { return Amount<BonusType::BizChest>(); }
        int PowerUpBonusCount() const { return Amount<BonusType::Powerup>(); }
        int BladeBonusCount() const { return Amount<BonusType::Blade>(); }
        int TicketBonus() const { return Amount<BonusType::Ticket>(); }
        int NoInterAdsBonus() const { return Amount<BonusType::NoInterstitialAds>(); }
        int CharacterDamageBonus() const { return Amount<BonusType::CharacterDamage>(); }
        int CharacterMovingSpeedBonus() const { return Amount<BonusType::CharacterMovingSpeed>(); }
        int SmallBoxBonus() const { return Amount<BonusType::SmallBox>(); }
        int BigBoxBonus() const { return Amount<BonusType::BigBox>(); }
        int XmasTokenBonus() const { return Amount<BonusType::XmasToken>(); }
        // Returns each bonus of the type whole, with its data, where the getters above give one
        // number.
        vector<Bonus> SupervisorBonus() const { return BonusesByType(BonusType::Supervisor); }
        vector<Bonus> CopyBonuses() const { return bonuses; }

        bool Purchased() const;
        bool CategoryPurchased() const;
        bool SameCategory(string_view otherID) const;
        bool HasFreeTrial() const;
        // Unknown counts as not subscribed, so this is also false before the store has answered.
        bool Subscribed() const { return SubscriptionInfo && SubscriptionInfo->subscribed; }
        bool FreeTrial() const { return SubscriptionInfo && SubscriptionInfo->freeTrial; }
        // 0 means that nothing is known, not that the subscription ran out.
        int64_t ExpireDate() const { return SubscriptionInfo ? SubscriptionInfo->expiryTicks : 0; } // ticks
        string TransactionId() const { return InternalProduct ? InternalProduct->transactionId : string(); }
        string AppStoreID() const { return IdIn("AppleAppStore"); }
        string GooglePlayID() const { return IdIn("GooglePlay"); }
        string StoreSpecificId() const { return GooglePlayID(); }
        void EnsureStoreIds();

        int PriceTier() const; // from 1 on; 0: near none of them
        // The store's price is in the currency that its product names, while the fallback is in US
        // dollars. Do not compare it with price or look up a tier by it.
        float LocalizedPrice() const { return InternalProduct ? float(InternalProduct->price) : price; }
        string LocalizedPriceString() const;
        string LocalizedDescription() const { return InternalProduct ? InternalProduct->description : description; }
        static void Describe(Engine::TypeBuilder<Product>& type);

    private:
        string IdIn(string_view store) const;
    };
    struct Category {
        string name = "No name";
        // Products, Find and IDs skip such a category; Categories still lists it.
        bool ignoreOnBuild = false; // for nobody but the designers
        // Free of null entries once Initialize has run.
        vector<Ref<Product>> products;
        bool PurchasedAny() const;
        bool Contains(string_view pid) const;
        static void Describe(Engine::TypeBuilder<Category>& type);
    };

    static const Inventory& Instance(); // an empty one while there is no file
    vector<Product*> Products() const;  // of all categories that count
    // Includes the ignored categories, unlike Products.
    const vector<Category>& Categories() const { return categories; }
    Product* Find(string_view id) const;
    vector<string> IDs() const;
    vector<string> Keys() const override { return IDs(); }
    // The value is the key itself. Whether a product with that id exists is not checked.
    Engine::Value Get(string_view key) const override { return string(key); }
    // None without a list of them.
    SubscriptionEditorSetting* FindSubscriptionEditorSetting(string_view productId) const;
    SubscriptionEditorSetting* FindOrCreateSubscriptionEditorSetting(string_view productId) const;
    static const vector<float>& PriceTiers(); // US dollars
    static bool BonusWithData(BonusType type);
    static void Describe(Engine::TypeBuilder<Inventory>& type);

private:
    // Called by Instance right after loading. A catalogue that comes by another way has no
    // Category links.
    void Initialize();
    // Products point back at these elements, so adding or removing a category later would mean
    // linking them all again.
    vector<Category> categories;
    Ref<SubscriptionEditorSettings> subscriptionEditorSettings;
};
// Stands outside the class because the enum is nested in Product; its range ends at Event.
constexpr auto& Names(Inventory::Product::TargetWorld) {
    return Engine::namesBetween<Inventory::Product::TargetWorld::Any, Inventory::Product::TargetWorld::Event>;
}
} // namespace Tovan::Purchasing

#pragma once
#include "economy/LifeCycle.h"
#include "foundation/KeyedValues.h"

// Whether an offer may come again: it does when its token has another value.
namespace Tovan::Offer {
using Engine::Event, Engine::Ref, Engine::TypeBuilder;
using std::string, std::string_view, std::vector;
class ProductOffer;

struct ITokenValue {
    virtual ~ITokenValue() = default;
    virtual string Key() const = 0;
    virtual bool IsConstant() const = 0;
    virtual string Value() const = 0;
};
struct IOfferTokenProvider {
    virtual ~IOfferTokenProvider() = default;
    virtual void Generate() = 0;
    virtual ITokenValue* Get(string_view key) = 0;
    virtual vector<string> Keys() const = 0;
};
class OfferTokenProvider : public Engine::Asset,
                           public IOfferTokenProvider,
                           public Core::IWorldHooker,
                           public Core::IWorldWakeup {
public:
    class TokenValue : public ITokenValue { // kept in the preferences
    public:
        string Key() const override { return key; }
        bool IsConstant() const override { return constant; }
        string Value() const override;
        void Generate();
        void EnsureNonEmpty();
        static void Describe(TypeBuilder<TokenValue>& type);

    private:
        string key;
        bool constant = false;
    };
    void Generate() override;
    ITokenValue* Get(string_view key) override;
    vector<string> Keys() const override;
    void OnBeforeJoinEvent() override { Generate(); }
    void Wakeup(Core::World& world) override;
    void Shutdown() override {}
    static void Describe(TypeBuilder<OfferTokenProvider>& type);

private:
    bool ensureNonEmpty = false;
    vector<TokenValue> tokens;
};
struct OfferTokenSelector {
    Ref<IOfferTokenProvider> provider;
    string key;
    ITokenValue* Token() const { return provider ? provider->Get(key) : nullptr; }
    static void Describe(TypeBuilder<OfferTokenSelector>& type);
};

struct IOfferHooker {
    virtual ~IOfferHooker() = default;
    virtual void OnBeforeActivate(ProductOffer& offer) = 0;
    virtual void OnAfterActivate(ProductOffer& offer) = 0;
};
// Another product at each activation.
class MaterialOfferProvider : public Engine::Asset, public Common::IKeyedValueProvider, public IOfferHooker {
public:
    static constexpr const char* PrefKey = "material_offer_product_id";
    vector<string> Keys() const override { return {"product_id", "product_id_regular"}; }
    Engine::Value Get(string_view key) const override;
    void Randomize();
    void OnBeforeActivate(ProductOffer&) override { Randomize(); }
    void OnAfterActivate(ProductOffer&) override {}
    static void Describe(TypeBuilder<MaterialOfferProvider>& type);

private:
    vector<Common::KeyedValueSelector> values; // products
};
} // namespace Tovan::Offer

#pragma once
#include "economy/OfferManager.h"
#include "economy/World.h"
#include "foundation/MasterTool.h"

// Offers on the screen.
namespace Tovan::Offer {
using Engine::SceneEvent, Engine::Value;

// One offer, and the button that buys it.
template <class T> class OfferViewBase : public ProviderComponent {
public:
    SceneEvent<> onPurchased, onExpired;
    Ref<T> Offer() const { return dynamic_cast<T*>(offer.Get()); }
    ProductOffer* OfferNoCache() const { return offer.Get(); }
    void SetOffer(ProductOffer* other) {
        TearDown();
        offer = other;
        Setup();
    }
    void Purchase() { Offer()->Purchase(); }
    void CallPopup() {}
    bool Available() const { return offer && offer->Available() && availability.MeetsOrEmpty(); }
    bool LastChance() const { return offer && offer->LastChance(); }
    bool ShowTimeLastChanceBG() const { return offer && offer->OnSale(); }
    bool HasCardBonus() const { return !Bonuses(Purchasing::BonusType::Supervisor).empty(); }
    bool HasBizPointBonus() const { return Product() && Product()->BizPointBonus() > 0; }
    bool HasBizChestBonus() const { return Product() && Product()->BizChestBonus() > 0; }
    int TotalCardBonus() const {
        int total = 0;
        for (const auto& bonus : Bonuses(Purchasing::BonusType::Supervisor)) total += bonus.AmountInt();
        return total;
    }
    bool MoreThan3Bonus() const { return Product() && Product()->bonuses.size() > 3; }

    bool Ready() const override { return bool(offer); }
    const vector<string>& BindingFilters() const override {
        static const vector<string> filters{"default", "progress"};
        return filters;
    }
    void OnEnable() override { Setup(); }
    void OnDisable() override { TearDown(); }
    static void Describe(TypeBuilder<OfferViewBase>& type) {
        using View = OfferViewBase;
        type.template Base<ProviderComponent>()
            .Field("offer", &View::offer)
            .Field("availability", &View::availability)
            .Field("onPurchased", &View::onPurchased)
            .Field("onExpired", &View::onExpired)
            .Property("Offer", &View::Offer)
            .Property("Available", &View::Available)
            .Property("LastChance", &View::LastChance)
            .Property("ShowTimeLastChanceBG", &View::ShowTimeLastChanceBG)
            .Property("HasCardBonus", &View::HasCardBonus)
            .Property("HasBizPointBonus", &View::HasBizPointBonus)
            .Property("HasBizChestBonus", &View::HasBizChestBonus)
            .Property("TotalCardBonus", &View::TotalCardBonus)
            .Property("MoreThan3Bonus", &View::MoreThan3Bonus)
            .Method("Purchase", &View::Purchase)
            .Method("CallPopup", &View::CallPopup);
    }

private:
    const Inventory::Product* Product() const { return offer ? offer->EffectiveProduct() : nullptr; }
    vector<Inventory::Bonus> Bonuses(Purchasing::BonusType type) const {
        return Product() ? Product()->BonusesByType(type) : vector<Inventory::Bonus>();
    }
    void Setup() {
        if (!offer) return Logger::Error(object, Type().fullName, "Offer is NULL");
        availability.Setup();
        offer->TimerChanged.Add(this, &OfferViewBase::OnTimer);
        offer->StateChanged.Add(this, &OfferViewBase::OnState);
        TriggerChanged(255);
    }
    void TearDown() {
        if (offer) {
            offer->TimerChanged.Remove(this, &OfferViewBase::OnTimer);
            offer->StateChanged.Remove(this, &OfferViewBase::OnState);
        }
        availability.TearDown();
    }
    void OnTimer() { TriggerChanged(2); }
    void OnState() {
        TriggerChanged(255);
        if (offer->CurrentState == ProductOffer::State::Purchased) onPurchased();
        if (offer->CurrentState == ProductOffer::State::Expired) onExpired();
    }
    Ref<ProductOffer> offer;
    Core::CompoundConditions availability;
};
class OfferView : public OfferViewBase<ProductOffer> {
public:
    static void Describe(TypeBuilder<OfferView>& type) { type.Base<OfferViewBase<ProductOffer>>(); }
};
class OfferShopBanner : public OfferView {
public:
    static void Describe(TypeBuilder<OfferShopBanner>& type) { type.Base<OfferView>(); }
};
class DoubleOfferView : public OfferViewBase<DoubleProductOffer> {
public:
    void PurchaseSecond() { Offer()->PurchaseSecond(); }
    static void Describe(TypeBuilder<DoubleOfferView>& type);
};

// What the world's banner speaks of. A game opens its own popup with onShowPopup.
class OfferButton : public ProviderComponent, public MasterTool::IToolProvider {
public:
    Ref<ProductOffer> PriorOffer;
    Ref<Core::World> World;
    SceneEvent<> onShowPopup;
    void OnWorldSet(Core::World* world);
    void ShowPopup() { onShowPopup(); }
    OfferManager* Manager() const { return World ? World->OfferManager() : nullptr; }
    Ref<Engine::Sprite> Sprite() const;
    bool HasOffer() const { return bool(PriorOffer); }
    bool LastChance() const { return PriorOffer && PriorOffer->LastChance(); }
    double Remaining() const { return PriorOffer ? std::max(PriorOffer->RemainingTime(), 0.0) : 0; }

    int Order() const override { return 70; }
    string Label() const override { return "Offer button"; }
    const vector<string>& BindingFilters() const override;
    void OnDestroy() override { TearDown(); }
    static void Describe(TypeBuilder<OfferButton>& type);

private:
    void Setup(), TearDown();
    void ChangePriorOffer(ProductOffer* offer);
    void OnTimer() { TriggerChanged(2); }
    AssetManager::AssetSelector sprite;
};
struct OpenOfferButton : Engine::Component {
    OfferSelector offer;
    void Open() {}
    static void Describe(TypeBuilder<OpenOfferButton>& type);
};

// Decides when the world's offer is to be presented, or hands on to the next trigger.
class OfferPopupTrigger : public Engine::Component, public IValueTrigger, public MasterTool::IToolProvider {
public:
    Ref<ProductOffer> PriorOffer;
    bool ShouldTriggerPopup = false; // it waits for the conditions
    Ref<Core::World> World;
    SceneEvent<> onShowPopup;
    void OnWorldSet(Core::World* world);
    void ManualTrigger(float delay);
    void TriggerNext();
    void ValueTrigger_TriggerNext();
    void ShowPopup();
    void ChangePriorOffer(ProductOffer* offer) { PriorOffer = offer; }
    void LogConditions() const;

    int Order() const override { return 71; }
    string Label() const override { return "Offer popup"; }
    vector<string> CategoryNames() const override { return {"trigger-next"}; }
    double GetValue(int) const override { return triggerNext; }
    string GetDescription(int, double) const override { return ""; }
    std::pair<bool, string> Validate(int, double) const override { return {true, ""}; }
    void OnDestroy() override { TearDown(); }
    static void Describe(TypeBuilder<OfferPopupTrigger>& type);

private:
    OfferManager* Manager() const { return World ? World->OfferManager() : nullptr; }
    void Setup(), TearDown();
    void Decide();
    void PresentWhenPossible();
    void OnNotice(ProductOffer* offer, bool shouldShowPopup);
    void OnConditionChanged();
    Core::CompoundConditions vipCondition, popupConditions;
    int triggerNext = 0;
};
} // namespace Tovan::Offer

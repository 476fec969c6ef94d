#pragma once
#include "economy/ProductOffer.h"

namespace Tovan::Offer {
// The offers of a world, and which of them its popup and its banner speak of.
class OfferManager : public Engine::Asset, public Core::IAppLifeCycle {
public:
    Core::World* World = nullptr;
    Ref<ProductOffer> OfferForPopupNotice, OfferForBannerNotice;
    Event<ProductOffer*, bool> OnNoticePopupOfferChanged; // may be none; whether the popup should open
    Event<ProductOffer*> OnNoticeBannerOfferChanged;
    const vector<Ref<ProductOffer>>& Offers() const { return offers; }

    void Wakeup(Core::World& world) override;
    void Begin() override;
    void Shutdown() override;
    void Prestige() override {}
    void Reset();
    void BeforeRedata() {}
    void RedataReset() { Reset(); }
    void AfterRedata();
    string Key() const override { return "offer_manager"; }
    void SavePersistentData(PersistentData& data) override;
    void LoadPersistentData(PersistentData& data) override;

    // None for a candidate: the best of those that run.
    void FindOfferForPopupNotice(ProductOffer* candidate);
    void FindOfferForBannerNotice(ProductOffer* candidate);
    void BannerNoticeThisOffer(ProductOffer* offer);
    void PopupNoticeThisOffer(ProductOffer* offer, bool shouldShowPopup);
    void FindOfferForNotice(ProductOffer* candidate); // one for both
    void NoticeThisOffer(ProductOffer* offer, bool shouldTriggerPopup);
    static void Describe(TypeBuilder<OfferManager>& type);

private:
    using Kind = bool (ProductOffer::*)() const;
    ProductOffer* LastChanceOf(Kind kind) const;
    ProductOffer* EndingSoonest(Kind kind) const;
    ProductOffer* LastShown(Kind kind) const;
    void OnOfferStateChanged(ProductOffer& offer, ProductOffer::State before);
    void OnPurchaseValidated(const Platform::Product& bought);
    vector<Ref<ProductOffer>> offers;
    string lastBannerNotice;
};
struct OfferSelector : Common::PropertySelector<OfferManager, ProductOffer*> {
    ProductOffer* Value() const override;
    static void Describe(TypeBuilder<OfferSelector>& type) { type.Field("name", &OfferSelector::name); }
};

struct IOfferTrigger {
    virtual ~IOfferTrigger() = default;
    Event<int, int> ConditionChanged; // category and value
    virtual int GetConditionValue(int category) const = 0;
};
class DummyOfferTrigger : public Engine::Asset, public IOfferTrigger {
public:
    int GetConditionValue(int) const override { return value; }
    void TriggerChanged() { ConditionChanged(category, value); }
    static void Describe(TypeBuilder<DummyOfferTrigger>& type);

private:
    int category = 0, value = -1;
};
} // namespace Tovan::Offer

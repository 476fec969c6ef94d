#include "game/popups/CompletionPopups.h"

#include "engine/motion/Animator.h"
#include "engine/types/Format.h"
#include "engine/types/Letters.h"
#include "engine/ui/Graphics.h"
#include "foundation/Executor.h"
#include "foundation/Secured.h"
#include "game/core/ICurrencyService.h"
#include "game/core/ISoundManager.h"
#include "game/digging/IRegionManager.h"
#include "game/museum/IGalleryManager.h"
#include "game/offers/IShopManager.h"
#include "game/offers/OfferSigns.h"
#include "monetisation/Mediation.h"

namespace Tovan::Kz::UI {
static void Write(Engine::Text& text, string what) {
    text.text = std::move(what);
    text.MarkDirty();
}

// ---- a site ----
void PopupCompleteSiteBox::DoSetup() {
    PopupBase::DoSetup();
    auto* regions = Get<IRegionManager>();
    const DiggingSiteConfig& site = *regions->GetSiteConfig(Data().Region, Data().Index);
    goldNumber = site.completeReward;
    boxNumber = site.box;
    iconKey->SetActive(!regions->IsUnlockedAllDS(regions->CurrentRegion()));
    iconMoney->SetActive(goldNumber > 0);
    iconBox->SetActive(boxNumber > 0);
    Write(*textMoney, "+$" + SecuredDouble(double(goldNumber)).ToString());
    Write(*textBox, Engine::Format("x{0}", boxNumber));
    if (Ads::Mediation::IsRewardedAvailable()) ReportAppeared(Ads::RewardType::complete_site);
    openFrom = Engine::Time::Now() + 2;
    isTaken = false;
    Get<ISoundManager>()->PlaySfxSiteComplete();
}
void PopupCompleteSiteBox::OnPress() {
    if (Engine::Time::Now() < openFrom || std::exchange(isTaken, true)) return;
    auto* regions = Get<IRegionManager>();
    regions->Add1Key();
    if (goldNumber > 0) Get<ICurrencyService>()->Add(Currency::GOLD, goldNumber, CollectType::Add);
    if (boxNumber > 0) Get<IShopManager>()->AddBox(BoxEnum::Small, int(boxNumber));
    regions->CompletedSite();
    object->Get<Engine::Animator>()->SetTrigger("close");
    Executor::Instance()->Delay(
        1, [popup = Ref(this), gallery = Get<IGalleryManager>()] { // even while another popup hides it
            if (popup) popup->Close();
            gallery->BackToGallery();
        });
}
void PopupCompleteSiteBox::Describe(TypeBuilder<PopupCompleteSiteBox>& type) {
    type.Base<PopupBase>()
        .Field("iconKey", &PopupCompleteSiteBox::iconKey)
        .Field("iconMoney", &PopupCompleteSiteBox::iconMoney)
        .Field("iconBox", &PopupCompleteSiteBox::iconBox)
        .Field("textMoney", &PopupCompleteSiteBox::textMoney)
        .Field("textBox", &PopupCompleteSiteBox::textBox)
        .Method("OnPress", &PopupCompleteSiteBox::OnPress);
}
REGISTER_TYPE(PopupCompleteSiteBox);

// ---- a museum ----
void PopupCompleteGallery::DoSetup() {
    PopupBase::DoSetup();
    const RegionConfig& region = *Get<IRegionManager>()->GetRegionConfig(Data());
    iconGallery->sprite = region.displayImage;
    iconGallery->MarkDirty();
    Write(*textGallery, Engine::ToUpper("\"" + region.displayName + "\"\nMUSEUM COMPLETED"));
    openFrom = Engine::Time::Now() + 3.5;
}
void PopupCompleteGallery::OnPress() {
    if (Engine::Time::Now() >= openFrom) Close();
}
void PopupCompleteGallery::Describe(TypeBuilder<PopupCompleteGallery>& type) {
    type.Base<PopupBase>()
        .Field("textGallery", &PopupCompleteGallery::textGallery)
        .Field("iconGallery", &PopupCompleteGallery::iconGallery)
        .Method("OnPress", &PopupCompleteGallery::OnPress);
}
REGISTER_TYPE(PopupCompleteGallery);
} // namespace Tovan::Kz::UI

#include "game/offers/VideoOffer.h"

#include "app/Listen.h"
#include "engine/ui/Graphics.h"
#include "engine/ui/Widgets.h"
#include "foundation/Constances.h"
#include "game/core/GetStats.h"
#include "game/core/ICurrencyService.h"
#include "game/core/IEffectService.h"
#include "monetisation/Mediation.h"

namespace Tovan::Kz {
using Engine::Ease, Engine::Vec3;

void VideoOffer::OnEnable() {
    Listen(this, true, &VideoOffer::OnCurrencyChange);
}
void VideoOffer::OnDisable() {
    Listen(this, false, &VideoOffer::OnCurrencyChange);
}
void VideoOffer::OnCurrencyChange(const CurrencyChangeAction& change) {
    if (change.Type == Currency::TICKET) ShowPrice();
}
void VideoOffer::ShowPrice() {
    ShowAdPrice(*iconVideo, *iconFreeAds);
    ShowGemPrice(*gem, *gemUseSkipAds);
}
void VideoOffer::GiveGold(BaseApp& app, SecuredDouble gold, Vec3 from, float burst) {
    app.IApp::Get<ICurrencyService>()->AddDirect(app.IApp::Get<GetStats>()->RegionGoldType(), gold);
    FlyGold(app, gold, from, burst);
}
void VideoOffer::FlyGold(BaseApp& app, SecuredDouble gold, Vec3 from, float burst) {
    auto* effects = app.IApp::Get<IEffectService>();
    effects->SpawnFlying(app.IApp::Get<GetStats>()->RegionGoldType(), from, 10, burst, false, true);
    effects->FlyingNumber(gold, from, Constances::diamondColor, false);
}
void VideoOffer::Describe(Engine::TypeBuilder<VideoOffer>& type) {
    type.Base<KzMono>().Field("gem", &VideoOffer::gem).Field("gemUseSkipAds", &VideoOffer::gemUseSkipAds);
}
REGISTER_TYPE(VideoOffer);

// ---- the panel ----
void VideoOfferPanel::OnCreate() {
    oriScale = ui->transform->LocalScale();
    targetGem = gem->transform->LocalPosition();
}
void VideoOfferPanel::OnEnable() {
    VideoOffer::OnEnable();
    seq.Kill();
    showing = false;
    ui->SetActive(false);
    ui->transform->SetLocalScale(Vec3(0));
}
void VideoOfferPanel::Open(float gemFrom, float gemTo) {
    seq.Kill();
    ui->SetActive(true);
    gem->alpha = 0;
    gem->transform->SetLocalPosition(targetGem + Vec3(gemFrom, 0, 0));
    seq = Engine::TweenSequence(*object)
              .Append(ScaleTo(*ui->transform, oriScale, 0.5f).SetEase(Ease::OutBack))
              .Join(FadeTo(*gem, 1, 0.2f).SetDelay(0.2f))
              .Join(MoveLocalTo(*gem->transform, targetGem + Vec3(gemTo, 0, 0), 0.2f));
}
void VideoOfferPanel::Close() {
    seq.Kill();
    seq = ScaleTo(*ui->transform, Vec3(0), 0.15f).SetEase(Ease::InSine).OnComplete([this] { ui->SetActive(false); });
}
void VideoOfferPanel::ShowAvailability() {
    bool hasVideo = Ads::Mediation::IsRewardedAvailable();
    blocking->SetActive(!hasVideo);
    button->interactable = hasVideo;
}
void VideoOfferPanel::Describe(Engine::TypeBuilder<VideoOfferPanel>& type) {
    type.Base<VideoOffer>()
        .Field("ui", &VideoOfferPanel::ui)
        .Field("descText", &VideoOfferPanel::descText)
        .Field("blocking", &VideoOfferPanel::blocking);
}
REGISTER_TYPE(VideoOfferPanel);
} // namespace Tovan::Kz

#include "game/popups/PopupOfflineReward.h"

#include <algorithm>

#include "engine/motion/Tween.h"
#include "engine/types/Format.h"
#include "engine/ui/Graphics.h"
#include "foundation/EventDispatcher.h"
#include "foundation/Secured.h"
#include "game/core/ICurrencyService.h"
#include "game/core/IEffectService.h"
#include "game/core/IOfflineManager.h"
#include "game/core/ISoundManager.h"
#include "game/offers/IAdsManager.h"
#include "game/offers/OfferSigns.h"
#include "monetisation/Mediation.h"

namespace Tovan::Kz::UI {
using Engine::Ease, Engine::TweenSequence, Engine::TweenHandle;
constexpr float angleVelocity = 140, maxAngle = 40; // degrees a second, and to each side

static string Written(int64_t gold) {
    return "$" + SecuredDouble(double(gold)).ToString();
}

void PopupOfflineReward::DoSetup() {
    PopupBase::DoSetup();
    Tell();
    clickWatchAds = watchAdsDone = hasClickClose = isShow = false;
    for (std::size_t i = 0; i < textMultiplier.size(); ++i)
        textMultiplier[i]->text = Engine::Format("{0}x", multiplierValue.at(i));
    ShowAdPrice(*adsIcon, *ticketIcon);
    SendAppeared();
    EventDispatcher::Instance().AddListener(EventType::RewardedAvailabilityChanged, this,
                                            &PopupOfflineReward::SendAppeared);
}
void PopupOfflineReward::TakeMore(const Value& data) {
    auto [reward, seconds] = data.As<std::pair<int64_t, int64_t>>();
    SetData({Data().first + reward, Data().second + seconds});
    Tell();
}
void PopupOfflineReward::Tell() {
    auto [reward, seconds] = Data();
    auto maxTime = int64_t(Get<IOfflineManager>()->Config()->maxTime);
    rewardText->text = Written(reward);
    maxOfflineTimeText->text =
        Engine::Format("Max offline time: {0}m/{1}m", std::min(seconds, maxTime) / 60, maxTime / 60);
}
void PopupOfflineReward::Cleanup() {
    PopupBase::Cleanup();
    EventDispatcher::Instance().RemoveListener(EventType::RewardedAvailabilityChanged, this,
                                               &PopupOfflineReward::SendAppeared);
}
void PopupOfflineReward::SendAppeared() {
    if (isShow || !Ads::Mediation::IsRewardedAvailable()) return;
    isShow = true;
    ReportAppeared(Ads::RewardType::offline);
}

// ---- the needle ----
void PopupOfflineReward::OnUpdate() {
    if (!clickWatchAds) SwingArrow();
}
void PopupOfflineReward::SwingArrow() {
    angle += Engine::Time::Delta() * angleVelocity * dir;
    if (std::abs(angle) > maxAngle) dir = angle < 0 ? 1 : -1;
    arrow->transform->SetLocalEuler({0, 0, angle});
    SelectMultiplier();
}
void PopupOfflineReward::SelectMultiplier() {
    auto below = std::ranges::find_if(multiplierAngle, [this](float threshold) { return angle > threshold; });
    if (below != multiplierAngle.end()) multiplierIndex = std::size_t(below - multiplierAngle.begin());
    for (std::size_t i = 0; i < textMultiplier.size(); ++i)
        textMultiplier[i]->transform->SetLocalScale(Vec3(i == multiplierIndex ? 1.2f : 1));
}
SceneObject& PopupOfflineReward::CloneMultiplier() {
    Text& label = *textMultiplier.at(multiplierIndex);
    return *Copy(*label.object, label.transform->Parent());
}

// ---- the video ----
void PopupOfflineReward::WatchAds() {
    if (clickWatchAds || hasClickClose) return;
    clickWatchAds = true;
    SceneObject& clone = CloneMultiplier();
    TweenSequence(clone)
        .Append(ScaleTo(*clone.transform, Vec3(4), 0.8f))
        .Join(ColorTo(*clone.Get<Text>(), {1, 1, 1, 0}, 0.8f))
        .Call([&clone] { Destroy(&clone); });
    if (Ads::Mediation::IsRewardedAvailable())
        TweenSequence(*this).Interval(1).Call([this] { AskForVideo(); });
    else
        clickWatchAds = false;
}
void PopupOfflineReward::AskForVideo() {
    if (!Ads::Mediation::IsRewardedAvailable()) { // no longer: nobody would call back
        clickWatchAds = false;
        return;
    }
    int64_t more = (multiplierValue.at(multiplierIndex) - 1) * Data().first;
    auto pay = [popup = Ref(this), wallet = Get<ICurrencyService>(), more] { // also if the popup is gone by then
        wallet->AddDirect(Currency::GOLD, double(more), CollectType::Add);   // what raises gold is in it
        if (popup) popup->WatchAdsCompleted();
    };
    auto dismiss = [popup = Ref(this)] {
        if (popup) popup->WatchAdsDismiss();
    };
    Get<IAdsManager>()->ShowRewardedVideo(Ads::RewardType::offline, pay, dismiss, false);
}
void PopupOfflineReward::WatchAdsDismiss() {
    if (!watchAdsDone) clickWatchAds = false;
}
void PopupOfflineReward::WatchAdsCompleted() {
    watchAdsDone = true;
    ShowMultiplied(multiplierValue.at(multiplierIndex) * Data().first);
    DoClose(2.5f);
}
void PopupOfflineReward::ShowMultiplied(int64_t newReward) { // the factor flies to the sum, which begins to count
    constexpr Engine::Color redBrown{92 / 255.f, 35 / 255.f, 35 / 255.f, 200 / 255.f};
    constexpr Engine::Color faded{redBrown.r, redBrown.g, redBrown.b, 0};
    SceneObject& clone = CloneMultiplier();
    Engine::Transform& place = *clone.transform;
    Text& label = *clone.Get<Text>();
    MoveTo(place, rewardText->transform->Position(), 0.65f).SetEase(Ease::InOutQuart);
    TweenSequence(clone)
        .Append(ScaleTo(place, Vec3(6), 0.4f).SetEase(Ease::InSine))
        .Join(RotateLocalTo(place, Vec3(0), 0.4f).SetEase(Ease::InSine))
        .Join(ColorTo(label, redBrown, 0.8f).SetEase(Ease::InSine))
        .Append(ScaleTo(place, Vec3(2), 0.25f).SetEase(Ease::OutCubic))
        .Join(ColorTo(label, faded, 0.25f).SetEase(Ease::InSine))
        .Call([this, newReward] { UpdateNumber(*rewardText, Data().first, newReward, 1); })
        .Append(ScaleTo(place, Vec3(2.2f), 0.1f))
        .Join(FadeTo(label, 0, 0.1f))
        .Call([&clone] { Destroy(&clone); });
}
void PopupOfflineReward::UpdateNumber(Text& nodeText, int64_t oldValue, int64_t newValue, float actionTime) {
    KillTweens(nodeText);
    nodeText.transform->SetLocalScale(Vec3(1));
    Engine::Transform& board = *nodeText.transform->Parent();
    auto shown = std::make_shared<double>(double(oldValue));
    TweenHandle count = Engine::TweenValue<double>(
        nodeText, [shown] { return *shown; },
        [shown, &nodeText](double value) {
            *shown = value;
            nodeText.text = Written(int64_t(value));
        },
        double(newValue), actionTime);
    TweenSequence(nodeText).Append(ScaleTo(board, Vec3(1.05f), 0.2f)).Join(count).Append(ScaleTo(board, Vec3(1), 0.2f));
}

// ---- the end ----
void PopupOfflineReward::ClickClose() {
    if (!clickWatchAds) DoClose(0.2f);
}
void PopupOfflineReward::DoClose(float delay) {
    if (std::exchange(hasClickClose, true)) return;
    TweenSequence(*this)
        .Interval(delay)
        .Call([this] {
            Get<IEffectService>()->SpawnFlying(Currency::GOLD, Vec3(0), 10, 250, true, true);
            Get<ISoundManager>()->PlaySfxClickCollect();
        })
        .Interval(0.3f)
        .Call([this] { Close(); });
}
void PopupOfflineReward::Describe(TypeBuilder<PopupOfflineReward>& type) {
    type.Base<PopupBase>()
        .Field("rewardText", &PopupOfflineReward::rewardText)
        .Field("maxOfflineTimeText", &PopupOfflineReward::maxOfflineTimeText)
        .Field("arrow", &PopupOfflineReward::arrow)
        .Field("textMultiplier", &PopupOfflineReward::textMultiplier)
        .Field("multiplierValue", &PopupOfflineReward::multiplierValue)
        .Field("multiplierAngle", &PopupOfflineReward::multiplierAngle)
        .Field("adsIcon", &PopupOfflineReward::adsIcon)
        .Field("ticketIcon", &PopupOfflineReward::ticketIcon)
        .Method("WatchAds", &PopupOfflineReward::WatchAds)
        .Method("ClickClose", &PopupOfflineReward::ClickClose);
}
REGISTER_TYPE(PopupOfflineReward);
} // namespace Tovan::Kz::UI

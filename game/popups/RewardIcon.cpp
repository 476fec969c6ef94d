#include "game/popups/RewardIcon.h"

#include "app/Listen.h"
#include "engine/drawing/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/types/Format.h"
#include "engine/ui/Graphics.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Widgets.h"
#include "game/core/IEffectService.h"
#include "game/core/ISoundManager.h"
#include "game/core/ResourceManager.h"
#include "game/core/Rewards.h"
#include "game/equipment/IClothesManager.h"
#include "ui/popups/IPopup.h"

using namespace Engine;

namespace Tovan::Kz::UI {
constexpr float burstRadius = 150, riseHeight = 150;

void RisingPicture::Start(const Transform& from) const {
    auto* popup = from.object->GetAbove<Tovan::UI::IPopup>();
    if (!popup) return;
    SceneObject& flying = *Create("RisingPicture", popup->Rectangle());
    flying.Add<LayoutElement>()->ignored = true;
    auto& image = *flying.Add<Image>();
    image.sprite = sprite;
    auto& place = static_cast<RectTransform&>(*flying.transform);
    place.SetSize(size);
    place.SetPosition(from.Position());
    Vec3 top = place.LocalPosition() + Vec3(0, riseHeight, 0);
    ScaleTo(place, Vec3(grows), seconds);
    FadeTo(image, 0, seconds).SetEase(Ease::InCirc);
    MoveLocalTo(place, top, seconds).OnComplete([object = Ref<SceneObject>(&flying)] { Destroy(object.Get()); });
}

// ---- what all have in common ----
void RewardIcon::SetReward(const string& reward) {
    textReward = reward;
    std::size_t colon = std::min(reward.find(':'), reward.size());
    textRewardType = reward.substr(0, colon);
    rewardQuantity = ParseNumber<int64_t>(string_view(reward).substr(std::min(colon + 1, reward.size()))).value_or(0);
    icon->sprite = Get<ResourceManager>()->RewardIcons()->Find(PictureName());
    ShowQuantity();
}
string RewardIcon::PictureName() const {
    if (textRewardType == "diamond" && rewardQuantity >= ManyDiamonds()) return "diamond2";
    return textRewardType == "time_travel_count" ? "time_travel" : textRewardType;
}
void RewardIcon::ShowQuantity() {
    bool isTime = textRewardType == "time_travel";
    textQuantity->text = isTime ? string() : rewardQuantity < 0 ? "∞" : Format("x{0}", rewardQuantity);
    if (!textTimeTravel) return;
    textTimeTravel->text = isTime ? Format("{0}m", rewardQuantity) : textRewardType == "time_travel_count" ? "--" : "";
}

// ---- what flies when it is received ----
void RewardIcon::FlyCurrency(Currency type, int64_t number) {
    Get<IEffectService>()->SpawnFlying(type, icon->transform->Position(), int(number), burstRadius, true, true);
}
void RewardIcon::ShowEffReceiveReward() {
    constexpr int64_t mostDiamonds = 15;
    if (textRewardType == "diamond") return FlyCurrency(Currency::DIAMOND, std::min(rewardQuantity, mostDiamonds));
    if (textRewardType == "ads_ticket") return FlyCurrency(Currency::TICKET, rewardQuantity);
    if (textRewardType == "time_travel") {
        FlyCurrency(Currency::GOLD, rewardQuantity);
        double gold = double(rewardQuantity * Stats()->GetTicketValue(Currency::GOLD));
        Get<IEffectService>()->FlyingNumber(gold, icon->transform->Position(), Color(), true);
    } else if (Rewards::BoxOf(textRewardType)) {
        RisingPicture flight = BoxFlight();
        flight.sprite = icon->sprite;
        flight.size = icon->Rectangle().Size();
        flight.Start(*icon->transform);
    } else if (textRewardType == "random_item" || textRewardType.starts_with("item_"))
        WaitForClothes(true);
}
void RewardIcon::WaitForClothes(bool on) {
    if (std::exchange(waitsForClothes, on) != on) Listen(this, on, &RewardIcon::ShowReceiveItem);
}
void RewardIcon::ShowReceiveItem(const ReceiveClothRewardAction& received) {
    constexpr float pause = 0.6f;
    WaitForClothes(false);
    float wait = 0;
    for (const Cloth& cloth : received.Cloths) {
        const ClothConfig* config = Get<IClothesManager>()->Config()->GetClothConfig(cloth.Type);
        RisingPicture flight = ClothFlight();
        if (config) flight.sprite = config->DisplayImage();
        CallInDelay(wait, [this, flight] { flight.Start(*icon->transform); });
        wait += pause;
    }
}
void RewardIcon::OnDisable() {
    WaitForClothes(false);
}
void RewardIcon::Describe(TypeBuilder<RewardIcon>& type) {
    type.Base<KzMono>()
        .Field("icon", &RewardIcon::icon)
        .Field("textQuantity", &RewardIcon::textQuantity)
        .Field("textTimeTravel", &RewardIcon::textTimeTravel);
}

// ---- on the track ----
void GPRewardIcon::Show(bool done, bool locked, Action click, Sound sound) {
    iconDone->SetActive(done);
    iconLock->SetActive(locked);
    black->SetActive(done || locked);
    auto& button = *object->Get<Button>();
    button.interactable = bool(click);
    button.onClick.RemoveAll();
    if (!click) return;
    button.onClick.Add(this, [this, click = std::move(click), sound] {
        click();
        auto* sounds = Get<ISoundManager>();
        sound == Sound::Collect ? sounds->PlaySfxClickCollect() : sounds->PlaySfxButton();
    });
}
void GPRewardIcon::ShowReward(Action click) {
    Show(false, false, std::move(click));
}
void GPRewardIcon::ShowAvaiable(Action click) {
    Show(false, false, [this, click = std::move(click)] {
        ShowEffReceiveReward();
        click();
    });
}
void GPRewardIcon::ShowLock(Action click) {
    Show(false, true, std::move(click), Sound::Button);
}
void GPRewardIcon::ShowDone() {
    Show(true, false, {});
}
void GPRewardIcon::Describe(TypeBuilder<GPRewardIcon>& type) {
    type.Base<RewardIcon>()
        .Field("iconDone", &GPRewardIcon::iconDone)
        .Field("iconLock", &GPRewardIcon::iconLock)
        .Field("black", &GPRewardIcon::black);
}
REGISTER_TYPE(GPRewardIcon);
} // namespace Tovan::Kz::UI

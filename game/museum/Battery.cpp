#include "game/museum/Battery.h"

#include "game/core/IUpgradableAttributes.h"
#include "game/offers/IAdsManager.h"

namespace Tovan::Kz {
void Battery::Load(const IBatteryConfig& newConfig, const PersistentData& data, string_view chargedKey) {
    config = &newConfig;
    int full = config->BatteryMaxCharge();
    charged = std::clamp(data.Get(chargedKey, full), 0, full);
    seconds = std::clamp(data.Get("ChargeTimeCounter", int64_t(0)), int64_t(0), config->ChargeSecond());
}
void Battery::Save(PersistentData& data, string_view chargedKey) const {
    data.Set(chargedKey, charged);
    data.Set("ChargeTimeCounter", seconds);
}
int64_t Battery::ChargeSecond() const {
    float saved = owner.Get<IUpgradableAttributes>()->GetValue(UpgradableAttribute::REDUCE_CHARGING_TIME);
    return int64_t((1 - saved) * float(config->ChargeSecond()));
}
void Battery::OnNewSecond() {
    if (charged >= config->BatteryMaxCharge() || ++seconds < ChargeSecond()) return;
    ++charged;
    seconds = 0;
}
void Battery::WatchAds(Ads::RewardType reward, bool skipGem, function<void()> callback) {
    auto fill = [this, callback = std::move(callback)] {
        charged = config->BatteryMaxCharge();
        seconds = 0;
        owner.Save(); // it has been paid for
        if (callback) callback();
    };
    owner.Get<IAdsManager>()->ShowRewardedVideo(reward, fill, {}, skipGem);
}
} // namespace Tovan::Kz

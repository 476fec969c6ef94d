#pragma once
#include "game/core/SavableManager.h"

namespace Tovan::Ads {
enum class RewardType;
}
namespace Tovan::Kz {
struct IBatteryConfig {
    virtual ~IBatteryConfig() = default;
    virtual int BatteryMaxCharge() const = 0;
    virtual int64_t ChargeSecond() const = 0; // before upgrades
};

// What a tool of the museum runs on. It is full at first, and gains one charge after the other, or all for a video.
class Battery {
public:
    explicit Battery(SavableManager& owner) : owner(owner) {}
    void Load(const IBatteryConfig& newConfig, const PersistentData& data, string_view chargedKey);
    void Save(PersistentData& data, string_view chargedKey) const;

    int Charged() const { return charged; }
    int64_t ChargeSecond() const;
    int64_t RemainTime() const { return ChargeSecond() - seconds; } // until one more
    void OnNewSecond();
    void Use() { charged = std::max(0, charged - 1); }
    void WatchAds(Ads::RewardType reward, bool skipGem, function<void()> callback);

private:
    SavableManager& owner;
    const IBatteryConfig* config = nullptr;
    int charged = 0;
    int64_t seconds = 0; // toward the next charge
};
} // namespace Tovan::Kz

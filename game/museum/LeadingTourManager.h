#pragma once
#include "game/museum/ILeadingTourManager.h"

namespace Tovan::Kz {
// A museum that nobody wants a tour of.
class LeadingTourManager : public KzMono, public ILeadingTourManager {
public:
    void Init(IApp&) override {}
    void StartUp() override {}
    void Cleanup() override {}
    int BatteryCharged() const override { return _config->BatteryMaxCharge(); }
    int64_t RemainTimeChanged() const override { return ChargeSecond(); }
    int64_t ChargeSecond() const override { return _config->ChargeSecond(); }
    const LeadingTourConfig* Config() const override { return _config.Get(); }
    const Engine::OrderedMap<Region, int>& VisitorTourNumber() const override { return waiting; }
    void TourComplete(Region) override {}
    void WatchAdsCharge(bool, function<void()>) override {}
    static void Describe(Engine::TypeBuilder<LeadingTourManager>& type);

private:
    Ref<LeadingTourConfig> _config;
    Engine::OrderedMap<Region, int> waiting;
};
} // namespace Tovan::Kz

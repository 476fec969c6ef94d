#pragma once
#include "economy/World.h"
#include "foundation/MasterTool.h"
#include "ui/binding/Providers.h"

// The developers' tools for the economy's current world. This game has none.
class DebugPanel : public Tovan::ProviderComponent, public Tovan::MasterTool::IToolProvider {
public:
    using SecuredDouble = Tovan::SecuredDouble;
    SecuredDouble Gold() const { return gold; }
    SecuredDouble BizPoint() const { return bizPoint; }
    void SetGold(SecuredDouble amount), SetBizPoint(SecuredDouble amount);

    void IncGold() { SetGold(gold * 10); }
    void DecGold() { SetGold(Less(gold)); }
    void AddGold();
    void IncBizPoint() { SetBizPoint(bizPoint * 10); }
    void DecBizPoint() { SetBizPoint(Less(bizPoint)); }
    void AddBizPoint();
    void AddDiamond(), AddReputation();
    void Prestige(), ResetPrestige();
    void AdFree(), StopAdFree();

    void OnDemandRenderingDecInterval() { SetInterval(onDemandFrameInterval - 1); }
    void OnDemandRenderingIncInterval() { SetInterval(onDemandFrameInterval + 1); }
    void OnDemandRenderingOn(), OnDemandRenderingOff();
    void BakeStatic();
    void ToggleDynamicBatching() {}
    void EvtStart(int) {}
    void DieNow(), DieOthers(); // for the crash reports

    std::string GoldGui() const { return gold.ToString(); }
    std::string BizPointGui() const { return bizPoint.ToString(); }
    std::string OnDemandRenderingIntervalGui() const { return std::to_string(onDemandFrameInterval); }

    int Order() const override { return 1; }
    std::string Label() const override { return "Tool Panel"; }
    bool HasTarget() const override;
    void OnCreate() override;
    void OnEnable() override { TriggerChangedAll(); }
    static void Describe(Engine::TypeBuilder<DebugPanel>& type);

private:
    static SecuredDouble Less(SecuredDouble amount) { return std::max(double(amount) / 10, 10.0); }
    void SetInterval(int frames);
    SecuredDouble gold, bizPoint;
    int onDemandFrameInterval = 0;
};

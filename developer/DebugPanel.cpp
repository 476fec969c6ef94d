#include "developer/DebugPanel.h"

#include <csignal>
#include <cxxabi.h>

#include "app/NativeBridge.h"
#include "economy/Universe.h"
#include "engine/drawing/Quality.h"
#include "foundation/ContentTools.h"

using namespace Tovan;

// ---- the current world ----
static Core::World& CurrentWorld() {
    if (auto* world = Core::Universe::CurrentWorld()) return *world;
    throw std::runtime_error("no world runs");
}
static Boost::PowerUp& TimeWithoutAds() {
    auto* boosts = CurrentWorld().PowerUpManager();
    if (!boosts || !boosts->AdFree()) throw std::runtime_error("the world has no time without ads");
    return *boosts->AdFree();
}
bool DebugPanel::HasTarget() const {
    return Core::Universe::CurrentWorld();
}
void DebugPanel::AddGold() {
    CurrentWorld().AddGold(gold);
}
void DebugPanel::AddBizPoint() {
    CurrentWorld().AddBizPoint(bizPoint);
}
void DebugPanel::AddDiamond() {
    CurrentWorld().AddDiamond(1000);
}
void DebugPanel::AddReputation() {
    CurrentWorld().AddReputation(1000);
}
void DebugPanel::Prestige() {
    CurrentWorld().Prestige();
}
void DebugPanel::ResetPrestige() {
    CurrentWorld().DebugResetPrestige();
}
void DebugPanel::AdFree() {
    TimeWithoutAds().ExtendDuration(1800);
}
void DebugPanel::StopAdFree() {
    TimeWithoutAds().Deactivate();
}

// ---- the panel's own numbers ----
void DebugPanel::OnCreate() {
    SetGold(10000);
    SetBizPoint(10000);
}
void DebugPanel::SetGold(SecuredDouble amount) {
    gold = amount;
    TriggerChangedAll();
}
void DebugPanel::SetBizPoint(SecuredDouble amount) {
    bizPoint = amount;
    TriggerChangedAll();
}
void DebugPanel::SetInterval(int frames) {
    onDemandFrameInterval = frames;
    TriggerChangedAll();
}

// ---- drawing ----
void DebugPanel::OnDemandRenderingOn() {
    Engine::Quality::frameInterval = onDemandFrameInterval;
}
void DebugPanel::OnDemandRenderingOff() {
    Engine::Quality::frameInterval = 0;
}
void DebugPanel::BakeStatic() {
    for (auto* baker : Engine::FindAll<StaticBaker>()) baker->Bake();
}

// ---- crashes ----
void DebugPanel::DieNow() {
    abi::__cxa_pure_virtual();
}
void DebugPanel::DieOthers() {
    Utils::ShowSystemAlert("Die Hard", "Sometimes Die is not that Hard", "Violation", "Fatal", "Abort", [](int button) {
        if (button == 0) std::raise(SIGSEGV);
        if (button == 1) std::terminate();
        if (button == 2) std::abort();
    });
}

void DebugPanel::Describe(Engine::TypeBuilder<DebugPanel>& type) {
    using Tool = MasterTool::MethodAttribute;
    constexpr bool isText = true;
    const string gold = "Gold", points = "Diamond & BizPoint", world = "World", frames = "On Demand Rendering";
    type.Base<ProviderComponent>()
        .Property("Gold", &DebugPanel::Gold, &DebugPanel::SetGold)
        .Property("BizPoint", &DebugPanel::BizPoint, &DebugPanel::SetBizPoint)
        .Field("onDemandFrameInterval", &DebugPanel::onDemandFrameInterval)
        .Method("IncGold", &DebugPanel::IncGold)
        .Mark(Tool{gold, "", 100})
        .Method("GoldGui", &DebugPanel::GoldGui)
        .Mark(Tool{gold, "", 101, isText})
        .Method("DecGold", &DebugPanel::DecGold)
        .Mark(Tool{gold, "", 102})
        .Method("AddGold", &DebugPanel::AddGold)
        .Mark(Tool{gold, "", 103})
        .Method("IncBizPoint", &DebugPanel::IncBizPoint)
        .Mark(Tool{points, "", 200})
        .Method("BizPointGui", &DebugPanel::BizPointGui)
        .Mark(Tool{points, "", 201, isText})
        .Method("DecBizPoint", &DebugPanel::DecBizPoint)
        .Mark(Tool{points, "", 202})
        .Method("AddBizPoint", &DebugPanel::AddBizPoint)
        .Mark(Tool{points, "", 203})
        .Method("AddDiamond", &DebugPanel::AddDiamond)
        .Mark(Tool{points, "+1k Diamond", 204})
        .Method("AddReputation", &DebugPanel::AddReputation)
        .Mark(Tool{points, "+1k Reputation", 205})
        .Method("OnDemandRenderingDecInterval", &DebugPanel::OnDemandRenderingDecInterval)
        .Mark(Tool{frames, "-", 300})
        .Method("OnDemandRenderingIntervalGui", &DebugPanel::OnDemandRenderingIntervalGui)
        .Mark(Tool{frames, "", 301, isText})
        .Method("OnDemandRenderingIncInterval", &DebugPanel::OnDemandRenderingIncInterval)
        .Mark(Tool{frames, "+", 302})
        .Method("OnDemandRenderingOn", &DebugPanel::OnDemandRenderingOn)
        .Mark(Tool{frames, "ON", 303})
        .Method("OnDemandRenderingOff", &DebugPanel::OnDemandRenderingOff)
        .Mark(Tool{frames, "OFF", 304})
        .Method("Prestige", &DebugPanel::Prestige)
        .Mark(Tool{world, "Prestige", 400})
        .Method("ResetPrestige", &DebugPanel::ResetPrestige)
        .Mark(Tool{world, "Reset prestige", 401})
        .Method("AdFree", &DebugPanel::AdFree)
        .Mark(Tool{world, "Ad free 30 min", 402})
        .Method("StopAdFree", &DebugPanel::StopAdFree)
        .Mark(Tool{world, "End ad free", 403})
        .Method("BakeStatic", &DebugPanel::BakeStatic)
        .Mark(Tool{world, "Bake Static", 404})
        .Method("ToggleDynamicBatching", &DebugPanel::ToggleDynamicBatching)
        .Method("EvtStart", &DebugPanel::EvtStart)
        .Method("DieNow", &DebugPanel::DieNow)
        .Method("DieOthers", &DebugPanel::DieOthers);
}
REGISTER_TYPE(DebugPanel);

#pragma once
#include "game/hud/PopupBase.h"
#include "game/offers/IAdsManager.h"

namespace Engine {
class Text;
}
namespace Tovan::Kz::UI {
// Announces a break that pays, and begins it by itself after some seconds. Every way out leads to the ad.
class PopupInterstitial : public PopupBase<ForceIntersAction> {
public:
    void OnClickBackGround(); // not at once: a finger may just have been there
    void OnClickButton() { Accept(); }
    void AdsAction() { Accept(); }
    void OnUpdate() override;
    static void Describe(TypeBuilder<PopupInterstitial>& type);

protected:
    void DoSetup() override;

private:
    void Accept();
    Ref<Text> descText, diamondText, textAdsTime;
    Ref<SceneObject> diamondSlot;
    float avaiableTime = 0, autoPlayTime = 0; // seconds left
    bool received = true;
};
} // namespace Tovan::Kz::UI

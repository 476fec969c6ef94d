#pragma once
#include "app/KzMono.h"
#include "engine/motion/Tween.h"
#include "foundation/Secured.h"
#include "game/offers/OfferSigns.h"

namespace Engine {
struct Button;
struct CanvasGroup;
class Text;
} // namespace Engine
namespace Tovan::Kz {
struct CurrencyChangeAction;

// Something in the world that is given for a video. What the player has watched for is his, even if the object is gone
// by then: rewards are given by functions that need only the app.
class VideoOffer : public KzMono {
public:
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<VideoOffer>& type);

protected:
    void ShowPrice();
    static void GiveGold(BaseApp& app, SecuredDouble gold, Engine::Vec3 from, float burst);
    static void FlyGold(BaseApp& app, SecuredDouble gold, Engine::Vec3 from, float burst); // only to see
    Ref<Engine::SceneObject> iconVideo, iconFreeAds;
    Ref<Engine::CanvasGroup> gem;
    Ref<Engine::Text> gemUseSkipAds;

private:
    void OnCurrencyChange(const CurrencyChangeAction& change);
};

// One whose panel opens while the player stands near.
class VideoOfferPanel : public VideoOffer {
public:
    void OnCreate() override;
    void OnEnable() override;
    static void Describe(Engine::TypeBuilder<VideoOfferPanel>& type);

protected:
    void Open(float gemFrom, float gemTo); // the diamond button slides out, measured from where it stands in the scene
    void Close();
    void ShowAvailability(); // once a frame while it is open
    bool showing = false;
    Ref<Engine::SceneObject> ui, blocking;
    Ref<Engine::Text> descText;
    Ref<Engine::Button> button;

private:
    Engine::Vec3 oriScale{1}, targetGem{0};
    Engine::TweenHandle seq;
};
} // namespace Tovan::Kz

#pragma once
#include "game/digging/SiteView.h"
#include "game/offers/VideoOffer.h"

namespace Engine {
class Image;
class RectTransform;
} // namespace Engine
namespace Tovan::Kz {
// A chest in the ground. Once it is dug free, it stays for some seconds and opens for a video.
class TreasureAds : public VideoOffer, public ITreasure {
public:
    bool Shown = false, Done = false;
    SecuredDouble Gold;
    int64_t Diamond = 0;

    void Init(Tile tile, SiteView& view) override;
    void OnClick(bool skipGem);
    void OnCreate() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    void OnLateUpdate() override;
    static void Describe(Engine::TypeBuilder<TreasureAds>& type);

private:
    void LeanIn(float middle); // towards the middle of the pit
    void FillChest();
    bool IsDigCompleted() const;
    void OnDig(const DigAction& action);
    void ShowTreasure();
    void ShowTime();
    void ShowTimers();
    void Gone();

    float existTime = 10; // seconds
    Tile size{2, 1, 2};
    Ref<Engine::Image> miniProgress, maxProgress;
    Ref<Engine::SceneObject> miniTimer, maxTimer, chest; // the chest jumps out of the ground as soon as it is active
    Ref<Engine::RectTransform> pointer;                  // from the offer to the chest
    Ref<Engine::Text> textRemainTime, diamondText, goldText;
    Ref<SiteView> siteView;
    Tile pos;
    float countdown = 0;
    bool isWatched = false; // its video runs, so time stands still
    Vec3 miniScale{1}, maxScale{1};
};
} // namespace Tovan::Kz

#pragma once
#include "engine/drawing/Pictures.h"
#include "foundation/Secured.h"
#include "game/hud/PopupBase.h"
#include "game/museum/DisplayItem.h"

namespace Engine {
struct Button;
class Text;
} // namespace Engine

// Popups that work, but that nothing opens: they need a layout in Popups/ and a caller.
namespace Tovan::Kz::UI {
// An exhibit is complete.
class PopupCompleteNoRV : public PopupBase<DisplayItem> {
public:
    void Close() override;
    static void Describe(TypeBuilder<PopupCompleteNoRV>& type);

protected:
    void DoSetup() override;

private:
    string name;
    Ref<Sprite> displayImage;
};
// The same, with gold for a video.
class PopupComplete : public PopupCompleteNoRV {
public:
    string CompleteReward() const;
    bool HasTicket() const;
    void PlayAds();
    void Close() override;
    static void Describe(TypeBuilder<PopupComplete>& type);

protected:
    void DoSetup() override;

private:
    void ShowNoAds();
    void OnCurrencyChanged();
    Ref<SceneObject> iconMoney, ticket, gem;
    Ref<Text> gemUseSkipAds;
    SecuredDouble completeReward = 0;
};

// A digging site is complete: a key.
class PopupCompleteSiteNoRV : public PopupBase<SecuredDouble> {
public:
    void OnPress();
    static void Describe(TypeBuilder<PopupCompleteSiteNoRV>& type);

protected:
    void DoSetup() override;

private:
    bool isPressed = false;
};
// The same, with gold for a video.
class PopupCompleteSite : public PopupCompleteSiteNoRV {
public:
    string CompleteReward() const;
    bool HasTicket() const;
    void PlayAds();
    static void Describe(TypeBuilder<PopupCompleteSite>& type);

protected:
    void DoSetup() override;

private:
    void Refresh() { TriggerChanged(-1); }
    Ref<SceneObject> iconMoney, ticket;
};

// Sells what the museum holds twice.
class PopupSellItem : public PopupBase<DummyData> {
public:
    void WatchAds() {} // nobody shows a video for it yet; then comes WatchAdsCompleted
    void WatchAdsCompleted();
    void Receive();
    static void Describe(TypeBuilder<PopupSellItem>& type);

protected:
    void DoSetup() override;

private:
    float Multiplier() const { return watchedAds ? 2 : 1; }
    void ShowPrice();
    Ref<Text> contentText;
    bool watchedAds = false;
    SecuredDouble sellValue = 0;
};

// The way back to the gallery.
class PopupRegionMap : public PopupBase<DummyData> {
public:
    void GoToGallery();
    static void Describe(TypeBuilder<PopupRegionMap>& type);

protected:
    void DoSetup() override;

private:
    Ref<Button> btnGallery;
};
} // namespace Tovan::Kz::UI

#pragma once
#include "game/offers/IAdsManager.h"
#include "game/offers/VideoOffer.h"
#include "ui/binding/DataProvider.h"

namespace Engine {
class Image;
}
namespace Tovan::Kz {
// A spot that opens from time to time: gold, diamonds, visitors, workers or power for a video.
class PlayAdsButton : public VideoOfferPanel, public virtual IDataProvider {
public:
    void ClickPlayAds(bool skipGem);
    AdsType Offers() const { return type; }
    bool IsOpen() const { return canPlay; }

    bool Ready() const override { return false; } // there is nothing to bind
    const Engine::TypeRecord* GetDataType() const override { return nullptr; }
    Engine::Value GetData() override { return {}; }
    const vector<string>& BindingFilters() const override;

    void OnCreate() override;
    void OnDestroy() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<PlayAdsButton>& type);

protected:
    virtual void ShowStatus();
    virtual void OnAdsActive(const CycleAdsActiveAction& action);
    virtual Ads::RewardType Reward() const; // what the video is for
    void ShowPlayable(const string& description);
    const AdsElement& Offer() const { return *Get<IAdsManager>()->Element(type); }

    AdsType type = AdsType::FOR_MONEY;
    int Index = 0;
    bool canPlay = false;
    Ref<Engine::SceneObject> iconPlayable;

private:
    void Reappear() { object->SetActive(true); } // what it has waited for may be done
    void OnAdsComplete(const CycleAdsCompleteAction& action);
    void PlayAdsCompleted();
    bool IsPlayerNear() const;
    string Description() const;
    Ref<Engine::Image> displayImage;
    Engine::Vec3 textPos{0};
    bool blockClick = false;
};

// Gold and diamonds lie in cases. There are two of each, at the pit and in the gallery; only one is full.
class MoneyCase : public PlayAdsButton {
public:
    static void Describe(Engine::TypeBuilder<MoneyCase>& type) { type.Base<PlayAdsButton>(); }

protected:
    void ShowStatus() override;
};
} // namespace Tovan::Kz

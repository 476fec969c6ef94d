#pragma once
#include "game/core/GetStats.h"

namespace Engine {
struct Button;
class Image;
struct Sprite;
class Text;
} // namespace Engine
namespace Tovan::Kz {
struct ReceiveClothRewardAction;
} // namespace Tovan::Kz
namespace Tovan::Kz::UI {
// Lets a picture rise from a place of a popup and fade, above all else on it.
struct RisingPicture {
    Ref<Engine::Sprite> sprite;
    Engine::Vec2 size{125};
    float seconds = 1, grows = 1;
    void Start(const Engine::Transform& from) const;
};

// The picture of a promised reward: "diamond:5".
class RewardIcon : public KzMono {
public:
    void SetReward(const string& reward);
    // Begins before the reward is given: pictures of clothes wait for the news which ones they are.
    void ShowEffReceiveReward();
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<RewardIcon>& type);

protected:
    virtual int64_t ManyDiamonds() const { return 6; } // from here on it is a heap
    virtual RisingPicture BoxFlight() const { return {.seconds = 1.5f}; }
    virtual RisingPicture ClothFlight() const { return {}; }
    virtual string PictureName() const; // in the atlas of rewards
    virtual void ShowQuantity();
    void WaitForClothes(bool on);
    void FlyCurrency(Currency type, int64_t number);

    Ref<Engine::Image> icon;
    Ref<Engine::Text> textQuantity, textTimeTravel;
    string textReward, textRewardType;
    int64_t rewardQuantity = 0;

private:
    void ShowReceiveItem(const ReceiveClothRewardAction& received);
    bool waitsForClothes = false;
};

// On the reward track, and in the offer of its premium half.
class GPRewardIcon : public RewardIcon {
public:
    using Action = function<void()>;
    void ShowReward(Action click);   // no click: it can't be pressed
    void ShowAvaiable(Action click); // as above, with the flight of what is received
    void ShowLock(Action click);
    void ShowDone();
    static void Describe(Engine::TypeBuilder<GPRewardIcon>& type);

private:
    enum class Sound { Collect, Button };
    void Show(bool done, bool locked, Action click, Sound sound = Sound::Collect);
    Ref<Engine::SceneObject> iconDone, iconLock, black;
};
} // namespace Tovan::Kz::UI

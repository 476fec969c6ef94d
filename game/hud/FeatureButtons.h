#pragma once
#include "engine/motion/Tween.h"
#include "foundation/Secured.h"
#include "game/hud/CanvasViewBase.h"

namespace Engine {
class RawImage;
}
namespace Tovan::Kz {
class RenderAvatar;
struct PlacePieceAnimDoneAction;
} // namespace Tovan::Kz
namespace Tovan::Kz::UI {
// The buttons of the main screen that lead to the game's features. They come as the story allows.
class FeatureButton : public CanvasViewBase<DummyData> {
public:
    static void Describe(TypeBuilder<FeatureButton>& type);

protected:
    void DoSetup() override;
    void DoCleanup() override;
    virtual void Follow(bool on) = 0; // what changes its look
    bool IsStoryFree() const;
    void Refresh() { TriggerChanged(-1); }
    void AnimNew(); // the badge wobbles until the button is cleaned up

private:
    Ref<SceneObject> newItem;
    Engine::TweenHandle wobble;
};

// To the book of all exhibits.
class CollectionButton : public FeatureButton {
public:
    bool IsVisible() const { return IsStoryFree(); }
    bool HasNew() const;
    void ShowCollection();
    static void Describe(TypeBuilder<CollectionButton>& type);

protected:
    void DoSetup() override;
    void Follow(bool on) override;

private:
    void OnPiecePlaced(const PlacePieceAnimDoneAction& placed);
};

// To the wardrobe, for those who own clothes.
class EquipmentButton : public FeatureButton {
public:
    bool IsVisible() const;
    bool HasNewEquipment() const;
    bool ShowTutorial() const;
    void ShowEquipmentPopup();
    static void Describe(TypeBuilder<EquipmentButton>& type);

protected:
    void Follow(bool on) override;

private:
    void OnNewCloth() { TriggerChanged(Progress); }
};

// To the other museums.
class MuseumListButton : public FeatureButton {
public:
    bool IsVisible() const { return IsStoryFree(); }
    bool NewRegion() const;
    bool TutorialNewRegion() const;
    void ShowMuseumList();
    void OnEnable() override;
    static void Describe(TypeBuilder<MuseumListButton>& type);

protected:
    void DoSetup() override;
    void Follow(bool on) override;

private:
    bool IsAffordable() const;
    SecuredDouble UnlockCost = 0; // of the second museum
};

// To the helpers, or to the one at work.
class InviteButton : public FeatureButton {
public:
    enum State { Waiting, Inviting, AtWork };
    bool IsVisible() const;
    bool IsShowTime() const { return ButtonState != Inviting; }
    void ShowInvitePopup();
    static void Describe(TypeBuilder<InviteButton>& type);

protected:
    void DoSetup() override;
    void Follow(bool on) override;

private:
    State StateNow() const;
    void ShowButton();
    void OnNewSecond();
    Ref<RenderAvatar> renderAvatar;
    Ref<RawImage> avatar;
    int ButtonState = Waiting;
    string textTime;
};
} // namespace Tovan::Kz::UI

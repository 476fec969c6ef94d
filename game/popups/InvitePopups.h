#pragma once
#include "game/digging/IInviteManager.h"
#include "game/hud/PopupBase.h"
#include "ui/popups/PopupController.h"
#include "ui/views/CanvasListView.h"

namespace Engine {
class RawImage;
class Text;
} // namespace Engine
namespace Tovan::Kz {
class RenderAvatar;
}
namespace Tovan::Kz::UI {
// The helpers who offer to dig along, or how long it takes until others come.
class InvitePopup : public PopupBase<DummyData> {
public:
    Tovan::UI::ListData Items() const; // their numbers
    bool IsReadyInvite() const;
    string TextTime;
    void Cleanup() override;
    static void Describe(TypeBuilder<InvitePopup>& type);

protected:
    void DoSetup() override;
    void OnResumed() override;

private:
    void OnNewSecond();
    void ShowHelpers();
    void Refresh() { TriggerChanged(-1); }
    Ref<Tovan::UI::CanvasListView> canvasListView;
};

// A helper in the list, by number.
class InviteItem : public CanvasViewBase<int> {
public:
    Tovan::UI::ListData Items() const;
    void OnClickView();
    static void Describe(TypeBuilder<InviteItem>& type);

protected:
    void DoSetup() override;

private:
    Ref<RawImage> avatar;
    Ref<RenderAvatar> renderAvatar;
    Ref<Text> displayName;
};

// A helper in large. Here he is invited.
class InvitePopupView : public PopupBase<int> {
public:
    Tovan::UI::ListData Items() const;
    const string& DisplayName() const { return character.displayName; }
    bool IsInviteCharacter() const;
    string TextTimeLeft;
    void ClickInvite();
    static void Describe(TypeBuilder<InvitePopupView>& type);

protected:
    void DoSetup() override;

private:
    void OnNewSecond();
    Ref<RawImage> avatar;
    Ref<RenderAvatar> renderAvatar;
    InviteCharacter character;
};

// Who came by while the player was away, at first with one diamond each. These are in the wallet already; each claim
// lets the counter show them.
class InviteOfflinePopup : public PopupBase<vector<InviteCharacter>>, public Tovan::UI::ITakesMore {
public:
    Tovan::UI::ListData Items();
    vector<bool> Claimeds;
    vector<int> Diamonds; // of each guest
    int UnclaimedDiamonds() const;
    bool TakesMore() const override { return !hasClickClose && UnclaimedDiamonds() > 0; }
    void TakeMore(const Value& data) override; // the next absence: whoever is still there has found more
    void ClickClose();
    void Cleanup() override;
    static void Describe(TypeBuilder<InviteOfflinePopup>& type);

protected:
    void DoSetup() override;

private:
    Ref<Tovan::UI::CanvasListView> canvasListView;
    bool hasClickClose = false;
};

struct InviteOfflineItemData {
    int Index = 0;
    Kz::InviteCharacter InviteCharacter;
    Ref<InviteOfflinePopup> Popup;
    static void Describe(TypeBuilder<InviteOfflineItemData>& type);
};

// One of those visitors.
class InviteOfflineItem : public CanvasViewBase<InviteOfflineItemData> {
public:
    bool IsClaim() const;
    int Diamonds() const;
    void ClickClaimReward();
    void Cleanup() override;
    static void Describe(TypeBuilder<InviteOfflineItem>& type);

protected:
    void DoSetup() override;

private:
    void ClaimReward();
    void MarkClaimed();
    Ref<RawImage> avatar;
    Ref<RenderAvatar> renderAvatar;
    Ref<Text> displayName;
    Ref<SceneObject> Diamond;
};
} // namespace Tovan::Kz::UI

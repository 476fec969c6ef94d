#pragma once
#include "engine/motion/Tween.h"
#include "foundation/SmallComponents.h"
#include "game/core/Currency.h"
#include "game/hud/CanvasViewBase.h"
#include "game/museum/DisplayItem.h"

namespace Tovan::Kz {
struct CleanFossilCompleteAction;
struct CurrencyChangeAction;
struct EndChangeSkinAction;
struct IDisplayItems;
struct StartCleanFossilAction;
struct ToogleBottomButton;
} // namespace Tovan::Kz
namespace Tovan::Kz::UI {
// Shows the poses of an exhibit one after the other; the exhibit itself takes each.
class ChangePoseUI : public CanvasViewBase<DummyData>, public IEscapeResponder {
public:
    enum Offer { NotForSale, ForSale, Owned, Applied };
    void OpenUI(DisplayItem type);
    void ClickPrev();
    void ClickNext();
    void ClickUse();
    void ClickBuy();
    void Close();
    bool HandleEscape() override;

    int ButtonState() const;
    string TextCost() const;
    string TextApplied() const;
    bool CanUpgradeMoney() const;
    bool IsShowTutorial() const;
    bool IsShowTutorialHand() const;
    void Setup(DummyData data) override;
    static void Describe(TypeBuilder<ChangePoseUI>& type);

private:
    void Turn(int poses);
    void ReviewSkin();
    void OnCurrencyChange(const CurrencyChangeAction&) { TriggerChanged(-1); }
    Ref<Engine::SceneObject> parent, tutorialHand;
    IDisplayItems* displayItems = nullptr;
    DisplayItem focusType = DisplayItem::NONE;
    int currentIndex = 0, skinNumber = 1;
};

// The button beside a complete exhibit that opens them.
class BottomButtonUI : public KzMono {
public:
    void ShowUIChangePose();
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<BottomButtonUI>& type);

private:
    void Listen(bool on);
    void Toggle(const ToogleBottomButton& action);
    void OnStartClean(const StartCleanFossilAction&) { parent->SetActive(false); }
    void OnCleanComplete(const CleanFossilCompleteAction& action);
    void OnEndChangeSkin(const EndChangeSkinAction&) { parent->SetActive(true); }
    Ref<Engine::SceneObject> group, parent, tutorialHand;
    Ref<ChangePoseUI> chagePoseUI;
    function<void()> changePose;
    DisplayItem itemType = DisplayItem::NONE;
    Engine::TweenHandle showing;
};
} // namespace Tovan::Kz::UI

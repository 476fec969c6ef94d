#pragma once
#include "engine/motion/Tween.h"
#include "foundation/SharedSwitch.h"
#include "game/hud/PopupBase.h"
#include "game/offers/IShopManager.h"
#include "game/offers/OpenBoxPopupData.h"

namespace Engine {
class Animator;
class Text;
} // namespace Engine
namespace Tovan::Kz::UI {
// What may lie in a box.
class PopupBuyBoxInfo : public PopupBase<BoxEnum> {
public:
    BoxConfig::Box Config() const { return *Get<IShopManager>()->BoxConfig()->GetBoxConfig(Data()); }
    bool IsShowCommon() const { return Config().commonRate > 0; }
    bool IsShowRare() const { return Config().rareRate > 0; }
    bool IsShowEpic() const { return Config().epicRate > 0; }
    bool IsShowLegendary() const { return Config().legendaryRate > 0; }
    bool IsShowUltimate() const { return Config().ultimateRate > 0; }
    bool IsShowDiamond() const { return Config().MostDiamonds() > 0; }
    bool IsShowEpicXmas() const { return Config().epic_xmas_item; }
    string DiamondText() const;
    static void Describe(TypeBuilder<PopupBuyBoxInfo>& type);
};

// A box falls in, each tap takes a piece out of it, and at the end all lie side by side. The player owns them already.
class OpenBoxPopup : public PopupBase<OpenBoxPopupData>, public IOpensNextBox {
public:
    void Setup(OpenBoxPopupData data) override;
    void Cleanup() override;
    void ShowOpenNext(const OpenBoxPopupData& data) override;
    void OnClick();
    void ClickSkip();
    static void Describe(TypeBuilder<OpenBoxPopup>& type);

protected:
    void AnimateShow(float seconds, Call done) override; // it fills the screen: nothing grows

private:
    void DOSetup(const OpenBoxPopupData& data);
    void RemoveTiles();
    void DoEffect(float delay);
    void TakeOut(SceneObject& tile);
    void PutBack(SceneObject& tile, float seconds, float alpha);
    void ShowAll();
    void FlashAfterwards(Engine::TweenSequence& steps);
    void GoOn();
    void ShowBtnSkip(bool on);
    void Play(const std::function<void(Engine::TweenSequence&)>& fill); // no taps meanwhile
    SceneObject& Prize(SceneObject& tile) const { return *tile.children.front(); }

    Ref<SceneObject> box1, box2, box3, box4, box5, box6, equipmentPrefab, diamondPrefab, itemHParent;
    Ref<Transform> itemVParent, itemVParentStartPos, itemVParentEndPos, itemOpenShowPos, boxParent;
    int maxClothInARow = 3;
    Ref<CanvasGroup> background;
    Ref<Engine::Text> textTap;
    Ref<SceneObject> btnSkip;

    vector<Ref<SceneObject>> itemViews;
    Ref<Engine::Animator> boxAnim;
    Hold othersAreSilent;
    bool openQueue = false, clickEnable = false;
    int itemIndexShow = 0; // the next one; beyond their number: all have been shown
    Engine::TweenHandle seq;
};
} // namespace Tovan::Kz::UI

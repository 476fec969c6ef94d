#include "game/popups/BoxPopups.h"

#include "engine/motion/Animator.h"
#include "engine/objects/World.h"
#include "engine/types/Format.h"
#include "engine/ui/Widgets.h"
#include "game/core/SoundManager.h"
#include "game/popups/EquipmentItemView.h"

using Engine::Ease, Engine::FadeTo, Engine::MoveTo, Engine::TweenSequence;

namespace Tovan::Kz::UI {
// ---- what may lie in it ----
string PopupBuyBoxInfo::DiamondText() const {
    return Engine::Format("Up to {0}", Config().MostDiamonds());
}
void PopupBuyBoxInfo::Describe(TypeBuilder<PopupBuyBoxInfo>& type) {
    type.Base<PopupBase>()
        .Property("Config", &PopupBuyBoxInfo::Config)
        .Property("IsShowCommon", &PopupBuyBoxInfo::IsShowCommon)
        .Property("IsShowRare", &PopupBuyBoxInfo::IsShowRare)
        .Property("IsShowEpic", &PopupBuyBoxInfo::IsShowEpic)
        .Property("IsShowLegendary", &PopupBuyBoxInfo::IsShowLegendary)
        .Property("IsShowUltimate", &PopupBuyBoxInfo::IsShowUltimate)
        .Property("IsShowDiamond", &PopupBuyBoxInfo::IsShowDiamond)
        .Property("IsShowEpicXmas", &PopupBuyBoxInfo::IsShowEpicXmas)
        .Property("DiamondText", &PopupBuyBoxInfo::DiamondText);
}
REGISTER_TYPE(PopupBuyBoxInfo);

// ---- the feast ----
void OpenBoxPopup::Setup(OpenBoxPopupData data) {
    othersAreSilent = SoundManager::SoundLayer.Keep();
    background->alpha = 0;
    FadeTo(*background, 1, 1);
    openQueue = data.openQueue;
    PopupBase::Setup(data);
    DOSetup(data);
    DoEffect(1);
}
void OpenBoxPopup::Cleanup() {
    othersAreSilent = nullptr;
    seq.Kill();
    RemoveTiles();
    PopupBase::Cleanup();
}
void OpenBoxPopup::ShowOpenNext(const OpenBoxPopupData& data) {
    RemoveTiles();
    DOSetup(data);
    DoEffect(0);
}
void OpenBoxPopup::AnimateShow(float, Call done) {
    transform->SetLocalScale(Vec3(1));
    done();
}
void OpenBoxPopup::RemoveTiles() {
    for (auto& tile : itemViews)
        if (auto* view = tile ? tile->Get<EquipmentItemView>() : nullptr) view->Cleanup();
    itemViews.clear();
    for (auto& row : itemVParent->object->children) Destroy(row.get());
}
void OpenBoxPopup::DOSetup(const OpenBoxPopupData& data) {
    itemIndexShow = 0;
    for (auto& old : boxParent->object->children) Destroy(old.get());
    Ref<SceneObject> boxes[] = {box1, box2, box3, box4, box5, box6};
    auto kind = std::size_t(data.box);
    boxAnim = Copy(kind < std::size(boxes) ? *boxes[kind] : *box2, boxParent.Get())->Get<Engine::Animator>();

    int count = int(data.clothes.size()) + (data.diamond > 0);
    SceneObject* row = nullptr;
    for (int i = 0; i < count; ++i) {
        if (i % maxClothInARow == 0) row = Copy(*itemHParent, itemVParent.Get());
        bool isCloth = i < int(data.clothes.size());
        SceneObject* tile = Copy(isCloth ? *equipmentPrefab : *diamondPrefab, row->transform);
        if (isCloth)
            tile->Get<EquipmentItemView>()->Setup(data.clothes[std::size_t(i)]);
        else
            tile->GetBelow<Engine::Text>()->text = Engine::Format("x{0}", data.diamond);
        itemViews.emplace_back(tile);
    }
}

// A popup that opens ends its own tweens: these belong to the place of the box.
void OpenBoxPopup::Play(const std::function<void(TweenSequence&)>& fill) {
    clickEnable = false;
    seq.Kill();
    TweenSequence steps(*boxParent);
    fill(steps);
    steps.Call([this] { clickEnable = true; });
    seq = steps;
}
void OpenBoxPopup::DoEffect(float delay) {
    ShowBtnSkip(false);
    itemVParent->SetPosition(itemVParentStartPos->Position());
    for (auto& tile : itemViews) {
        tile->Get<CanvasGroup>()->alpha = 0;
        Prize(*tile).transform->SetLocalScale(Vec3(0));
    }
    textTap->color = {1, 1, 1, 0};
    boxAnim->object->SetActive(false);
    Play([&](TweenSequence& steps) {
        steps.Interval(delay)
            .Call([this] {
                Get<ISoundManager>()->PlaySfxBoxFall();
                boxAnim->object->SetActive(true);
            })
            .Interval(0.2f)
            .Call([this] {
                ShowBtnSkip(true);
                FadeTo(*textTap, 0.8f, 0.5f);
            });
    });
}
void OpenBoxPopup::OnClick() {
    int count = int(itemViews.size());
    if (!clickEnable) return;
    if (itemIndexShow > count) return GoOn();
    if (itemIndexShow > 0) PutBack(*itemViews[std::size_t(itemIndexShow - 1)], 0.2f, 0.6f);
    itemIndexShow == count ? ShowAll() : TakeOut(*itemViews[std::size_t(itemIndexShow)]);
    ++itemIndexShow;
}
void OpenBoxPopup::PutBack(SceneObject& tile, float seconds, float alpha) {
    Transform& prize = *Prize(tile).transform;
    ScaleTo(prize, Vec3(1), seconds).SetEase(Ease::InOutSine);
    MoveLocalTo(prize, Vec3(0), seconds).SetEase(Ease::InOutSine);
    FadeTo(*tile.Get<CanvasGroup>(), alpha, seconds);
}
void OpenBoxPopup::TakeOut(SceneObject& tile) {
    bool isFirst = itemIndexShow == 0;
    auto* sounds = Get<ISoundManager>();
    boxAnim->SetTrigger(isFirst ? "click0" : "click");
    if (isFirst) {
        FadeTo(*textTap, 0, 0.5f);
        sounds->PlaySfxOpenBox();
    } else
        CallInDelay(0.3f, [sounds] { sounds->PlaySfxClickBox(); });
    Transform& prize = *Prize(tile).transform;
    prize.SetPosition(boxParent->Position());
    Play([&](TweenSequence& steps) {
        steps.Interval(isFirst ? 0.8f : 0.5f)
            .Append(FadeTo(*tile.Get<CanvasGroup>(), 1, 0.2f))
            .Call([prize = Ref(&Prize(tile))] { prize->Get<Engine::Animator>()->SetTrigger("flash"); })
            .Append(ScaleTo(prize, Vec3(2), 0.5f).SetEase(Ease::OutBack))
            .Join(MoveTo(prize, itemOpenShowPos->Position(), 0.35f).SetEase(Ease::InOutSine));
    });
}
void OpenBoxPopup::ShowAll() {
    ShowBtnSkip(false);
    Get<ISoundManager>()->PlaySfxOpenBoxComplete();
    boxAnim->SetTrigger("close");
    Play([this](TweenSequence& steps) {
        steps.Interval(0.3f).Call([this] {
            for (auto& tile : itemViews) FadeTo(*tile->Get<CanvasGroup>(), 1, 0.5f);
        });
        steps.Interval(0.5f).Append(MoveTo(*itemVParent, itemVParentEndPos->Position(), 1).SetEase(Ease::InOutSine));
        FlashAfterwards(steps);
    });
}
void OpenBoxPopup::FlashAfterwards(TweenSequence& steps) {
    steps.Interval(0.2f)
        .Call([this] {
            for (auto& tile : itemViews) Prize(*tile).Get<Engine::Animator>()->SetTrigger("flash");
        })
        .Interval(0.3f);
}
void OpenBoxPopup::ClickSkip() {
    itemIndexShow = int(itemViews.size()) + 1;
    ShowBtnSkip(false);
    FadeTo(*textTap, 0, 0.5f);
    Get<ISoundManager>()->PlaySfxOpenBoxComplete();
    Play([this](TweenSequence& steps) {
        boxAnim->SetTrigger("close");
        for (auto& tile : itemViews) {
            KillTweens(*Prize(*tile).transform);
            KillTweens(*tile->Get<CanvasGroup>());
            PutBack(*tile, 0.1f, 1);
        }
        steps.Interval(0.1f).Append(MoveTo(*itemVParent, itemVParentEndPos->Position(), 0.2f).SetEase(Ease::InOutSine));
        FlashAfterwards(steps);
    });
}
void OpenBoxPopup::GoOn() {
    clickEnable = false;
    if (openQueue && Get<IShopManager>()->Open1Box()) return;
    FadeTo(*background, 0, 0.2f).OnComplete([this] { Close(); });
}
void OpenBoxPopup::ShowBtnSkip(bool on) { // while it is hidden, taps go through it
    btnSkip->Get<Engine::Button>()->interactable = on;
    auto& group = *btnSkip->Get<CanvasGroup>();
    group.blocksTouches = on;
    FadeTo(group, on ? 1 : 0, 0.5f);
}
void OpenBoxPopup::Describe(TypeBuilder<OpenBoxPopup>& type) {
    type.Base<PopupBase>()
        .Field("box1", &OpenBoxPopup::box1)
        .Field("box2", &OpenBoxPopup::box2)
        .Field("box3", &OpenBoxPopup::box3)
        .Field("box4", &OpenBoxPopup::box4)
        .Field("box5", &OpenBoxPopup::box5)
        .Field("box6", &OpenBoxPopup::box6)
        .Field("equipmentPrefab", &OpenBoxPopup::equipmentPrefab)
        .Field("diamondPrefab", &OpenBoxPopup::diamondPrefab)
        .Field("itemVParent", &OpenBoxPopup::itemVParent)
        .Field("itemHParent", &OpenBoxPopup::itemHParent)
        .Field("itemVParentStartPos", &OpenBoxPopup::itemVParentStartPos)
        .Field("itemVParentEndPos", &OpenBoxPopup::itemVParentEndPos)
        .Field("itemOpenShowPos", &OpenBoxPopup::itemOpenShowPos)
        .Field("boxParent", &OpenBoxPopup::boxParent)
        .Field("maxClothInARow", &OpenBoxPopup::maxClothInARow)
        .Field("background", &OpenBoxPopup::background)
        .Field("textTap", &OpenBoxPopup::textTap)
        .Field("btnSkip", &OpenBoxPopup::btnSkip)
        .Method("OnClick", &OpenBoxPopup::OnClick)
        .Method("ClickSkip", &OpenBoxPopup::ClickSkip);
}
REGISTER_TYPE(OpenBoxPopup);
} // namespace Tovan::Kz::UI

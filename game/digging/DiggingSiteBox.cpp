#include "game/digging/DiggingSiteBox.h"

#include "engine/drawing/Particles.h"
#include "engine/motion/Tween.h"
#include "engine/types/Format.h"
#include "engine/ui/Graphics.h"
#include "foundation/Constances.h"
#include "game/core/GetStats.h"
#include "game/core/ICurrencyService.h"
#include "game/core/IEffectService.h"
#include "game/core/ISoundManager.h"
#include "game/core/Player.h"
#include "game/digging/BuriedFinds.h"
#include "game/digging/DigActions.h"
#include "game/digging/IRegionManager.h"
#include "game/digging/PlayerMovement.h"
#include "game/hud/CanvasUI.h"
#include "game/hud/PackButton.h"
#include "game/museum/IDisplayItems.h"
#include "game/museum/PieceModel.h"

namespace Tovan::Kz {
using Engine::Ease, Engine::TweenSequence;

void DiggingSiteBox::OnCreate() {
    key->SetActive(false);
    collectedSite->SetActive(false);
    touchEff->Stop();
}
void DiggingSiteBox::OnEnable() {
    Get<IActionService>()->Subscribe<BuildSiteCompleteAction>(this, &DiggingSiteBox::ShowCircle);
}
void DiggingSiteBox::OnDisable() {
    if (auto* actions = Get<IActionService>())
        actions->Unsubscribe<BuildSiteCompleteAction>(this, &DiggingSiteBox::ShowCircle);
}
void DiggingSiteBox::ShowCircle() {
    auto* site = Get<IRegionManager>()->GetDS();
    bool isFull = !site->ItemsInBox().empty() || site->DiamondInBox() > 0 || site->GoldInBox() > 0;
    collectedSite->SetActive(isFull);
    hadPick = !isFull;
}
void DiggingSiteBox::AddPieceToBox(const DiggableItem&) {
    ShowCircle();
}
void DiggingSiteBox::OnUpdate() {
    if (hadPick) return;
    bool stands = Player::GroundDistance(CircleTransform().Position()) < 0.8f;
    timeCheck = stands ? timeCheck + Engine::Time::Delta() : 0;
    progress->fill = timeCheck / time;
    progress->MarkDirty();
    if (timeCheck <= time) return;
    hadPick = true;
    timeCheck = 0;
    Pick();
}
void DiggingSiteBox::Pick() {
    auto* site = Get<IRegionManager>()->GetDS();
    auto* effects = Get<IEffectService>();
    auto loot = site->CollectBoxItems();
    int left = int(site->ItemsInBox().size()), taken = int(loot.pieces.size());
    if (loot.gold > 0) {
        Vec3 place = boxModel->transform->Position();
        effects->SpawnFlying(Stats()->RegionGoldType(), place, 10, 150, false, true);
        effects->FlyingNumber(loot.gold, place, Constances::diamondColor, false);
        Get<ISoundManager>()->PlaySfxCollect();
    }
    for (int i = 0; i < taken; ++i) FlyPiece(loot.pieces[std::size_t(i)], i);
    for (int i = 0; double(i) < loot.diamonds; ++i) FlyDiamond(i, taken, i == left, loot.diamonds);
    bool isDugOut = site->HighestDiggingStrata() < 0; // else the last blow completes the site
    StartRoutine(Complete(float(left) * 0.2f + 1.2f, isDugOut));
    CallInDelay(1, [this] { ShowCircle(); });
    if (taken > 0 || loot.diamonds > 0) touchEff->Play();
}
Engine::Routine DiggingSiteBox::Complete(float delay, bool isDugOut) {
    co_await Engine::Seconds(delay);
    key->SetActive(false);
    auto* site = Get<IRegionManager>()->GetDS();
    if (isDugOut && site->CheckSiteComplete()) site->SiteCompleted();
}
void DiggingSiteBox::FlyPiece(const DiggableItem& piece, int number) {
    auto* config = Get<IDisplayItems>()->GetConfig(piece.Type);
    auto* player = Player::Figure();
    auto* camera = Engine::Camera::Main();
    auto* root = UI::CanvasUI::Instance;
    Ref<UI::PackButton> pack = root ? root->object->GetBelow<UI::PackButton>() : nullptr;
    if (!config || !player || !camera || !pack) return;
    auto* flying = Engine::Create("Piece", boxModel->transform);
    ShowPiece(*flying, *config, piece.Index);
    Engine::Transform& place = *flying->transform;
    place.SetLocalPosition({0, 0.5f, 0});
    place.SetLocalScale(Vec3(10));
    TweenSequence(*flying)
        .Interval(float(number) * 0.3f)
        .Call([&place, player = Ref(player)] {
            if (!player) return;
            place.SetParent(player->transform);
            Engine::RotateLocalTo(place, {0, 720, 0}, 2).SetEase(Ease::Linear);
            Engine::JumpLocalTo(place, {0, 2.5f, 0}, 1, 0.5f).SetEase(Ease::InOutSine);
        })
        .Interval(0.6f)
        .Call([this, &place, camera = Ref(camera), pack] {
            if (!camera || !pack) return;
            place.SetParent(camera->transform);
            Get<ISoundManager>()->PlaySfxPop();
            Engine::MoveLocalTo(place, InFrontOfCamera(pack->CollectPosition(), 20), 0.4f).SetEase(Ease::InOutSine);
        })
        .Interval(0.4f)
        .Call([flying, pack] {
            if (pack) pack->OnDoAnim();
            Engine::Destroy(flying);
        });
}
void DiggingSiteBox::FlyDiamond(int number, int piecesTaken, bool saysHowMany, double diamonds) {
    auto* flying = Engine::Copy(*diamondTemplate, boxModel->transform);
    Engine::Transform& place = *flying->transform;
    place.SetLocalPosition({0, 0.5f, 0});
    place.SetLocalScale(Vec3(1));
    flying->SetActive(true);
    TweenSequence(*flying)
        .Interval(std::max(0.f, float(piecesTaken) * 0.3f + float(number - piecesTaken) * 0.05f))
        .Call([&place] {
            auto* camera = Engine::Camera::Main();
            if (!camera) return;
            place.SetParent(camera->transform);
            Engine::MoveLocalTo(place, InFrontOfCamera(DiamondCounterPosition(), 20), 0.4f).SetEase(Ease::InOutSine);
        })
        .Interval(0.4f)
        .Call([this, flying, saysHowMany, diamonds] {
            Engine::Destroy(flying);
            auto* player = Player::Figure();
            if (!saysHowMany || !player) return;
            string text = Engine::Format("+{0}", diamonds);
            Get<IEffectService>()->FlyingText(text, player->transform->Position(), Constances::diamondColor);
            Get<IActionService>()->Dispatch<CurrencyCollectAction>(Currency::DIAMOND, CollectType::Collect);
        });
}
void DiggingSiteBox::Describe(Engine::TypeBuilder<DiggingSiteBox>& type) {
    type.Base<KzMono>()
        .Field("boxModel", &DiggingSiteBox::boxModel)
        .Field("collectedSite", &DiggingSiteBox::collectedSite)
        .Field("key", &DiggingSiteBox::key)
        .Field("progress", &DiggingSiteBox::progress)
        .Field("touchEff", &DiggingSiteBox::touchEff)
        .Field("diamondTemplate", &DiggingSiteBox::diamondTemplate)
        .Field("time", &DiggingSiteBox::time);
}
REGISTER_TYPE(DiggingSiteBox);
} // namespace Tovan::Kz

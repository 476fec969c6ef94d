#include "game/digging/PlayerDigging.h"

#include <cmath>

#include "engine/drawing/Particles.h"
#include "engine/drawing/Solid.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Navigation.h"
#include "game/core/GetStats.h"
#include "game/core/GlobalVar.h"
#include "game/core/IEffectService.h"
#include "game/digging/IRegionManager.h"
#include "game/offers/IAdsManager.h"

namespace Tovan::Kz {
using BehaviorTree::NodeState;
using Engine::Random, Engine::Time;

NodeState TaskDance::Evaluate() {
    if (!site.CheckSiteComplete()) return NodeState::FAILURE;
    animator->SetBool("dance", true);
    return NodeState::SUCCESS;
}

namespace {
// The rhythm of the one player's swings. A new tile or a touch begins it anew.
struct Swing {
    float time = 0;
    bool hasHit = false;
};

class TaskMove : public BehaviorTree::Node { // gives way while the player steers
public:
    TaskMove(PlayerMovement& movement, Swing& swing) : movement(movement), swing(swing) {}
    NodeState Evaluate() override {
        if (!movement.IsMoving2() && movement.Mode != PlayerMovement::MoveMode::CLIMB) return NodeState::FAILURE;
        ClearData("target");
        ClearData("move_target");
        swing.time = 0;
        return NodeState::SUCCESS;
    }

private:
    PlayerMovement& movement;
    Swing& swing;
};

// What both searches know: the nearest tile that the figure may dig.
class TileSearch : public BehaviorTree::Node {
public:
    TileSearch(PlayerMovement& movement, PlayerSleep& sleep, bool topOnly, IDiggingSite& site)
        : movement(movement), sleep(sleep), topOnly(topOnly), site(site) {}

protected:
    bool Find(Tile& tile, float reach, float above) const {
        Vec3 place = movement.transform->Position();
        float distance = 0;
        bool found =
            topOnly ? site.GetPlayerDigTile(place, tile, distance) : site.GetPlayerDigTile2(place, tile, distance);
        return found && place.y < -float(tile.y) + above && distance <= reach * reach;
    }
    PlayerMovement& movement;
    PlayerSleep& sleep;

private:
    bool topOnly;
    IDiggingSite& site;
};
class CheckDigAvaiable : public TileSearch {
public:
    using TileSearch::TileSearch;
    NodeState Evaluate() override {
        if (sleep.IsSleeping()) {
            ClearData("move_target");
            return NodeState::FAILURE;
        }
        if (GetData<Tile>("move_target")) return NodeState::SUCCESS;
        Tile tile;
        if (!Find(tile, MapConstance::DIGABLE_DISTANCE, 0.9f)) return NodeState::FAILURE;
        SetData("move_target", tile);
        return NodeState::SUCCESS;
    }
};
class FindNearDiggable : public TileSearch {
public:
    using TileSearch::TileSearch;
    NodeState Evaluate() override {
        Tile tile;
        if (sleep.IsSleeping() || !Find(tile, MapConstance::FINDABLE_DISTANCE, 0.1f)) return NodeState::FAILURE;
        SetData("target", tile);
        return NodeState::SUCCESS;
    }
};

class TaskDig : public BehaviorTree::Node {
public:
    TaskDig(PlayerMovement& movement, Ref<Engine::Animator> animator, bool topOnly, IDiggingSite& site, Swing& swing)
        : movement(movement), animator(animator), topOnly(topOnly), site(site), swing(swing) {}
    NodeState Evaluate() override {
        Tile tile = *GetData<Tile>("move_target");
        if (tile != std::exchange(lastTileTarget, tile)) swing.time = 0;
        Vec3 way = MapUtils::GetWorldTilePos(tile) - movement.transform->Position();
        turn.Toward(*movement.transform, way.x, way.z);
        float pace = movement.Stats()->PlayerDigSpeed() + 1;
        if (swing.time == 0) {
            swing.hasHit = false;
            animator->SetTrigger("sholve");
            animator->SetFloat("dig_speed", pace);
        }
        swing.time += Time::Delta();
        if (!swing.hasHit && swing.time >= BT_PlayerDigging::BaseDiggingTime / pace) Hit(tile);
        if (swing.time >= (BT_PlayerDigging::BaseDiggingTime + BT_PlayerDigging::BaseRestTime) / pace) {
            if (site.GetTileHealth(tile) <= 0) {
                ClearData("move_target");
                ClearData("target");
            }
            swing.time = 0;
        }
        return NodeState::RUNNING;
    }

private:
    void Hit(Tile tile) {
        auto* stats = movement.Stats();
        float health = site.GetTileHealth(tile);
        float damage = std::min(stats->PlayerPower(), site.Config()->GetStrataHealth(tile.y));
        bool lucky = Random::Value() < stats->PlayerLuckyStrike();
        float golden = stats->PlayerGoldenStrike();
        site.Dig({tile, damage, true, golden, stats->PlayerMultiDig(), lucky});
        if (!topOnly && health < damage && tile.y < site.Config()->height - 1)
            site.Dig({{tile.x, tile.y + 1, tile.z}, damage - health, true, golden, 0, false});
        auto* effects = movement.Get<IEffectService>();
        effects->DigDirt(tile, site.GetTileHealthRatio(tile));
        if (lucky) effects->LuckyStrike(tile, site.GetTileHealthRatio(tile));
        swing.hasHit = true;
    }
    PlayerMovement& movement;
    Ref<Engine::Animator> animator;
    bool topOnly;
    IDiggingSite& site;
    Swing& swing;
    Tile lastTileTarget = noTile;
    DampedTurn turn;
};
class TaskGoToTarget : public BehaviorTree::Node {
public:
    TaskGoToTarget(PlayerMovement& movement, Ref<Engine::Animator> animator) : movement(movement), animator(animator) {}
    NodeState Evaluate() override {
        Vec3 way = MapUtils::GetWorldTilePos(*GetData<Tile>("target")) - movement.transform->Position();
        Vec3 direction = Engine::Normalized(way);
        turn.Toward(*movement.transform, direction.x, direction.z);
        float speed = movement.Stats()->PlayerSpeed(), distance = glm::length(way);
        if (distance < speed * Time::Delta()) {
            movement.MoveInDigMode(direction, distance);
            ClearData("target");
            return NodeState::SUCCESS;
        }
        movement.MoveInDigMode(direction, speed);
        if (!animator->GetBool("isMove")) animator->SetBool("isMove", true);
        if (animator->State() != "move") animator->SetTrigger("move");
        return NodeState::RUNNING;
    }

private:
    PlayerMovement& movement;
    Ref<Engine::Animator> animator;
    DampedTurn turn;
};
Swing playerSwing;
} // namespace

std::unique_ptr<BehaviorTree::Node> BT_PlayerDigging::SetupTree() {
    using namespace BehaviorTree;
    IDiggingSite& site = *Get<IRegionManager>()->GetDS();
    PlayerMovement& movement = *playerMovement;
    PlayerSleep& sleep = *playerSleep;
    return std::make_unique<Selector>(
        std::make_unique<TaskDance>(animator, site), std::make_unique<TaskMove>(movement, playerSwing),
        std::make_unique<Sequence>(std::make_unique<CheckDigAvaiable>(movement, sleep, digTopOnly, site),
                                   std::make_unique<TaskDig>(movement, animator, digTopOnly, site, playerSwing)),
        std::make_unique<Sequence>(std::make_unique<FindNearDiggable>(movement, sleep, digTopOnly, site),
                                   std::make_unique<TaskGoToTarget>(movement, animator)));
}
void BT_PlayerDigging::Describe(Engine::TypeBuilder<BT_PlayerDigging>& type) {
    type.Base<Tree>()
        .Field("agent", &BT_PlayerDigging::agent)
        .Field("animator", &BT_PlayerDigging::animator)
        .Field("playerSleep", &BT_PlayerDigging::playerSleep)
        .Field("playerMovement", &BT_PlayerDigging::playerMovement)
        .Field("digTopOnly", &BT_PlayerDigging::digTopOnly);
}
REGISTER_TYPE(BT_PlayerDigging);

// ---- the golden shovel ----
void AutoChangeSholve::OnEnable() {
    const AdsElement* boost = Get<IAdsManager>()->Element(AdsType::FOR_POWER);
    Show(boost && boost->IsInDelayTime());
}
void AutoChangeSholve::Show(bool gold) {
    lastIsGold = gold;
    auto* renderer = sholve->Get<Engine::SolidRenderer>();
    if (!renderer) return;
    renderer->material = gold ? sholveGold : nullptr;
    renderer->Changed();
}
void AutoChangeSholve::OnUpdate() {
    if ((nextCheck -= Time::Delta()) > 0) return;
    nextCheck = 0.5f;
    const AdsElement* boost = Get<IAdsManager>()->Element(AdsType::FOR_POWER);
    bool gold = boost && boost->IsInDelayTime();
    if (gold == lastIsGold) return;
    Show(gold);
    if (gold) particle->Play();
}
void AutoChangeSholve::Describe(Engine::TypeBuilder<AutoChangeSholve>& type) {
    type.Base<KzMono>()
        .Field("sholve", &AutoChangeSholve::sholve)
        .Field("sholveGold", &AutoChangeSholve::sholveGold)
        .Field("particle", &AutoChangeSholve::particle);
}
REGISTER_TYPE(AutoChangeSholve);

// ---- the roller ----
void PlayerWithRoller::OnUpdate() {
    using MoveMode = PlayerMovement::MoveMode;
    if (playerMovement->Mode == MoveMode::DIG && Stats()->RoomInBag() == 0) {
        playerMovement->ChangeMode(MoveMode::DIG_FULL);
        roller->SetActive(false);
        return;
    }
    bool digs = playerMovement->Mode == MoveMode::DIG;
    roller->SetActive(digs);
    const AdsElement* boost = Get<IAdsManager>()->Element(AdsType::FOR_POWER);
    bool wide = digs && boost && boost->IsInDelayTime();
    rollerBuff1->SetActive(wide);
    rollerBuff2->SetActive(wide);
    if (digs && playerMovement->IsMoving()) {
        if (!wide)
            Roll(*damPoint);
        else
            Roll(*damPointAds1), Roll(*damPointAds2);
        rollSpeed = 0.5f;
    } else
        rollSpeed *= 0.6f;
    if (auto* drum = roller->Get<Engine::Animator>()) drum->SetFloat("roll_speed", rollSpeed);
}
void PlayerWithRoller::Roll(const Engine::SceneObject& point) {
    if ((nextDigTime -= Time::Delta()) > 0) return;
    nextDigTime = baseDigTime;
    IDiggingSite& site = *Get<IRegionManager>()->GetDS();
    Vec3 place = point.transform->Position();
    int y = site.HighestDiggingStrata();
    if (y < 0) return;
    for (int i = -2; i <= 2; ++i)
        for (int j = -2; j <= 2; ++j)
            Strike(site, {int(std::floor(place.x)) + i, y, int(std::floor(place.z)) + j}, place,
                   Stats()->PlayerPower());
}
void PlayerWithRoller::Strike(IDiggingSite& site, Tile tile, Vec3 point, float power) {
    float distance = MapUtils::GetDistanceSquareToTileIgnoreY(point, tile);
    if (!site.Config()->Contains(tile) || distance >= 2) return;
    for (int i = 0; i < site.Config()->height && site.GetTileHealth(tile) > 0; ++i) {
        site.Dig({tile, (2 - distance) * power * 0.125f, true, 0, 0, false});
        if (Random::Value() < 0.1f) Get<IEffectService>()->DigDirt(tile, site.GetTileHealthRatio(tile));
    }
}
void PlayerWithRoller::Describe(Engine::TypeBuilder<PlayerWithRoller>& type) {
    type.Base<KzMono>()
        .Field("damPoint", &PlayerWithRoller::damPoint)
        .Field("damPointAds1", &PlayerWithRoller::damPointAds1)
        .Field("damPointAds2", &PlayerWithRoller::damPointAds2)
        .Field("roller", &PlayerWithRoller::roller)
        .Field("rollerBuff1", &PlayerWithRoller::rollerBuff1)
        .Field("rollerBuff2", &PlayerWithRoller::rollerBuff2)
        .Field("rollerModel", &PlayerWithRoller::rollerModel)
        .Field("playerMovement", &PlayerWithRoller::playerMovement);
}
REGISTER_TYPE(PlayerWithRoller);

void PlayerABTest::OnCreate() {
    bool digs = GlobalVar::DigMode == 0;
    playerDig->SetActive(digs);
    playerRoll->SetActive(!digs);
    playerMovement->SetAnimator((digs ? playerDig : playerRoll)->Get<Engine::Animator>());
}
void PlayerABTest::Describe(Engine::TypeBuilder<PlayerABTest>& type) {
    type.Base<KzMono>()
        .Field("playerDig", &PlayerABTest::playerDig)
        .Field("playerRoll", &PlayerABTest::playerRoll)
        .Field("playerMovement", &PlayerABTest::playerMovement);
}
REGISTER_TYPE(PlayerABTest);
} // namespace Tovan::Kz

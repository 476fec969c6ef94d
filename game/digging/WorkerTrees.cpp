#include "game/digging/WorkerTrees.h"

#include <cmath>

#include "engine/motion/Animator.h"
#include "engine/motion/Navigation.h"
#include "game/core/GetStats.h"
#include "game/core/IEffectService.h"
#include "game/digging/DiggingScene.h"
#include "game/digging/IInviteManager.h"
#include "game/digging/IRegionManager.h"
#include "game/digging/IWorkerManager.h"
#include "game/digging/PlayerDigging.h"
#include "game/offers/IAdsManager.h"

namespace Tovan::Kz {
using BehaviorTree::Node, BehaviorTree::NodeState, BehaviorTree::Selector, BehaviorTree::Sequence;
using Engine::Random, Engine::Time;
using std::make_unique;

namespace {
// What every node of a worker's tree asks for.
class WorkerNode : public Node {
public:
    explicit WorkerNode(Worker& worker) : worker(worker), site(*worker.Get<IRegionManager>()->GetDS()) {}

protected:
    float Speed() const { return worker.Get<IWorkerManager>()->Config()->workerSpeed; }
    float Step() const { return Speed() * Time::Delta(); }
    Vec3 Place() const { return worker.transform->Position(); }
    Worker& worker;
    IDiggingSite& site;
};

class Worker_CheckDigAvaiable : public WorkerNode {
public:
    using WorkerNode::WorkerNode;
    NodeState Evaluate() override {
        if (const Tile* digging = GetData<Tile>("tile")) {
            const bool* rest = GetData<bool>("rest");
            if ((rest && *rest) || site.GetTileHealth(*digging) > 0)
                return NodeState::SUCCESS; // a swing is always finished
            worker.RemoveOccupyTile(Tile(*digging));
            ClearData("tile");
        }
        if (worker.listOccupyTiles.empty()) return NodeState::FAILURE;
        Tile claimed = worker.listOccupyTiles.front();
        if (site.GetTileHealth(claimed) <= 0) {
            worker.ClearOccupyTiles();
            return NodeState::FAILURE;
        }
        constexpr float reach = MapConstance::W_DIGABLE_DISTANCE * MapConstance::W_DIGABLE_DISTANCE;
        if (MapUtils::GetDistanceSquareToTileIgnoreY(Place(), claimed) > reach) return NodeState::FAILURE;
        SetData("tile", claimed);
        return NodeState::SUCCESS;
    }
};

// One digger's strength; the two kinds of diggers differ in nothing else.
struct Strength {
    float pace, digTime, restTime, power, golden, multi, lucky;
};
class WorkerDig : public WorkerNode {
public:
    WorkerDig(Worker& worker, std::function<Strength()> strength) : WorkerNode(worker), strength(std::move(strength)) {}
    NodeState Evaluate() override {
        Tile tile = *GetData<Tile>("tile");
        if (tile != std::exchange(lastTileTarget, tile)) diggingCounter = 0;
        Vec3 way = MapUtils::GetWorldTilePos(tile) - Place();
        turn.Toward(*worker.transform, way.x, way.z);
        if (tile.y == int(std::floor(-Place().y))) StepToward(way);
        Strength now = strength();
        if (diggingCounter == 0) {
            digThisHit = false;
            worker.animator->SetTrigger("sholve");
            worker.animator->SetFloat("dig_speed", now.pace);
        }
        diggingCounter += Time::Delta();
        if (!digThisHit && diggingCounter >= now.digTime / now.pace) Hit(tile, now);
        if (diggingCounter >= (now.digTime + now.restTime) / now.pace) {
            SetData("rest", false);
            if (site.GetTileHealth(tile) <= 0) worker.RemoveOccupyTile(tile);
            diggingCounter = 0;
        }
        return NodeState::RUNNING;
    }

private:
    void StepToward(Vec3 way) { // one unit a second
        float distance = glm::length(way);
        worker.Move(distance < Time::Delta() ? way * distance : way / distance * Time::Delta());
    }
    void Hit(Tile tile, const Strength& now) {
        SetData("rest", true);
        bool lucky = Random::Value() < now.lucky;
        site.Dig({tile, now.power, false, now.golden, now.multi, lucky});
        auto* effects = worker.Get<IEffectService>();
        if (lucky) effects->LuckyStrike(tile, site.GetTileHealthRatio(tile));
        worker.UpdateY();
        effects->DigDirt(tile, site.GetTileHealthRatio(tile));
        digThisHit = true;
    }
    std::function<Strength()> strength;
    Tile lastTileTarget = noTile;
    float diggingCounter = 0;
    bool digThisHit = false;
    DampedTurn turn;
};
std::function<Strength()> HiredStrength(Worker& worker) {
    return [&worker] {
        auto* stats = worker.Stats();
        auto* config = worker.Get<IWorkerManager>()->Config();
        return Strength{
            stats->WorkerDigSpeed(),     config->digTime,         config->digRestTime,       stats->WorkerPower(),
            stats->WorkerGoldenStrike(), stats->WorkerMultiDig(), stats->WorkerLuckyStrike()};
    };
}
std::function<Strength()> InvitedStrength(Worker& worker) {
    return [&worker] {
        auto* invites = worker.Get<IInviteManager>();
        return Strength{invites->DigSpeed() + 1, BT_PlayerDigging::BaseDiggingTime, BT_PlayerDigging::BaseRestTime,
                        invites->GetPower(),     invites->GoldenStrike(),           invites->MultiDig(),
                        invites->LuckyStrike()};
    };
}

class WorkerGoToTile : public WorkerNode {
public:
    using WorkerNode::WorkerNode;
    NodeState Evaluate() override {
        if (!GetData<Tile>("tile_goto")) {
            if (worker.listOccupyTiles.empty()) return NodeState::FAILURE;
            SetData("tile_goto", worker.listOccupyTiles.front());
        }
        Tile goal = *GetData<Tile>("tile_goto");
        if (site.GetTileHealth(goal) <= 0) {
            ClearData("tile_goto");
            worker.ClearOccupyTiles();
            return NodeState::FAILURE;
        }
        worker.Move(Engine::Normalized(MapUtils::GetWorldTilePos(goal) - Place()) * Step());
        worker.animator->SetFloat("move_speed", 0.6f);
        return NodeState::SUCCESS;
    }
};
class DefineListTiles : public WorkerNode {
public:
    using WorkerNode::WorkerNode;
    NodeState Evaluate() override {
        bool claimed = !worker.DefinedOccupyTiles().empty();
        worker.UpdateY();
        return claimed ? NodeState::SUCCESS : NodeState::FAILURE;
    }
};

// ---- workers that an ad hires ----
class AdWorkerNode : public WorkerNode {
public:
    explicit AdWorkerNode(WorkerClimbLader& worker) : WorkerNode(worker), climber(worker) {}

protected:
    const AdsElement* Offer() const { return worker.Get<IAdsManager>()->Element(AdsType::FOR_WORKER); }
    bool IsHired() const { return Offer() && Offer()->IsInDelayTime(); }
    bool IsDugOut() const { return site.HighestDiggingStrata() < 0; }
    Vec3 WayOnGround(Vec3 to) const { return {to.x - Place().x, 0, to.z - Place().z}; }
    Vec3 Ladder() const { return climber.Lader()->transform->Position(); }
    // True on the surface; in the pit it walks to the ladder first.
    bool IsOut() {
        ClearData("tile");
        if (climber.mode == WorkerClimbLader::MoveMode::CLIMB) return false;
        if (Place().y >= 0.5f) return true;
        worker.Move(Engine::Normalized(WayOnGround(Ladder())) * Step());
        return false;
    }
    bool GoTo(Vec3 place) { // on the surface; true once it is there
        Vec3 way = WayOnGround(place);
        if (glm::length(way) < 0.05f) {
            worker.transform->SetPosition(place);
            return true;
        }
        climber.MoveGround(Engine::Normalized(way) * Step());
        return false;
    }
    WorkerClimbLader& climber;
};
class CheckCannotPlayAds : public AdWorkerNode {
public:
    using AdWorkerNode::AdWorkerNode;
    NodeState Evaluate() override {
        bool canPlay = IsHired() || (Offer() && Offer()->IsAvaiable);
        return GetData<Tile>("tile") || canPlay ? NodeState::FAILURE : NodeState::SUCCESS;
    }
};
class CheckIsNotWorkingTime : public AdWorkerNode {
public:
    using AdWorkerNode::AdWorkerNode;
    NodeState Evaluate() override {
        if (GetData<Tile>("tile")) return NodeState::FAILURE;
        return IsDugOut() || !IsHired() ? NodeState::SUCCESS : NodeState::FAILURE;
    }
};
class GoToHidingSite : public AdWorkerNode {
public:
    GoToHidingSite(WorkerClimbLader& worker, Vec3 hidingPos) : AdWorkerNode(worker), hidingPos(hidingPos) {}
    NodeState Evaluate() override {
        if (IsOut()) GoTo(hidingPos);
        return NodeState::SUCCESS;
    }

private:
    Vec3 hidingPos;
};
class GoToWaitingSite : public AdWorkerNode {
public:
    GoToWaitingSite(WorkerClimbLader& worker, Vec3 place, Vec3 rotation)
        : AdWorkerNode(worker), place(place), rotation(rotation) {}
    NodeState Evaluate() override {
        if (!IsOut()) return NodeState::SUCCESS;
        if (GoTo(place))
            turn.Toward(*worker.transform, std::sin(glm::radians(rotation.y)), std::cos(glm::radians(rotation.y)));
        else
            worker.animator->SetFloat("move_speed", 0.6f);
        return NodeState::SUCCESS;
    }

private:
    Vec3 place, rotation;
    DampedTurn turn;
};
class CheckOnGroundWorkerAds : public AdWorkerNode {
public:
    using AdWorkerNode::AdWorkerNode;
    NodeState Evaluate() override {
        bool onGround = climber.mode == WorkerClimbLader::MoveMode::CLIMB || Place().y > 0.5f;
        return onGround ? NodeState::SUCCESS : NodeState::FAILURE;
    }
};
class GotoDiggingArera : public AdWorkerNode {
public:
    using AdWorkerNode::AdWorkerNode;
    NodeState Evaluate() override {
        if (Place().y <= 0.5f) return NodeState::SUCCESS;
        climber.MoveGround(Engine::Normalized(WayOnGround(Ladder())) * Step() * 2.5f);
        worker.animator->SetFloat("move_speed", 1.5f);
        return NodeState::SUCCESS;
    }
};
class GotoDiggingAreraAgent : public AdWorkerNode { // the same on a path round all obstacles
public:
    GotoDiggingAreraAgent(WorkerClimbLader& worker, Engine::NavAgent& agent) : AdWorkerNode(worker), agent(agent) {}
    NodeState Evaluate() override {
        if (Place().y > 0.5f) {
            agent.SetEnabled(true);
            agent.SetDestination({Ladder().x, Place().y, Ladder().z});
        }
        if (climber.mode == WorkerClimbLader::MoveMode::CLIMB)
            agent.SetEnabled(false);
        else if (agent.IsEnabled())
            worker.animator->SetBool("isMove", true);
        return NodeState::SUCCESS;
    }

private:
    Engine::NavAgent& agent;
};
class WorkerRoll : public WorkerNode {
public:
    using WorkerNode::WorkerNode;
    NodeState Evaluate() override {
        const Tile* goal = GetData<Tile>("tile_goto");
        if (!goal) return NodeState::FAILURE;
        bool isThere = goal->x == -1 || MapUtils::GetDistanceSquareToTileIgnoreY(Place(), *goal) < 0.05f;
        if (isThere || site.GetTileHealth(*goal) <= 0) {
            ClearData("tile_goto");
            return NodeState::FAILURE;
        }
        worker.Move(Engine::Normalized(MapUtils::GetWorldTilePos(*goal) - Place()) * Step() * 0.5f);
        return NodeState::SUCCESS;
    }
};
class DefineNewRollTile : public WorkerNode {
public:
    using WorkerNode::WorkerNode;
    NodeState Evaluate() override {
        SetData("tile_goto", worker.DefinedRollingTile());
        return NodeState::SUCCESS;
    }
};
} // namespace

// ---- hired workers ----
std::unique_ptr<Node> BT_Worker::SetupTree() {
    Worker& own = *worker;
    return make_unique<Selector>(make_unique<TaskDance>(animator, *Get<IRegionManager>()->GetDS()),
                                 make_unique<Sequence>(make_unique<Worker_CheckDigAvaiable>(own),
                                                       make_unique<WorkerDig>(own, HiredStrength(own))),
                                 make_unique<WorkerGoToTile>(own), make_unique<DefineListTiles>(own));
}
void BT_Worker::Describe(Engine::TypeBuilder<BT_Worker>& type) {
    type.Base<Tree>().Field("animator", &BT_Worker::animator).Field("worker", &BT_Worker::worker);
}
REGISTER_TYPE(BT_Worker);

// ---- ad workers ----
void AdWorkerTree::TakePlace() {
    InitPos = transform->Position();
    InitRot = transform->Euler();
    if (auto* hiding = Engine::FindObject("WorkerAdsStartPos")) HidingPos = hiding->transform->Position();
    const AdsElement* offer = Get<IAdsManager>()->Element(AdsType::FOR_WORKER);
    bool isHired = offer && offer->IsInDelayTime();
    if (!isHired && !(offer && offer->IsAvaiable)) transform->SetPosition(HidingPos);
    auto* site = Get<IRegionManager>()->GetDS();
    if (!isHired || site->HighestDiggingStrata() < 0) return;
    int x = Random::Range(1, site->Config()->width - 1), z = Random::Range(1, site->Config()->length - 1);
    worker->PlaceInPit({x, 0, z});
}
void AdWorkerTree::OnStart() {
    TakePlace();
    Tree::OnStart();
    if (worker->mode == WorkerClimbLader::MoveMode::MOVE_ON_DIG) animator->SetBool("rolling", true);
}
void AdWorkerTree::Describe(Engine::TypeBuilder<AdWorkerTree>& type) {
    type.Base<Tree>().Field("animator", &AdWorkerTree::animator).Field("worker", &AdWorkerTree::worker);
}
std::unique_ptr<Node> AdWorkerTree::ComeAndGo() const {
    WorkerClimbLader& own = *worker;
    return make_unique<Selector>(
        make_unique<Sequence>(make_unique<CheckCannotPlayAds>(own), make_unique<GoToHidingSite>(own, HidingPos)),
        make_unique<Sequence>(make_unique<CheckIsNotWorkingTime>(own),
                              make_unique<GoToWaitingSite>(own, InitPos, InitRot)),
        make_unique<Sequence>(make_unique<CheckOnGroundWorkerAds>(own), make_unique<GotoDiggingArera>(own)));
}
std::unique_ptr<Node> BT_WorkerAds::SetupTree() {
    WorkerClimbLader& own = *worker;
    return make_unique<Selector>(ComeAndGo(), make_unique<WorkerRoll>(own), make_unique<DefineNewRollTile>(own));
}
REGISTER_TYPE(BT_WorkerAds);
std::unique_ptr<Node> BT_WorkerAdsDig::SetupTree() {
    WorkerClimbLader& own = *worker;
    return make_unique<Selector>(ComeAndGo(),
                                 make_unique<Sequence>(make_unique<Worker_CheckDigAvaiable>(own),
                                                       make_unique<WorkerDig>(own, HiredStrength(own))),
                                 make_unique<WorkerGoToTile>(own), make_unique<DefineListTiles>(own));
}
REGISTER_TYPE(BT_WorkerAdsDig);

void WorkerWithRoller::OnUpdate() {
    bool rolls = workerMovement->mode == WorkerClimbLader::MoveMode::MOVE_ON_DIG;
    roller->SetActive(rolls);
    if (!rolls) return;
    if (auto* drum = roller->Get<Engine::Animator>()) drum->SetFloat("roll_speed", 0.5f);
    if ((nextDigTime -= Time::Delta()) > 0) return;
    nextDigTime = 0.05f;
    Roll();
}
void WorkerWithRoller::Roll() {
    IDiggingSite& site = *Get<IRegionManager>()->GetDS();
    Vec3 point = damPoint->transform->Position();
    float power = Stats()->WorkerPower() * 0.25f;
    for (int i = -1; i <= 1; ++i)
        for (int j = -1; j <= 1; ++j) {
            Tile tile{int(std::floor(point.x)) + i, site.HighestDiggingStrata(), int(std::floor(point.z)) + j};
            float distance = MapUtils::GetDistanceSquareToTileIgnoreY(point, tile);
            if (distance >= 0.8f || !site.Config()->Contains(tile) || site.GetTileHealth(tile) <= 0) continue;
            site.Dig({tile, (0.8f - distance) * power, false, 0, 0, false});
            if (Random::Value() < 0.05f) Get<IEffectService>()->DigDirt(tile, site.GetTileHealthRatio(tile));
        }
}
void WorkerWithRoller::Describe(Engine::TypeBuilder<WorkerWithRoller>& type) {
    type.Base<KzMono>()
        .Field("damPoint", &WorkerWithRoller::damPoint)
        .Field("roller", &WorkerWithRoller::roller)
        .Field("workerMovement", &WorkerWithRoller::workerMovement);
}
REGISTER_TYPE(WorkerWithRoller);

// ---- the invited helper ----
void BT_InvitedPlayer::OnCreate() {
    if (auto* tent = Engine::FindFirst<WorkerTent>()) worker->Init(*tent);
}
void BT_InvitedPlayer::OnEnable() {
    if (!root) return;
    root->ClearData("tile");
    root->ClearData("tile_goto");
    worker->ClearOccupyTiles();
}
void BT_InvitedPlayer::OnStart() {
    Tree::OnStart();
    if (worker->mode == WorkerClimbLader::MoveMode::MOVE_ON_DIG) animator->SetBool("rolling", true);
}
std::unique_ptr<Node> BT_InvitedPlayer::SetupTree() {
    WorkerClimbLader& own = *worker;
    return make_unique<Selector>(make_unique<Sequence>(make_unique<CheckOnGroundWorkerAds>(own),
                                                       make_unique<GotoDiggingAreraAgent>(own, *agent)),
                                 make_unique<Sequence>(make_unique<Worker_CheckDigAvaiable>(own),
                                                       make_unique<WorkerDig>(own, InvitedStrength(own))),
                                 make_unique<WorkerGoToTile>(own), make_unique<DefineListTiles>(own));
}
void BT_InvitedPlayer::Describe(Engine::TypeBuilder<BT_InvitedPlayer>& type) {
    type.Base<Tree>()
        .Field("animator", &BT_InvitedPlayer::animator)
        .Field("worker", &BT_InvitedPlayer::worker)
        .Field("agent", &BT_InvitedPlayer::agent);
}
REGISTER_TYPE(BT_InvitedPlayer);
} // namespace Tovan::Kz

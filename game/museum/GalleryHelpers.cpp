#include "game/museum/GalleryHelpers.h"

#include "app/Listen.h"
#include "engine/drawing/Particles.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Navigation.h"
#include "engine/sound/Sound.h"
#include "engine/ui/Graphics.h"
#include "foundation/StringUtils.h"
#include "game/core/IEffectService.h"
#include "game/core/ISoundManager.h"
#include "game/core/TimeManager.h"
#include "game/museum/DisplayItemModel.h"
#include "game/museum/DisplayItemSlot.h"
#include "game/museum/DroppedMoney.h"
#include "game/museum/GalleryView.h"
#include "game/museum/ICleanFossilManager.h"

namespace Tovan::Kz {
using BehaviorTree::Node, BehaviorTree::NodeState, BehaviorTree::Selector, BehaviorTree::Sequence;
using Engine::Random, Engine::Time, Engine::TypeBuilder;
using std::make_unique;

// ---- what the robot decides ----
namespace {
class RobotNode : public Node {
public:
    explicit RobotNode(NpcCleaner& robot) : robot(robot), cleans(*robot.Get<ICleanFossilManager>()) {}

protected:
    DisplayItemSlot* Slot() const { // the one it serves
        auto* stored = GetData<Ref<DisplayItemSlot>>("slot");
        return stored ? stored->Get() : nullptr;
    }
    NpcCleaner& robot;
    ICleanFossilManager& cleans;
};

class Cleaning : public RobotNode {
public:
    using RobotNode::RobotNode;
    NodeState Evaluate() override {
        constexpr float reach = 0.5f;
        DisplayItemSlot* slot = Slot();
        if (!slot) return NodeState::FAILURE;
        bool isDirty = cleans.IsDirty(slot->Type());
        if (!isDirty) ClearData("slot");
        bool works = isDirty && Engine::Distance(robot.transform->Position(), slot->CleanPos()) <= reach;
        if (works) robot.Clean(*slot);
        robot.ShowCleaning(works);
        return works ? NodeState::SUCCESS : NodeState::FAILURE;
    }
};
class FindSlotNeedToClean : public RobotNode {
public:
    using RobotNode::RobotNode;
    NodeState Evaluate() override {
        if (DisplayItemSlot* slot = Slot()) {
            if (cleans.IsDirty(slot->Type())) return NodeState::SUCCESS;
            ClearData("slot");
            return NodeState::FAILURE;
        }
        for (auto& slot : robot.Slots())
            if (slot && cleans.IsDirty(slot->Type()) && slot->Type() != cleans.ItemInClean()) {
                SetData("slot", slot);
                return NodeState::SUCCESS;
            }
        return NodeState::FAILURE;
    }
};
class GoToCleaningPos : public RobotNode {
public:
    using RobotNode::RobotNode;
    NodeState Evaluate() override {
        robot.Agent().SetDestination(Slot()->CleanPos());
        return NodeState::SUCCESS;
    }
};
} // namespace

std::unique_ptr<Node> NpcCleaner::SetupTree() {
    auto go = make_unique<Sequence>(make_unique<FindSlotNeedToClean>(*this), make_unique<GoToCleaningPos>(*this));
    return make_unique<Selector>(make_unique<Cleaning>(*this), std::move(go));
}

// ---- what it does ----
void NpcCleaner::OnEnable() {
    agent = object->Get<Engine::NavAgent>();
    animator = object->Get<Engine::Animator>();
    if (sleepParticle) sleepParticle->Stop();
    slots.clear();
    for (auto* slot : Engine::FindAll<DisplayItemSlot>()) slots.emplace_back(slot);
    Listen(this, true, &NpcCleaner::OnStartClean);
}
void NpcCleaner::OnDisable() {
    Listen(this, false, &NpcCleaner::OnStartClean);
}
void NpcCleaner::OnStartClean(const StartCleanFossilAction&) {
    Get<ISoundManager>()->PlaySound(startUpSound, 0);
}
void NpcCleaner::OnUpdate() {
    Tree::OnUpdate();
    animator->SetBool("isMove", agent->RemainingDistance() > agent->stoppingDistance);
}
void NpcCleaner::ShowCleaning(bool on) {
    animator->SetBool("cleaning", on);
}
void NpcCleaner::Clean(DisplayItemSlot& slot) {
    TurnTo(slot.transform->Position());
    RaiseDust(slot);
    if (!wind->IsPlaying()) wind->Play();
    CurrentCleanTime += Time::Delta();
    if (CurrentCleanTime < CleanTime) return;
    CurrentCleanTime = 0;
    Finish(slot);
}
void NpcCleaner::TurnTo(Vec3 fossil) {
    Engine::Quat before = transform->Rotation();
    transform->LookAt({fossil.x, transform->Position().y, fossil.z});
    transform->SetRotation(Engine::BlendOnSphere(before, transform->Rotation(), std::min(1.f, Time::Delta() * 5)));
    forearm->LookAt(fossil);
}
void NpcCleaner::RaiseDust(DisplayItemSlot& slot) {
    if (!slot.Model()) return;
    auto* effects = Get<IEffectService>();
    for (auto& piece : slot.Model()->Pieces()) {
        if (!piece || Random::Range(0.f, 1.f) >= 0.04f) continue;
        if (Random::Range(0.f, 1.f) < 0.5f)
            effects->ShowEffectCleanDirt(piece->transform->Position());
        else
            effects->ShowEffectCleanDirt2(piece->transform->Position());
    }
}
void NpcCleaner::Finish(DisplayItemSlot& slot) {
    Get<ICleanFossilManager>()->CleanComplete(slot.Type(), &slot);
    if (!slot.Model()) return;
    slot.Model()->Show();
    slot.Model()->CombineMesh();
}
void NpcCleaner::Describe(TypeBuilder<NpcCleaner>& type) {
    type.Base<Tree>()
        .Field("forearm", &NpcCleaner::forearm)
        .Field("startUpSound", &NpcCleaner::startUpSound)
        .Field("sleepParticle", &NpcCleaner::sleepParticle)
        .Field("wind", &NpcCleaner::wind)
        .Field("CleanTime", &NpcCleaner::CleanTime);
}
REGISTER_TYPE(NpcCleaner);

// ---- the drone ----
void DroneGallery::OnEnable() {
    lazerRest = lazer->transform->LocalPosition();
    lazer->SetActive(false);
    nextCheck = 2;
    Listen(this, true, &DroneGallery::OnPickTip);
    Run();
}
void DroneGallery::OnDisable() {
    Listen(this, false, &DroneGallery::OnPickTip);
}
void DroneGallery::OnUpdate() {
    if (nextCheck > 0 && (nextCheck -= Time::Delta()) <= 0) Run();
}
void DroneGallery::Run() {
    flight.Kill();
    lazer->SetActive(false);
    lazer->transform->SetLocalPosition(lazerRest);
    auto* gallery = Engine::FindFirst<GalleryView>();
    target = gallery ? gallery->GetOneMoney() : nullptr;
    if (!target) {
        nextCheck = 4;
        return;
    }
    Vec3 money = target->transform->Position(), above = money + Vec3(0, 6.5f, 0);
    float seconds = Engine::Distance(transform->Position(), above) * 0.5f + 0.2f;
    flight = Engine::TweenSequence(*object)
                 .Append(Engine::MoveTo(*transform, above, seconds))
                 .Call([this] { lazer->SetActive(true); })
                 .Append(Engine::MoveTo(*lazer->transform, money, 0.35f))
                 .Call([this] { Take(); });
}
void DroneGallery::Take() {
    lazer->SetActive(false);
    lazer->transform->SetLocalPosition(lazerRest);
    nextCheck = 0.5f; // also when the player was faster
    if (target && target->object->ActiveInHierarchy()) target->PickUp();
}
void DroneGallery::OnPickTip(const PickTipAction& action) {
    if (target && action.PickedMoney == target.Get()) nextCheck = 0.5f;
}
void DroneGallery::Describe(TypeBuilder<DroneGallery>& type) {
    type.Base<KzMono>().Field("lazer", &DroneGallery::lazer);
}
REGISTER_TYPE(DroneGallery);

// ---- the battery ----
void FakeBtnCleanMachine::OnEnable() {
    Listen(this, true, &FakeBtnCleanMachine::Show);
}
void FakeBtnCleanMachine::OnDisable() {
    Listen(this, false, &FakeBtnCleanMachine::Show);
}
void FakeBtnCleanMachine::Show(const NewSecondAction&) {
    auto* cleans = Get<ICleanFossilManager>();
    int charged = cleans->BatteryCharged();
    for (int i = 0; i < int(batteries.size()); ++i) {
        Battery& battery = batteries[std::size_t(i)];
        bool isShown = i < cleans->Config()->BatteryMaxCharge(), charges = isShown && i == charged;
        battery.gameObject->SetActive(isShown);
        float rest = charges ? float(cleans->RemainTimeChanged()) / float(cleans->ChargeSecond()) : 1;
        battery.charge->fill = i < charged ? 1 : 1 - rest;
        battery.charge->MarkDirty();
        battery.textTime->text = charges ? StringUtils::ToTextTime(cleans->RemainTimeChanged(), ":") : "";
        battery.textTime->MarkDirty();
    }
}
void FakeBtnCleanMachine::Battery::Describe(TypeBuilder<Battery>& type) {
    type.Field("gameObject", &Battery::gameObject)
        .Field("charge", &Battery::charge)
        .Field("textTime", &Battery::textTime);
}
void FakeBtnCleanMachine::Describe(TypeBuilder<FakeBtnCleanMachine>& type) {
    type.Base<KzMono>().Field("batteries", &FakeBtnCleanMachine::batteries);
}
REGISTER_TYPE(FakeBtnCleanMachine);
} // namespace Tovan::Kz

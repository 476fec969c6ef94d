#pragma once
#include "app/KzMono.h"
#include "engine/types/Math.h"
#include "foundation/SharedSwitch.h"

namespace Engine {
struct Particles;
}
namespace Tovan::Kz {
class DisplayItemSlot;
class IActionService;
class LineUpPath;
class PlayerMovement;
class VisitorMgr;
class VisitorTour;
struct ILeadingTourManager;
struct IPooler;
struct IRegionManager;
struct TourVisitorAction;
using Engine::Vec3;

// The tours of the gallery on screen: a group gathers, the player leads it to an exhibit and talks about it.
class VisitorTourMgr : public KzMono {
public:
    enum class State { FREE = 0, LEADING_TOUR = 1 };
    const LineUpPath& Line() const { return *lineUpPath; }
    State TourState() const { return state; }
    const vector<Ref<VisitorTour>>& Visitors() const { return visitorInTour; } // the first one follows the player
    DisplayItemSlot* SlotTarget() const { return slotTarget.Get(); }
    VisitorMgr& Manager() const { return *visitorMgr; }
    Engine::Transform* WaitingGroup() const; // where to stand for it; none while nobody waits

    void StartLeadTour(); // what the button does
    void CheckStartLeadTour();
    void LoopFollowTourGuide();
    bool CheckTourComplete();

    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<VisitorTourMgr>& type);

private:
    void OnTourVisitor(const TourVisitorAction& action);
    Engine::Routine SpawnVisitor(float delay);
    Engine::Routine SpawnVisitorInstantly();
    VisitorTour* TakeVisitor(); // none while there is nothing to see
    bool IsGroupReady() const;
    void PointAtTarget();
    void ShowArrival(PlayerMovement& player);
    void EndLeading(); // the player is free again

    Ref<LineUpPath> lineUpPath;
    Ref<Engine::Transform> leadingTourSite;
    Ref<Engine::Particles> effTarget;
    Ref<Engine::SceneObject> arrow;
    Ref<VisitorMgr> visitorMgr;
    State state = State::FREE;
    vector<Ref<VisitorTour>> visitorInTour;
    Ref<DisplayItemSlot> slotTarget;
    Hold cleanDisabled;  // on tour
    bool showing = true; // what the button was last told

    IActionService* actionService = nullptr;
    ILeadingTourManager* tours = nullptr;
    IRegionManager* regionManager = nullptr;
    IPooler* pooler = nullptr;
};
} // namespace Tovan::Kz

#include "game/museum/VisitorTour.h"

#include <cmath>

#include "game/core/GetStats.h"
#include "game/museum/LineUpPath.h"
#include "game/museum/MuseumActions.h"
#include "game/museum/VisitorTourMgr.h"

namespace Tovan::Kz {
using Engine::Random;

void VisitorTour::Refresh(VisitorTourMgr& mgr) {
    tourMgr = &mgr;
    Visitor::Refresh(mgr.Manager(), false);
    SetSpeed(3.5f);
}
void VisitorTour::OnUpdate() {
    Visitor::OnUpdate();
    if (!ReadyForTour && tourMgr)
        ReadyForTour = Engine::Distance(transform->Position(), tourMgr->Line().transform->Position()) < 0.5f;
}
void VisitorTour::FollowTourGuide(const Engine::Transform& tourGuide, float lineIndex) {
    Vec3 guide = tourGuide.Position(), way = guide - transform->Position();
    float behind = (lineIndex + 1) * distance;
    if (guide.y < -0.2f || glm::length(way) < behind * 1.2f) return;
    GoTo(guide - Engine::Normalized(way) * behind);
    Face(guide);
}
void VisitorTour::WatchWithGuide(Vec3 exhibit, Vec3 guide) {
    Vec3 way = guide - exhibit;
    Vec3 place = GoToWatch(exhibit, float(Random::Range(-45, 45)) + glm::degrees(std::atan2(way.z, way.x)));
    DropTip(place), DropTip(place);
    WalkAroundLater(Random::Range(25.f, 30.f));
}
void VisitorTour::DropTip(Vec3 place) {
    constexpr float delay = 2.5f; // until he has looked
    Vec3 aside(Random::Range(-1.5f, 1.5f), 0, Random::Range(-1.5f, 1.5f));
    Get<IActionService>()->Dispatch<DropMoneyAction>(place + aside, Stats()->TicketValue(), delay);
}
void VisitorTour::Describe(Engine::TypeBuilder<VisitorTour>& type) {
    type.Base<Visitor>();
}
REGISTER_TYPE(VisitorTour);
} // namespace Tovan::Kz

#pragma once
#include "game/museum/Visitor.h"

namespace Tovan::Kz {
class VisitorTourMgr;

// One of a group that wants to be shown an exhibit.
class VisitorTour : public Visitor {
public:
    bool ReadyForTour = false; // has stood at the head of the tours' queue
    void Refresh(VisitorTourMgr& mgr);
    void FollowTourGuide(const Engine::Transform& tourGuide, float lineIndex);
    void WatchWithGuide(Vec3 exhibit, Vec3 guide); // the end of the tour: looks, drops tips, and strolls on
    void OnUpdate() override;
    static void Describe(Engine::TypeBuilder<VisitorTour>& type);

private:
    void DropTip(Vec3 place);
    Ref<VisitorTourMgr> tourMgr;
};
} // namespace Tovan::Kz

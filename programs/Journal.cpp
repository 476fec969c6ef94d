#include "programs/Journal.h"

#include <algorithm>
#include <cstdio>

#include "app/Listen.h"
#include "engine/types/Format.h"
#include "game/museum/IDisplayItems.h"

using namespace Tovan::Kz;

Journal::Journal() {
    Listen(true);
}
Journal::~Journal() {
    Listen(false);
}
void Journal::Listen(bool on) {
    Tovan::Kz::Listen(this, on, &Journal::OnSlot, &Journal::OnZone, &Journal::OnPieces, &Journal::OnSite,
                      &Journal::OnGate, &Journal::OnMuseum);
}
string Journal::NameOf(Region region) const {
    return Get<IRegionManager>()->GetRegionConfig(region)->displayName;
}
string Journal::NameOf(DisplayItem item) const {
    return Get<IDisplayItems>()->GetConfig(item)->DisplayName();
}
void Journal::Note(const string& what) const {
    std::printf("%4d:%02d  %s\n", int(now) / 60, int(now) % 60, what.c_str());
    std::fflush(stdout);
}
void Journal::OnSlot(const OpenSlotAction& action) {
    Note("stand of " + NameOf(action.Type));
}
void Journal::OnZone(const OpenZoneAction& action) {
    Note(Engine::Format("hall {0}", action.Zone.id + 1));
}
void Journal::OnPieces(const PlacePieceAction& action) {
    if (Get<IDisplayItems>()->IsCompleted(action.Type)) Note(NameOf(action.Type) + " is complete");
}
void Journal::OnSite(const CompleteDSAction& action) {
    Note(Engine::Format("site {0} is done", action.DS.Index + 1));
}
void Journal::OnGate(const UnlockDSAction&) {
    Note(Engine::Format("site {0} is open", Get<IRegionManager>()->CurrentDS().Index + 1));
}
void Journal::OnMuseum(const RegionCompleteAction& action) {
    museums[action.Region].ended = now;
    Note(NameOf(action.Region) + " is complete");
}
void Journal::Pass(double time) {
    double passed = museums.empty() ? 0 : time - now; // what was before the journal is no waiting
    now = time;
    auto* regions = Get<IRegionManager>();
    bool isNew = !museums.contains(regions->CurrentRegion());
    Museum& museum = museums[regions->CurrentRegion()];
    if (isNew) museum.began = time - passed;
    if (museum.ended > 0) return;
    if (Engine::Scenes::ActiveName() == "SceneDiggingSite") museum.inPits += passed;
    museum.withoutPit = regions->CurrentDS().Index < 0 ? museum.withoutPit + passed : 0;
    museum.longestWithoutPit = std::max(museum.longestWithoutPit, museum.withoutPit);
}
void Journal::Print() const {
    std::puts("museum            minutes  in pits  longest without a pit");
    for (const auto& [region, museum] : museums) {
        double end = museum.ended > 0 ? museum.ended : now;
        std::printf("%-16s %8.0f %8.0f %8.0f%s\n", NameOf(region).c_str(), (end - museum.began) / 60,
                    museum.inPits / 60, museum.longestWithoutPit / 60, museum.ended > 0 ? "" : "  not complete yet");
    }
}

#include "programs/person/Journal.h"

#include <algorithm>
#include <cstdio>

#include "app/Listen.h"
#include "engine/types/Format.h"
#include "game/museum/IDisplayItems.h"

using namespace Tovan::Kz;

Journal::Journal(const Finger& finger) : finger(finger), now(finger.Seconds()) {
    Listen(true);
}
Journal::~Journal() {
    Listen(false);
}
void Journal::Listen(bool on) {
    Tovan::Kz::Listen(this, on, &Journal::OnGold, &Journal::OnSlot, &Journal::OnZone, &Journal::OnPieces,
                      &Journal::OnSite, &Journal::OnGate, &Journal::OnMuseum, &Journal::OnQuest, &Journal::OnBox,
                      &Journal::OnBuilt, &Journal::OnImproved, &Journal::OnRank, &Journal::OnVideo);
    ListenTo<ChangeClothAction>(this, on, &Journal::OnClothes);
    ListenTo<StartInviteAction>(this, on, &Journal::OnHelper);
    ListenTo<SpinCompleteAction>(this, on, &Journal::OnSpin);
    ListenTo<TaskGroupCompleteAction>(this, on, &Journal::OnChest);
}
string Journal::NameOf(Region region) const {
    return Get<IRegionManager>()->GetRegionConfig(region)->displayName;
}
string Journal::NameOf(DisplayItem item) const {
    return Get<IDisplayItems>()->GetConfig(item)->DisplayName();
}
void Journal::Note(const string& what) const {
    int seconds = int(finger.Seconds());
    std::printf("%4d:%02d  %s\n", seconds / 60, seconds % 60, what.c_str());
    std::fflush(stdout);
}
void Journal::OnGold(const CurrencyChangeAction& change) {
    if (change.Type == Currency::GOLD) earned += std::max(0.0, double(change.NewValue) - double(change.OldValue));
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
    museums[action.Region].ended = finger.Seconds();
    Note(NameOf(action.Region) + " is complete");
}
void Journal::OnQuest(const DoneTutorialQuestAction& action) {
    Note("quest: " + action.Quest->displayName);
}
void Journal::OnBox(const OpenBoxAction& action) {
    Note(Engine::Format("{0} box with {1} clothes", action.Box, action.Clothes.size()));
}
void Journal::OnBuilt(const CraftClothAction& action) {
    Note(Engine::Format("builds {0}", action.Cloth.Type));
}
void Journal::OnImproved(const UpgradeClothAction& action) {
    Note(Engine::Format("{0} has level {1}", action.Cloth.Type, action.Cloth.Level));
}
void Journal::OnRank(const ClaimGPRewardAction& action) {
    Note(Engine::Format("reward of rank {0}", action.Index + 1));
}
void Journal::OnVideo(const CycleAdsCompleteAction& action) {
    Note(Engine::Format("a video: {0}", action.Type));
}
void Journal::Pass() {
    double passed = finger.Seconds() - std::exchange(now, finger.Seconds());
    auto* regions = Get<IRegionManager>();
    bool isNew = !museums.contains(regions->CurrentRegion());
    Museum& museum = museums[regions->CurrentRegion()];
    if (isNew) museum.began = now - passed;
    if (museum.ended > 0) return;
    if (Engine::Scenes::ActiveName() == "SceneDiggingSite") museum.inPits += passed;
    museum.withoutPit = regions->CurrentDS().Index < 0 ? museum.withoutPit + passed : 0;
    museum.longestWithoutPit = std::max(museum.longestWithoutPit, museum.withoutPit);
}
int Journal::Completed() const {
    return int(std::count_if(museums.begin(), museums.end(), [](auto& museum) { return museum.second.ended > 0; }));
}
void Journal::Print() const {
    std::puts("museum            minutes  in pits  longest without a pit");
    for (const auto& [region, museum] : museums) {
        double end = museum.ended > 0 ? museum.ended : now;
        std::printf("%-16s %8.0f %8.0f %8.0f%s\n", NameOf(region).c_str(), (end - museum.began) / 60,
                    museum.inPits / 60, museum.longestWithoutPit / 60, museum.ended > 0 ? "" : "  not complete yet");
    }
}

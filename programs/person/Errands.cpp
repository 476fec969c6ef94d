#include "programs/person/Errands.h"

#include <algorithm>

#include "programs/Seen.h"

using namespace Engine;

static bool IsShown(const string& name) {
    auto objects = ObjectsNamed(name);
    return std::ranges::any_of(objects, &SceneObject::ActiveInHierarchy);
}
bool Errands::Run() {
    constexpr double pause = 60;
    if (finger.Seconds() - looked < pause) return false;
    looked = finger.Seconds();
    bool hasDone = false;
    for (auto errand : {&Errands::ClaimFromPass, &Errands::ClaimFromChallenge, &Errands::SpinWheel, &Errands::OpenBoxes,
                        &Errands::ReadBook, &Errands::WatchVideo})
        hasDone |= (this->*errand)();
    return wardrobe.Tidy() || hasDone;
}
bool Errands::Open(const string& button) {
    if (finger.IsCovered() || !finger.Press(button + "/Icon")) return false;
    finger.Wait(1.5);
    return finger.IsCovered();
}
bool Errands::OpenWithBadge(const string& button) {
    return IsShown(button + "/Badge") && Open(button);
}

void Errands::PressEach(const string& name, const std::function<bool(const SceneObject&)>& isMeant) {
    auto found = ObjectsNamed(name);
    for (const auto& button : vector<Ref<SceneObject>>(found.begin(), found.end()))
        if (button && (!isMeant || isMeant(*button)) && finger.Press(*button)) finger.Wait(0.5);
}

bool Errands::OpenBoxes() {
    if (!IsShown("OpenBox/Body") || !Open("OpenBox")) return false;
    for (int i = 0; i < 60 && finger.IsCovered(); ++i) { // one box after the other
        if (!finger.Press("OpenBoxPopup/Skip")) finger.Press("OpenBoxPopup");
        finger.Wait(1);
    }
    return true;
}
bool Errands::ClaimFromPass() {
    if (!OpenWithBadge("Pass")) return false;
    finger.Press("TaskButton"); // it may open on the other tab
    finger.Wait(0.5);
    PressEach("GPTaskItem/Claim");
    finger.Press("RewardButton");
    finger.Wait(1.5); // the list glides to the first reward that waits
    PressEach("GPRewardItem/FreeReward", [](const SceneObject& reward) {
        auto isMarked = [&](const char* mark) { return reward.transform->Find(mark)->object->ActiveSelf(); };
        return !isMarked("Lock") && !isMarked("Done");
    });
    finger.GoBack();
    return true;
}
bool Errands::ClaimFromChallenge() {
    if (!OpenWithBadge("Challenge")) return false;
    PressEach("PopupTaskView/Claim");
    if (IsShown("PopupTaskView/Ready") && finger.Press("PopupTaskView/Open")) finger.Wait(2);
    finger.GoBack();
    return true;
}
bool Errands::SpinWheel() {
    if (!OpenWithBadge("Spin")) return false;
    finger.Press("FreeSpin");
    finger.Wait(10);
    finger.Press("PopupSpin/Back");
    finger.Wait(1);
    return true;
}
bool Errands::ReadBook() {
    if (!OpenWithBadge("Collection")) return false;
    if (finger.Seek(12, [this] { return finger.Press("PopupCollection/NewMark"); })) {
        finger.Wait(3);
        finger.GoBack();
    }
    finger.GoBack();
    return true;
}
bool Errands::WatchVideo() {
    constexpr double pause = 30 * 60;
    if (finger.Seconds() - watched < pause || !finger.Press("ProfitButton")) return false;
    watched = finger.Seconds();
    for (int i = 0; i < 60 && (i < 2 || finger.IsCovered()); ++i) finger.Wait(1);
    return true;
}
bool Errands::InviteHelper() {
    if (!IsShown("Invite/Label") || !Open("Invite")) return false;
    if (finger.Press("InvitePopup/Look")) {
        finger.Wait(1);
        finger.Press("InvitePopupView/Invite");
        finger.Wait(1);
    }
    if (finger.IsCovered()) finger.GoBack();
    return true;
}

#pragma once
#include "programs/person/Finger.h"
#include "programs/person/Wardrobe.h"

// What waits behind the buttons of the hall. A person sees it by their badges, and looks after it now and then.
class Errands {
public:
    explicit Errands(Finger& finger) : finger(finger), wardrobe(finger) {}
    bool Run();          // false: nothing waits
    bool InviteHelper(); // false: nobody can come now

private:
    bool Open(const std::string& button);          // false: it isn't there
    bool OpenWithBadge(const std::string& button); // false: nothing is new behind it
    void PressEach(const std::string& name, const std::function<bool(const Engine::SceneObject&)>& isMeant = {});
    bool OpenBoxes();
    bool ClaimFromPass();
    bool ClaimFromChallenge();
    bool SpinWheel();
    bool ReadBook();
    bool WatchVideo();

    Finger& finger;
    Wardrobe wardrobe;
    double looked = 0, watched = 0;
};

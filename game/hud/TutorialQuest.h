#pragma once
#include "engine/motion/Tween.h"
#include "game/hud/CanvasViewBase.h"

namespace Engine {
class Text;
}
namespace Tovan::UI {
class SoftCanvasViewToggler;
}
namespace Tovan::Kz {
struct DoneTutorialQuestAction;
}
namespace Tovan::Kz::UI {
class ProgressBar;
}

// The line of the main screen that says what to do next, and what it brings. Designers know it by this name; the
// quests themselves are Tovan::Kz::TutorialQuest.
class TutorialQuest : public Tovan::Kz::UI::CanvasViewBase<Tovan::UI::DummyData> {
public:
    static void Describe(Engine::TypeBuilder<TutorialQuest>& type);

protected:
    void DoSetup() override;
    void DoCleanup() override;

private:
    void Listen(bool on);
    void OnProgress();
    void ShowQuestText();
    void ShowReward(std::int64_t gold);
    void ShowDone(const Tovan::Kz::DoneTutorialQuestAction& done);
    void SpawnCoins();

    Tovan::Ref<Engine::Text> textQuest, textMoney;
    Tovan::Ref<Engine::SceneObject> iconMoney;
    Tovan::Ref<Tovan::UI::SoftCanvasViewToggler> textObject;
    Tovan::Kz::UI::ProgressBar* progress = nullptr; // of the digging site, below this object
    Engine::TweenHandle celebration;
};

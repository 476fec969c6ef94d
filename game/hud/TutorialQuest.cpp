#include "game/hud/TutorialQuest.h"

#include "app/Listen.h"
#include "engine/types/Format.h"
#include "engine/ui/Graphics.h"
#include "game/core/GetStats.h"
#include "game/core/IEffectService.h"
#include "game/hud/SiteLabels.h"
#include "game/story/IQuestManager.h"
#include "ui/widgets/Controls.h"

using Engine::Format;
namespace Kz = Tovan::Kz;

void TutorialQuest::DoSetup() {
    CanvasViewBase::DoSetup();
    progress = object->GetBelow<Kz::UI::ProgressBar>(true);
    textQuest->color.a = 1;
    ShowQuestText();
    Listen(true);
}
void TutorialQuest::DoCleanup() {
    Listen(false);
    celebration.Kill();
}
void TutorialQuest::Listen(bool on) {
    Kz::Listen(this, on, &TutorialQuest::ShowDone);
    Kz::ListenTo<Kz::DoProgressTutorialQuestAction>(this, on, &TutorialQuest::OnProgress);
}

void TutorialQuest::OnProgress() {
    if (!celebration.IsPlaying()) ShowQuestText();
}
void TutorialQuest::ShowQuestText() {
    auto* quests = Get<Kz::IQuestManager>();
    const Kz::TutorialQuest* quest = quests->CurrentTutorialQuest();
    textObject->Toggle(quest);
    if (!quest) return;
    bool isSite = quest->type == Kz::TutorialQuestEnum::COMPLETE_SITE;
    if (progress) progress->object->SetActive(isSite);
    textQuest->align.y = isSite ? 0 : 1;
    std::string& text = textQuest->text = quest->displayName;
    if (quest->milestone > 0) text += Format(" ({0}/{1})", quests->Progress(), quest->milestone);
    if (quest->diamondReward > 0) text += Format(" - {0}D", quest->diamondReward);
    ShowReward(quest->goldReward);
}
void TutorialQuest::ShowReward(std::int64_t gold) {
    textMoney->object->SetActive(gold > 0);
    iconMoney->SetActive(gold > 0);
    if (gold > 0) textMoney->text = Format("+{0:0.#}", Tovan::SecuredDouble(double(gold)));
}

// The quest has paid already; this is only the applause.
void TutorialQuest::ShowDone(const Kz::DoneTutorialQuestAction& done) {
    celebration.Kill();
    if (Get<Kz::IQuestManager>()->IsDoneTutQuest()) return ShowQuestText();
    textObject->Toggle(true);
    textQuest->text = done.Quest->displayName + " - Done";
    textQuest->color.a = 1;
    auto fade = [this](float alpha) { return FadeTo(*textQuest, alpha, 0.2f); };
    celebration = Engine::TweenSequence(*textQuest)
                      .Append(fade(0))
                      .Append(fade(1))
                      .Call([this] { SpawnCoins(); })
                      .Append(fade(0))
                      .Append(fade(1))
                      .Append(fade(0))
                      .Call([this] { ShowQuestText(); })
                      .Append(fade(1));
}
void TutorialQuest::SpawnCoins() {
    Get<Kz::IEffectService>()->SpawnFlying(Stats()->RegionGoldType(), iconMoney->transform->Position(), 10, 100, true,
                                           true);
}
void TutorialQuest::Describe(Engine::TypeBuilder<TutorialQuest>& type) {
    type.Base<CanvasViewBase>()
        .Field("textQuest", &TutorialQuest::textQuest)
        .Field("textMoney", &TutorialQuest::textMoney)
        .Field("iconMoney", &TutorialQuest::iconMoney)
        .Field("textObject", &TutorialQuest::textObject);
}
REGISTER_TYPE(TutorialQuest);

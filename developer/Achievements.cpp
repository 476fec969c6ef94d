// The player's achievements as a plain list, which no screen of the game shows.
#include "app/Listen.h"
#include "engine/types/Format.h"
#include "engine/ui/Graphics.h"
#include "foundation/Logger.h"
#include "game/story/IQuestManager.h"
#include "ui/views/Copies.h"

using namespace Engine;
using namespace Tovan::Kz;

class AchievementItemFake : public KzMono {
public:
    void SetType(AchievementEnum shown);
    void OnClick(); // collects what has been reached
    void OnEnable() override { Listen(this, true, &AchievementItemFake::OnUpdateProgress); }
    void OnDisable() override { Listen(this, false, &AchievementItemFake::OnUpdateProgress); }
    static void Describe(TypeBuilder<AchievementItemFake>& type);

private:
    void OnUpdateProgress(const AchivementProgressAction& action);
    void Present();
    void Show(const Achievement& shown, const string& milestone, const string& done, float share);
    AchievementEnum type = AchievementEnum::OPENED_SLOTS;
    Ref<Text> title, goldText, diamondText, textProgress;
    Ref<Image> progress;
    const Milestone* receivableMilestone = nullptr;
};
void AchievementItemFake::SetType(AchievementEnum shown) {
    type = shown;
    Present();
}
void AchievementItemFake::OnUpdateProgress(const AchivementProgressAction& action) {
    if (action.Type == type) Present();
}
void AchievementItemFake::OnClick() {
    if (!receivableMilestone) return;
    Get<IQuestManager>()->ReceiveAchievement(type, *receivableMilestone);
    Present();
}
void AchievementItemFake::Present() {
    auto& quests = *Get<IQuestManager>();
    auto& configs = *quests.AchievementConfig();
    const Achievement* achievement = configs.GetConfig(type);
    if (!achievement) return Tovan::Logger::Error<AchievementItemFake>(this, "there is no achievement {0}", type);
    int64_t count = quests.AchievementCounts().value(type, 0), received = quests.AchievementReceives().value(type, 0);
    receivableMilestone = configs.GetReceivableMilestone(type, received, count);
    const Milestone* next = receivableMilestone ? receivableMilestone : configs.GetNextMilestone(type, count);
    string name = achievement->displayedName;
    if (auto place = name.find("{}"); place != name.npos)
        name.replace(place, 2, next ? Engine::ToText(next->milestone) : "");
    title->text = name;
    goldText->text = next ? Engine::ToText(next->gold) : "---";
    diamondText->text = next ? Engine::ToText(next->diamond) : "---";
    textProgress->text = receivableMilestone ? "Done" : next ? Format("{0}/{1}", count, next->milestone) : "completed";
    progress->fill = receivableMilestone || !next ? 1 : float(double(count) / double(next->milestone));
    if (receivableMilestone) transform->SetFirstSibling();
    if (!next) transform->SetLastSibling();
}
void AchievementItemFake::Describe(TypeBuilder<AchievementItemFake>& type) {
    type.Base<KzMono>()
        .Field("type", &AchievementItemFake::type)
        .Field("title", &AchievementItemFake::title)
        .Field("goldText", &AchievementItemFake::goldText)
        .Field("diamondText", &AchievementItemFake::diamondText)
        .Field("textProgress", &AchievementItemFake::textProgress)
        .Field("progress", &AchievementItemFake::progress)
        .Method("SetType", &AchievementItemFake::SetType)
        .Method("OnClick", &AchievementItemFake::OnClick);
}
REGISTER_TYPE(AchievementItemFake);

class AchievementIPanelFake : public KzMono {
public:
    void OnEnable() override;
    static void Describe(TypeBuilder<AchievementIPanelFake>& type) {
        type.Base<KzMono>()
            .Field("item", &AchievementIPanelFake::item)
            .Field("content", &AchievementIPanelFake::content);
    }

private:
    Ref<AchievementItemFake> item; // the template
    Ref<Transform> content;
    Tovan::UI::Copies rows;
};
void AchievementIPanelFake::OnEnable() {
    item->object->SetActive(false);
    auto* quests = Get<IQuestManager>();
    if (!quests) return Tovan::Logger::Error<AchievementIPanelFake>(this, "there is no player");
    auto& achievements = quests->AchievementConfig()->Achievements();
    auto shown = rows.Show<AchievementItemFake>(achievements.size(), *item->object, *content);
    for (std::size_t i = 0; i < achievements.size(); ++i) shown[i]->SetType(achievements[i].type);
}
REGISTER_TYPE(AchievementIPanelFake);

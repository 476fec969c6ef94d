#include "game/popups/FairMissions.h"

#include "app/Listen.h"
#include "engine/drawing/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Graphics.h"
#include "engine/ui/Widgets.h"
#include "foundation/StringUtils.h"
#include "game/core/ISoundManager.h"
#include "game/core/TimeManager.h"
#include "game/events/ITaskManager.h"
#include "game/events/XmasEvent.h"
#include "game/popups/RewardIcon.h"

using namespace Engine;

namespace Tovan::Kz::UI {
void SlideIn(CanvasGroup& panel) {
    constexpr float seconds = 0.4f, depth = 300;
    KillTweens(panel, true);
    KillTweens(*panel.transform, true);
    FadeTo(panel, 0, seconds).SetFrom();
    MoveLocalTo(*panel.transform, panel.transform->LocalPosition() - Vec3(0, depth, 0), seconds).SetFrom();
}

// ---- a mission ----
void XMasTaskItem::OnCreate() {
    taskNamePos1 = taskNamePos2 = textTaskDescription->transform->LocalPosition();
    taskNamePos2.y = 0;
}
void XMasTaskItem::SetInfo(const TaskInfo& info, bool isDailyTask) {
    IsDailyTask = isDailyTask;
    const XmasEventConfig& config = *Get<XmasEvent>()->Config();
    TaskRow::SetInfo(info, (isDailyTask ? config.dailyTasks : config.permanentTasks).at(std::size_t(info.Index)));
}
const vector<TaskInfo>& XMasTaskItem::Infos() const {
    auto* fair = Get<XmasEvent>();
    return IsDailyTask ? fair->TaskInfos() : fair->PermanentTaskInfos();
}
void XMasTaskItem::ShowData(const TaskInfo& info) {
    TaskRow::ShowData(info);
    bool hasBar = info.Milestone != 1 || Task->_type == TaskEnum::CompleteGallery;
    progressbg->SetActive(hasBar);
    textTaskDescription->transform->SetLocalPosition(hasBar ? taskNamePos1 : taskNamePos2);
}
void XMasTaskItem::Claim(const TaskInfo& info) {
    constexpr float pause = 0.25f;
    auto* fair = Get<XmasEvent>();
    IsDailyTask ? fair->ClaimDailyTaskReward(info) : fair->ClaimPermanantTaskReward(info);
    for (int64_t i = 0; i < Task->RewardNumber(); ++i)
        CallInDelay(float(i) * pause, [this] { RisingPicture{.sprite = ticketSprite}.Start(*textReward->transform); });
    Get<ISoundManager>()->PlaySfxClickCollect();
}
void XMasTaskItem::Describe(TypeBuilder<XMasTaskItem>& type) {
    type.Base<TaskRow>()
        .Field("progressbg", &XMasTaskItem::progressbg)
        .Field("ticketSprite", &XMasTaskItem::ticketSprite);
}
REGISTER_TYPE(XMasTaskItem);

// ---- the list ----
void XMasTabMission::OnEnable() {
    constexpr float untilLaidOut = 0.1f;
    ShowTasks();
    ListenTo<NewSecondAction>(this, true, &XMasTabMission::OnNewSecond);
    OnNewSecond();
    CallInDelay(untilLaidOut, [this] { AutoScroll(); });
}
void XMasTabMission::OnDisable() {
    ListenTo<NewSecondAction>(this, false, &XMasTabMission::OnNewSecond);
}
void XMasTabMission::OnNewSecond() {
    int64_t nextDay = Get<XmasEvent>()->NextTimeResetDailyTask();
    if (nextDay != shownDay) ShowTasks(); // yesterday's records are gone
    textDailyRefresh->text = StringUtils::ToTextTime(double(nextDay - TimeManager::ServerSecond()), ":");
}
void XMasTabMission::ShowTasks() {
    shownDay = Get<XmasEvent>()->NextTimeResetDailyTask();
    ShowDailyTasks();
    ShowPermanentTasks();
}
void XMasTabMission::ShowDailyTasks() {
    auto* fair = Get<XmasEvent>();
    vector<TaskInfo> infos = fair->TaskInfos();
    SortTasks(infos, fair->Config()->dailyTasks, *Get<ITaskManager>());
    auto& rows = dailyTaskObjs.Show(infos.size(), *taskItemPrefab, *dailyTaskParent);
    for (std::size_t i = 0; i < infos.size(); ++i) rows[i]->SetInfo(infos[i], true);
}
// Of the museums to complete only the first one shows that is still to do or to claim; at the end the last one stays.
void XMasTabMission::ShowPermanentTasks() {
    auto* fair = Get<XmasEvent>();
    const vector<TaskInfo>& infos = fair->PermanentTaskInfos();
    auto& rows = permanentTaskObjs.Show(infos.size(), *taskItemPrefab, *permanentTaskParent);
    bool hasGallery = false;
    for (std::size_t i = 0; i < infos.size(); ++i) {
        const TaskInfo& info = infos[i];
        rows[i]->SetInfo(info, false);
        if (fair->Config()->permanentTasks.at(std::size_t(info.Index))._type != TaskEnum::CompleteGallery) continue;
        bool isNext = !hasGallery && (!info.IsClaimed || i + 1 == infos.size());
        rows[i]->object->SetActive(isNext);
        hasGallery |= isNext;
    }
}
void XMasTabMission::AutoScroll() {
    auto isDue = [](const TaskInfo& info) { return info.IsCompleted && !info.IsClaimed; };
    auto* fair = Get<XmasEvent>();
    if (std::ranges::any_of(fair->TaskInfos(), isDue)) return;
    const vector<TaskInfo>& infos = fair->PermanentTaskInfos();
    auto due = std::ranges::find_if(infos, isDue);
    if (due != infos.end())
        GlideTo(*scrollRect, *permanentTaskObjs.Rows().at(std::size_t(due - infos.begin()))->transform);
}
void XMasTabMission::Describe(TypeBuilder<XMasTabMission>& type) {
    type.Base<KzMono>()
        .Field("dailyTaskParent", &XMasTabMission::dailyTaskParent)
        .Field("permanentTaskParent", &XMasTabMission::permanentTaskParent)
        .Field("taskItemPrefab", &XMasTabMission::taskItemPrefab)
        .Field("textDailyRefresh", &XMasTabMission::textDailyRefresh)
        .Field("bg", &XMasTabMission::bg)
        .Field("scrollRect", &XMasTabMission::scrollRect)
        .Field("contentPanel", &XMasTabMission::contentPanel);
}
REGISTER_TYPE(XMasTabMission);
} // namespace Tovan::Kz::UI

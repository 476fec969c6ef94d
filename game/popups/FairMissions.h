#pragma once
#include "game/popups/TaskRow.h"

namespace Tovan::Kz {
class XmasEvent;
}
namespace Tovan::Kz::UI {
void SlideIn(Engine::CanvasGroup& panel); // a tab of the fair, from below

// A mission of the winter fair, of today or of all its days. It pays in Pine coins.
class XMasTaskItem : public TaskRow {
public:
    void SetInfo(const TaskInfo& info, bool isDailyTask);
    void OnCreate() override;
    static void Describe(Engine::TypeBuilder<XMasTaskItem>& type);

protected:
    const vector<TaskInfo>& Infos() const override;
    void Claim(const TaskInfo& info) override;
    void ShowData(const TaskInfo& info) override;

private:
    Ref<Engine::SceneObject> progressbg;
    Ref<Engine::Sprite> ticketSprite;
    bool IsDailyTask = false;
    Engine::Vec3 taskNamePos1{0}, taskNamePos2{0}; // above the bar, and without one
};

class XMasTabMission : public KzMono {
public:
    void DoAppear() { SlideIn(*bg); }
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<XMasTabMission>& type);

private:
    void OnNewSecond();
    void ShowTasks();
    void ShowDailyTasks();
    void ShowPermanentTasks();
    void AutoScroll();
    Ref<Engine::Transform> dailyTaskParent, permanentTaskParent, contentPanel;
    Ref<XMasTaskItem> taskItemPrefab;
    Ref<Engine::Text> textDailyRefresh;
    Ref<Engine::CanvasGroup> bg;
    Ref<Engine::ScrollView> scrollRect;
    RowPool<XMasTaskItem> dailyTaskObjs, permanentTaskObjs;
    int64_t shownDay = 0; // ends then
};
} // namespace Tovan::Kz::UI

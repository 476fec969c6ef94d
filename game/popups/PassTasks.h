#pragma once
#include "game/popups/TaskRow.h"

namespace Tovan::Kz {
class GamePass;
}
namespace Tovan::Kz::UI {
// A task of the day.
class GPTaskItem : public TaskRow {
public:
    void SetInfo(const TaskInfo& info);
    static void Describe(Engine::TypeBuilder<GPTaskItem>& type);

protected:
    const vector<TaskInfo>& Infos() const override;
    void Claim(const TaskInfo& info) override;
};

// The tasks of the day, and when the next ones come.
class GPTabTasks : public KzMono {
public:
    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<GPTabTasks>& type);

private:
    void Follow(bool on);
    void ShowTasks();
    void UpdateTextTime();
    Ref<GPTaskItem> taskPrefab;
    Ref<Engine::Transform> taskObjParent;
    Ref<Engine::Text> textTimeResetTasks;
    RowPool<GPTaskItem> taskObjs;
};
} // namespace Tovan::Kz::UI

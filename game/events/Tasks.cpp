#include "game/events/Tasks.h"

#include "engine/drawing/Pictures.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void TaskInfo::Describe(TypeBuilder<TaskInfo>& type) {
    type.Field("Index", &TaskInfo::Index)
        .Field("IsCompleted", &TaskInfo::IsCompleted)
        .Field("IsClaimed", &TaskInfo::IsClaimed)
        .Field("IsEnabled", &TaskInfo::IsEnabled)
        .Field("Progress", &TaskInfo::Progress)
        .Field("Milestone", &TaskInfo::Milestone);
}
void TaskMember::Describe(TypeBuilder<TaskMember>& type) {
    type.Field("type", &TaskMember::_type)
        .Field("milestone", &TaskMember::_milestone)
        .Field("displayIcon", &TaskMember::displayIcon)
        .Field("rewards", &TaskMember::rewards);
}
} // namespace Tovan::Kz

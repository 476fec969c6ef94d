#include "game/museum/LineUpPath.h"

#include "engine/Engine.h"

namespace Tovan::Kz {
void LineUpPath::OnEnable() {
    distances.clear();
    for (int i = 0; i < int(nodePoints.size()); ++i)
        distances.push_back(Engine::Distance(StartOf(i), nodePoints[std::size_t(i)]));
}
Vec3 LineUpPath::StartOf(int segment) const {
    return segment == 0 ? transform->Position() : nodePoints[std::size_t(segment - 1)];
}
int LineUpPath::GetNodeIndex(float distance, float& remainDistance) const {
    remainDistance = distance;
    for (std::size_t i = 0; i < distances.size(); ++i) {
        if (remainDistance < distances[i]) return int(i);
        remainDistance -= distances[i];
    }
    remainDistance = 0;
    return -1;
}
Vec3 LineUpPath::GetPositionAtDistance(float distance) const {
    float rest;
    int segment = GetNodeIndex(distance, rest);
    if (segment < 0) return Vec3(0);
    return Engine::Lerp(StartOf(segment), nodePoints[std::size_t(segment)], rest / distances[std::size_t(segment)]);
}
vector<Vec3> LineUpPath::GetPathLineUp(float distance) const {
    float rest;
    int segment = GetNodeIndex(distance, rest);
    if (segment < 0) return {};
    vector<Vec3> way(nodePoints.rbegin(), nodePoints.rend() - segment);
    way.push_back(GetPositionAtDistance(distance));
    return way;
}
void LineUpPath::Describe(Engine::TypeBuilder<LineUpPath>& type) {
    type.Base<Component>().Field("nodePoints", &LineUpPath::nodePoints);
}
REGISTER_TYPE(LineUpPath);
} // namespace Tovan::Kz

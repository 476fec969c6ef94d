#pragma once
#include "engine/types/TypeRecord.h"

namespace Tovan::Kz {
// How the gallery's camera frames what it follows.
struct CamInfo {
    float distance = 35, orthoSize = 8, angle = 55, angleY = 0; // pitch and yaw in degrees
    float lerp = 0.1f;                                          // the share of the way that it glides in a frame
    float dX = 0, dY = 0;
    static void Describe(Engine::TypeBuilder<CamInfo>& type) {
        type.Field("distance", &CamInfo::distance)
            .Field("orthoSize", &CamInfo::orthoSize)
            .Field("angle", &CamInfo::angle)
            .Field("angleY", &CamInfo::angleY)
            .Field("lerp", &CamInfo::lerp)
            .Field("dX", &CamInfo::dX)
            .Field("dY", &CamInfo::dY);
    }
};
} // namespace Tovan::Kz

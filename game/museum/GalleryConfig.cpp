#include "game/museum/GalleryConfig.h"

using Engine::Random, Engine::TypeBuilder;

namespace Tovan::Kz {
int GalleryConfig::Visitor1Way() const {
    return Random::Range(minVisitor1Wave, maxVisitor1Wave + 1);
}
void GalleryConfig::Describe(TypeBuilder<GalleryConfig>& type) {
    type.Base<Asset>()
        .Field("minVisitor1Wave", &GalleryConfig::minVisitor1Wave)
        .Field("maxVisitor1Wave", &GalleryConfig::maxVisitor1Wave)
        .Field("maxWaitVisitor", &GalleryConfig::maxWaitVisitor)
        .Field("sleepTime", &GalleryConfig::sleepTime);
}
REGISTER_TYPE(GalleryConfig);
} // namespace Tovan::Kz

#include "game/museum/GalleryConfig.h"

using Engine::Random, Engine::TypeBuilder;

namespace Tovan::Kz {
int GalleryConfig::Visitor1Way() const {
    return Random::Range(_minVisitor1Wave, _maxVisitor1Wave + 1);
}
void GalleryConfig::Describe(TypeBuilder<GalleryConfig>& type) {
    type.Base<Asset>()
        .Field("minVisitor1Wave", &GalleryConfig::_minVisitor1Wave)
        .Field("maxVisitor1Wave", &GalleryConfig::_maxVisitor1Wave)
        .Field("maxWaitVisitor", &GalleryConfig::_maxWaitVisitor)
        .Field("sleepTime", &GalleryConfig::_sleepTime);
}
REGISTER_TYPE(GalleryConfig);
} // namespace Tovan::Kz

#include "game/museum/GalleryManager.h"

#include "game/core/ISceneService.h"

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

void GalleryManager::BackToGallery() {
    Get<ISceneService>()->LoadScene("SceneGallery");
}
void GalleryManager::Describe(TypeBuilder<GalleryManager>& type) {
    type.Base<KzMono>().Base<IGalleryManager>().Field("config", &GalleryManager::_config);
}
REGISTER_TYPE(GalleryManager);
} // namespace Tovan::Kz

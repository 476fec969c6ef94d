#include "game/museum/SceneGallery.h"

#include "game/digging/IRegionManager.h"
#include "game/museum/GalleryView.h"
#include "game/museum/ICleanFossilManager.h"
#include "game/offers/IAdsManager.h"

using Engine::TypeBuilder;

namespace Tovan::Kz {
void SceneGallery::OnStart() {
    Get<IAdsManager>()->SetRunningForceInters(ForceInters::NONE);
    Get<ICleanFossilManager>()->SetItemInClean(DisplayItem::NONE);
    Region region = Get<IRegionManager>()->CurrentRegion();
    for (auto& gallery : galleryTemplates)
        if (gallery && gallery->Region() == region) {
            Engine::Copy(*gallery->object, galleryViewParent.Get());
            return;
        }
}
void SceneGallery::Describe(TypeBuilder<SceneGallery>& type) {
    type.Base<KzMono>()
        .Field("galleryTemplates", &SceneGallery::galleryTemplates)
        .Field("galleryViewParent", &SceneGallery::galleryViewParent);
}
REGISTER_TYPE(SceneGallery);
} // namespace Tovan::Kz

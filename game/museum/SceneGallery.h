#pragma once
#include "app/KzMono.h"

namespace Tovan::Kz {
class GalleryView;

// The scene of all museums: it makes the one of the region that the player is in.
class SceneGallery : public KzMono {
public:
    void OnStart() override;
    static void Describe(Engine::TypeBuilder<SceneGallery>& type);

private:
    vector<Ref<GalleryView>> galleryTemplates;
    Ref<Engine::Transform> galleryViewParent;
};
} // namespace Tovan::Kz

#pragma once
#include "app/KzMono.h"
#include "game/digging/SiteTypes.h"

namespace Engine {
class NavSurface;
}
namespace Tovan::Kz {
// The museum of one region.
class GalleryView : public KzMono {
public:
    Kz::Region Region() const { return _region; }
    static void Describe(Engine::TypeBuilder<GalleryView>& type);

private:
    Kz::Region _region = Kz::Region::None;
    Ref<Engine::Transform> _player, _ticketTable, helicopterPlace;
    vector<Ref<Engine::SceneObject>> siteGates;
    Ref<Engine::SceneObject> navmeshSurface, invitedCharacterGO;
};
} // namespace Tovan::Kz

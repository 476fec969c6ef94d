#pragma once
#include "game/equipment/Cloth.h"
#include "game/hud/CanvasViewBase.h"

namespace Engine {
class Camera;
struct RenderTexture;
} // namespace Engine
namespace Tovan::Kz {
class FixedClothesController;
class PlayerClothesController;

// The studio where helpers are portrayed: choose a picture, dress the sitter, and show the picture.
class RenderAvatar : public KzMono {
public:
    void SetCloth(const Cloth& head, const Cloth& body, const Cloth& tool);
    Ref<Engine::RenderTexture> GetRenderTexture() const;
    void SetAvatarIndex(int index);
    void SetAvatarBig();
    void SetAvatarSmall();
    void OnCreate() override;
    void OnLateUpdate() override;
    static void Describe(Engine::TypeBuilder<RenderAvatar>& type);

private:
    struct Sitter {
        Ref<Engine::RenderTexture> picture;
        Cloth head, body, tool;
    };
    void Portray(const Sitter& sitter);
    vector<Sitter> sitters; // the last one still sits there
    Ref<Engine::Camera> cam;
    Ref<FixedClothesController> clothCtrl;
    vector<Ref<Engine::RenderTexture>> RTs;
    Ref<Engine::RenderTexture> RTBig, RTSmall;
};

namespace UI {
// The player's own portrait.
class RenderAvatarEquipment : public CanvasViewBase<DummyData> {
public:
    static void Describe(TypeBuilder<RenderAvatarEquipment>& type);

protected:
    void DoSetup() override;

private:
    Ref<PlayerClothesController> clothCtrl;
};
} // namespace UI
} // namespace Tovan::Kz

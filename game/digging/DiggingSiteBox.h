#pragma once
#include "app/KzMono.h"
#include "game/digging/IDiggingSite.h"

namespace Engine {
class Image;
struct Particles;
} // namespace Engine
namespace Tovan::Kz {
// What was dug while the player was away waits in a box beside the pit. Standing in its circle empties it.
class DiggingSiteBox : public KzMono {
public:
    void AddPieceToBox(const DiggableItem& item);
    Engine::Transform& CircleTransform() const { return *collectedSite->transform; }
    void OnCreate() override;
    void OnEnable() override;
    void OnUpdate() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<DiggingSiteBox>& type);

private:
    void ShowCircle(); // where there is something to take
    void Pick();
    void FlyPiece(const DiggableItem& piece, int number);
    void FlyDiamond(int number, int piecesTaken, bool saysHowMany, double diamonds);
    Engine::Routine Complete(float delay, bool isDugOut);
    Ref<Engine::SceneObject> boxModel, collectedSite, key, diamondTemplate;
    Ref<Engine::Image> progress;
    Ref<Engine::Particles> touchEff;
    float time = 1, timeCheck = 0;
    bool hadPick = true;
};
} // namespace Tovan::Kz

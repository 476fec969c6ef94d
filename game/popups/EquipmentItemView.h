#pragma once
#include "engine/drawing/Pictures.h"
#include "game/equipment/Cloth.h"
#include "game/hud/CanvasViewBase.h"

namespace Tovan::Kz {
class ClothConfig;
}
namespace Tovan::Kz::UI {
// A piece of equipment in a list. A tap tells about it.
class EquipmentItemView : public CanvasViewBase<Cloth> {
public:
    bool IsWearing() const;
    int Rarity() const;
    Ref<Sprite> DisplayImage() const;
    string Level() const;
    bool IsBlueprint() const { return Data().BluePrint; }
    bool New() const;
    void ShowEquipmentItemViewPopup();
    static void Describe(TypeBuilder<EquipmentItemView>& type);

protected:
    void DoSetup() override;
    void DoCleanup() override;

private:
    void Refresh() { TriggerChanged(-1); }
    const ClothConfig* _config = nullptr;
};
} // namespace Tovan::Kz::UI

#pragma once
#include "engine/drawing/Pictures.h"
#include "game/equipment/IClothesManager.h"
#include "game/hud/CanvasViewBase.h"

namespace Tovan::Kz::UI {
// A piece of equipment as all lists show it.
class EquipmentTile : public CanvasViewBase<Cloth> {
public:
    int Rarity() const { return int(Look().Rarity()); }
    Ref<Sprite> DisplayImage() const { return Look().DisplayImage(); }
    string Level() const;
    bool IsBlueprint() const { return Data().BluePrint; }
    static void Describe(TypeBuilder<EquipmentTile>& type);

protected:
    const ClothConfig& Look() const { return Get<IClothesManager>()->Config()->Look(Data().Type); }
};

// A tap tells about it.
class EquipmentItemView : public EquipmentTile {
public:
    bool IsWearing() const { return Get<IClothesManager>()->IsWearing(Data()); }
    bool New() const;
    void ShowEquipmentItemViewPopup();
    static void Describe(TypeBuilder<EquipmentItemView>& type);

protected:
    void DoSetup() override;
    void DoCleanup() override { Follow(false); }

private:
    void Follow(bool on);
    void Refresh() { TriggerChanged(-1); }
};
} // namespace Tovan::Kz::UI

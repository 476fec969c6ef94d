#include "programs/person/Wardrobe.h"

#include <algorithm>

#include "programs/Seen.h"
#include "ui/views/CanvasView.h"

using namespace Engine;
using namespace Tovan::Kz;

static bool CanBuild(const Cloth& blueprint) {
    auto* clothes = Get<IClothesManager>();
    vector<Cloth> pieces = clothes->PlayerCloths();
    std::erase_if(pieces, [&](const Cloth& piece) { return piece.BluePrint || clothes->IsWearing(piece); });
    return blueprint.BluePrint && clothes->CheckCraftable(blueprint.Type, pieces);
}

bool Wardrobe::Tidy() {
    auto* clothes = Get<IClothesManager>();
    if (clothes->PlayerCloths().size() <= known || !finger.Press("Equipment/Icon")) return false;
    finger.Wait(1);
    struct Shelf {
        Position position;
        const char *tab, *slot;
    };
    for (auto [position, tab, slot] : {Shelf{Position::Tool, "ToolTab", "ToolSlot"},
                                       {Position::Head, "HeadTab", "HeadSlot"},
                                       {Position::Body, "BodyTab", "BodySlot"}}) {
        finger.Press(tab);
        finger.Wait(0.5);
        for (const Cloth& piece : clothes->ClothsFor(position))
            if (CanBuild(piece)) Build(piece);
        PutOnBest(position);
        Improve(position, slot);
    }
    finger.GoBack();
    known = clothes->PlayerCloths().size();
    return true;
}
bool Wardrobe::PressTile(const Cloth& piece) {
    for (auto* tile : FindAll<Tovan::UI::CanvasView<Cloth>>())
        if (tile->Data().Id == piece.Id && finger.Press(*tile->object)) return true;
    return false;
}
void Wardrobe::Build(const Cloth& blueprint) {
    if (!PressTile(blueprint)) return;
    finger.Wait(1);
    for (SceneObject* piece : ObjectsNamed("Pieces/ClothItem")) finger.Press(*piece); // what is too many stays there
    finger.Press("PopupCraftEquipment/Craft");
    finger.Wait(5);
    finger.GoBack(); // from the new piece
}
void Wardrobe::PutOnBest(Position position) {
    auto* clothes = Get<IClothesManager>();
    vector<Cloth> pieces = clothes->ClothsFor(position); // the best first
    auto best = std::ranges::find(pieces, false, &Cloth::BluePrint);
    if (best == pieces.end() || clothes->IsWearing(*best) || !PressTile(*best)) return;
    finger.Wait(0.7);
    finger.Press("PopupEquipmentItemInfoView/Wear");
    finger.Wait(0.7);
}
bool Wardrobe::IsForBlueprint(const Cloth& piece) const {
    auto* clothes = Get<IClothesManager>();
    return std::ranges::any_of(clothes->PlayerCloths(), [&](const Cloth& plan) {
        return plan.BluePrint && clothes->Config()->Look(plan.Type).MaterialNeed(piece.Type) > 0;
    });
}
vector<Cloth> Wardrobe::Spare(Position position) const {
    vector<Cloth> pieces = Get<IClothesManager>()->ClothsFor(position);
    std::erase_if(pieces, [&](const Cloth& piece) {
        return piece.BluePrint || Get<IClothesManager>()->IsWearing(piece) || IsForBlueprint(piece);
    });
    return pieces;
}
void Wardrobe::Improve(Position position, const string& slot) {
    vector<Cloth> spare = Spare(position);
    const Cloth* worn = Get<IClothesManager>()->GetCloth(position);
    if (!worn || worn->Level >= Get<IClothesManager>()->Config()->MaxLevel() || spare.empty()) return;
    if (!finger.Press(slot)) return;
    finger.Wait(0.7);
    if (finger.Press("PopupEquipmentItemInfoView/Upgrade")) {
        finger.Wait(0.7);
        for (const Cloth& piece : spare) PressTile(piece);
        finger.Press("PopupEquipmentUpgrade/Confirm");
        finger.Wait(0.5);
        finger.GoBack();
    }
    finger.GoBack();
}

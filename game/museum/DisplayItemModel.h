#pragma once
#include "app/KzMono.h"
#include "game/core/TouchActions.h"
#include "game/museum/DisplayItem.h"

namespace Engine {
struct Material;
class SolidRenderer;
} // namespace Engine
namespace Tovan::Kz {
struct ICleanFossilManager;
struct IDisplayItems;
using Engine::Vec3;

// An exhibit in one pose. Its pieces are objects of their own while they jump onto the stand or are rubbed clean; all
// the other time one object shows them together. Bones that are still missing are of glass.
class DisplayItemModel : public KzMono {
public:
    const vector<Ref<Engine::SceneObject>>& Pieces() const { return _pieces; }
    void SetExhibit(string modelPath, vector<string> pieceNames); // of a template, before its copies are made
    void Init(DisplayItem type);
    void Show();
    void CombineMesh();
    void Refresh() { // after the look or the displayed pieces have changed
        Show();
        CombineMesh();
    }
    // The pieces jump from the position to their places, one after the other. False: there is none to be animated, and
    // the callback will not come.
    bool PlaceNewPieces(Vec3 position, const vector<int>& indexes, function<void()> completedCallback);
    void SetupForCleaning(function<void()> completedAction);
    void ShowCombineMesh(bool value);

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(Engine::TypeBuilder<DisplayItemModel>& type);

private:
    void MakePieces();
    void SetLook(Ref<Engine::Material> material);
    Ref<Engine::Material> Look() const; // none: the pieces' own
    void JumpToPlace(int piece, Vec3 from, float wait, function<void()> landed);
    void ShowMissing();
    void Clean(const TouchUpdateAction& action);
    bool RubPiece(Engine::SceneObject& piece, Vec3 point);
    void CheckCleaned();
    Engine::Routine FinishCleaning();

    string model; // the file, and the names of its pieces by index
    vector<string> pieces;
    vector<Ref<Engine::SceneObject>> _pieces;
    Ref<Engine::SceneObject> completedEffect, combineMeshItem;
    Ref<Engine::Material> completedMaterial, dirtMaterial;
    DisplayItem _type = DisplayItem::NONE;
    IDisplayItems* _displayItems = nullptr;
    ICleanFossilManager* _cleanMgr = nullptr;
    function<void()> cleanCompleteAction; // set while it is being cleaned
    vector<int> isCleaned;                // dirt that is left on each piece
    int64_t total = 0;
    Ref<Engine::SolidRenderer> combineMesh, missing;
};
} // namespace Tovan::Kz

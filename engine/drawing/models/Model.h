#pragma once
#include "engine/drawing/models/BuiltModel.h"
#include "engine/drawing/models/BuiltSolid.h"

namespace Engine {
struct BoneObject;

// Shows a model. Its bones or moving pieces can be posed, and objects can hang on them. Hats and clothes take the place
// of what the figure above them wears.
class Model : public BuiltSolid, public IPosable {
public:
    string model;           // a file
    Node parts;             // or shapes right there
    bool glass = false;     // as missing bones
    vector<string> without; // pieces left out

    void Show(string_view path); // another file
    // One of a crowd, coarser than others, in one of the sets of clothes of that kind; the choice is 0 to 1.
    void ShowInCrowd(string_view path, string_view tintKind, float choice);
    bool IsWorn() const { return built && built->kind >= BuiltModel::Hat; }

    SceneObject* Piece(string_view name) override;
    int BoneNamed(string_view name) const override;
    int BoneCount() const override;
    bool IsFigure() const override;
    BonePose& Bone(int index) override;
    void PoseChanged() override;

    void OnEnable() override;
    void OnDisable() override;
    static void Describe(TypeBuilder<Model>& type);

protected:
    void Build(SolidRenderer& renderer) override;

private:
    friend struct BoneObject;
    const BuiltModel& Built() const;
    Model* Wearer() const;
    void Dress();
    void FollowWearer(const Model& figure);
    void SolveJoints();
    void ShowContact();
    void PlaceOnBone(BoneObject& rider);
    void TurnBone(const BoneObject& rider);

    mutable std::shared_ptr<const BuiltModel> built;
    vector<BonePose> poses; // the last one is that of the whole
    std::shared_ptr<BoneMatrices> matrices;
    string tintKind;
    float tintChoice = 0;
    bool isCrowd = false;
    float load = 0; // height of what is carried on the back; 0: the usual one
    vector<Ref<Model>> worn;
    vector<Ref<BoneObject>> boneObjects;
};
} // namespace Engine

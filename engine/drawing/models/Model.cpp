#include "engine/drawing/models/Model.h"

#include <algorithm>

#include "engine/assets/TreeReader.h"
#include "engine/drawing/models/FigureBones.h"
#include "engine/drawing/models/Palette.h"
#include "engine/objects/World.h"

namespace Engine {
// An object that rides on a bone or moving piece of the model above it. Whoever turns it turns the bone.
struct BoneObject : Component {
    string bone;
    Quat written{1, 0, 0, 0};
    void OnCreate() override;
    void OnLateUpdate() override;
    static void Describe(TypeBuilder<BoneObject>& type) { type.Base<Component>().Field("bone", &BoneObject::bone); }
};
REGISTER_TYPE(BoneObject);

// ---- what is shown ----
void Model::Show(string_view path) {
    model = path;
    parts = {};
    Refresh();
}
void Model::ShowInCrowd(string_view path, string_view kind, float choice) {
    isCrowd = true;
    tintKind = kind;
    tintChoice = choice;
    Show(path);
}
static ModelSource SourceOf(const Model& model) {
    return {.path = model.parts.items.empty() ? StandIn(model.model) : string(), .parts = &model.parts};
}
const BuiltModel& Model::Built() const {
    if (!built) {
        ModelSource source = SourceOf(*this);
        source.without = without;
        source.isCrowd = isCrowd;
        source.place = object->Path();
        built = FindModel(source);
    }
    return *built;
}
void Model::Build(SolidRenderer& renderer) {
    built = nullptr;
    const BuiltModel& now = Built();
    poses.resize(now.joints.size() + 1);
    renderer.solid = now.solid;
    renderer.glassSolid = now.glass;
    renderer.missing = glass;
    if (now.kind == BuiltModel::Figure) Dress();
    PoseChanged();
}
void Model::OnEnable() {
    BuiltSolid::OnEnable();
    if (!IsWorn()) return;
    if (Model* figure = Wearer()) figure->Refresh();
}
void Model::OnDisable() {
    if (!IsWorn()) return;
    if (Model* figure = Wearer()) figure->Refresh();
}

// ---- clothes ----
Model* Model::Wearer() const {
    for (SceneObject* above = object->parent; above; above = above->parent)
        if (Model* figure = above->Get<Model>(); figure && figure->IsFigure()) return figure;
    return nullptr;
}
void Model::Dress() {
    if (!matrices) matrices = std::make_shared<BoneMatrices>();
    string kind = tintKind.empty() ? model.substr(model.rfind('/') + 1) : tintKind;
    auto tints = FindTints(kind, tintChoice);
    worn.clear();
    load = 0;
    ModelSource source{.path = StandIn(model), .parts = nullptr, .without = without, .isCrowd = isCrowd};
    Tints dyed = tints ? *tints : Tints();
    for (Model* piece : object->GetAllBelow<Model>()) {
        if (!piece->IsRunning() || !piece->IsWorn() || piece->Wearer() != this) continue;
        worn.emplace_back(piece);
        source.without.insert(source.without.end(), piece->built->pieces.begin(), piece->built->pieces.end());
        load = std::max(load, piece->built->load);
        for (auto [slot, color] : piece->built->tints) dyed[std::size_t(slot)] = color;
    }
    renderer->bones = matrices;
    renderer->tints = worn.empty() ? tints : std::make_shared<const Tints>(dyed);
    if (isCrowd) renderer->shadowSolid = FindModel({.path = "Models/Figures/Caster"})->solid;
    if (!worn.empty()) renderer->solid = FindModel(source)->solid;
    for (auto& piece : worn) {
        piece->renderer->tints = renderer->tints;
        piece->FollowWearer(*this);
        piece->renderer->Changed();
    }
}
void Model::FollowWearer(const Model& figure) {
    if (built->kind != BuiltModel::Clothes) return;
    if (built->joints.empty()) {
        renderer->bones = figure.matrices;
        return;
    }
    if (!matrices) renderer->bones = matrices = std::make_shared<BoneMatrices>();
    *matrices = *figure.matrices;
    SolveJoints();
}

// ---- poses ----
int Model::BoneNamed(string_view name) const {
    auto& joints = Built().joints;
    if (name == "model") return int(joints.size());
    auto found = std::find_if(joints.begin(), joints.end(), [name](auto& joint) { return joint.name == name; });
    return found == joints.end() ? -1 : int(found - joints.begin());
}
int Model::BoneCount() const {
    return int(Built().joints.size()) + 1;
}
bool Model::IsFigure() const {
    return Built().kind == BuiltModel::Figure;
}
BonePose& Model::Bone(int index) {
    poses.resize(std::size_t(BoneCount()));
    return poses.at(std::size_t(index));
}
static bool IsAtRest(const BonePose& pose) {
    return pose.turn == Vec3(0) && pose.offset == Vec3(0) && pose.scale == Vec3(1) && pose.open == 0 && pose.active;
}
static Mat4 PosedAbout(Vec3 joint, const BonePose& pose, Vec3 open, Vec3 slide) {
    Quat turn = QuatFromEuler(pose.turn) * QuatFromEuler(open * pose.open);
    Mat4 matrix = glm::mat4_cast(turn);
    for (int axis = 0; axis < 3; ++axis) matrix[axis] *= pose.active ? pose.scale[axis] : 0;
    matrix[3] = Vec4(joint + pose.offset + slide * pose.open - Vec3(matrix * Vec4(joint, 0)), 1);
    return matrix;
}
void Model::PoseChanged() {
    if (!renderer || !built) return; // as soon as it is shown
    if (built->kind == BuiltModel::Figure)
        Solve(span(poses).first(figureBones), *matrices);
    else
        SolveJoints();
    for (auto& piece : worn)
        if (piece && !piece->built->joints.empty()) piece->FollowWearer(*this);
    Mat4 whole = IsAtRest(poses.back()) ? Mat4(1) : PosedAbout(Vec3(0), poses.back(), Vec3(0), Vec3(0));
    if (whole != renderer->offset) {
        renderer->offset = whole;
        renderer->Changed();
    }
    ShowContact();
    for (auto& object : boneObjects)
        if (object) PlaceOnBone(*object);
}
// What flies or hangs on a bone leaves no mark on the ground.
void Model::ShowContact() {
    constexpr float highest = 0.35f;
    bool hangs = false;
    for (SceneObject* above = object->parent; above && !hangs; above = above->parent) hangs = above->Get<BoneObject>();
    bool stands = !glass && !hangs && transform->LocalPosition().y + renderer->offset[3].y < highest;
    const auto& contact = stands ? built->contact : nullptr;
    if (renderer->softSolid == contact) return;
    renderer->softSolid = contact;
    renderer->Changed();
}
// Things that stand as they were built need no bones and are drawn with all others.
void Model::SolveJoints() {
    auto& joints = built->joints;
    bool moves = built->kind == BuiltModel::Clothes;
    for (std::size_t i = 0; i < joints.size(); ++i) moves |= !IsAtRest(poses[i]);
    if (joints.empty()) return;
    if (!matrices) {
        matrices = std::make_shared<BoneMatrices>();
        matrices->fill(Mat4(1));
    }
    for (std::size_t i = 0; i < joints.size(); ++i) {
        const ModelJoint& joint = joints[i];
        Mat4 parent = joint.parent < 0 ? Mat4(1) : (*matrices)[std::size_t(joint.parent)];
        (*matrices)[std::size_t(joint.bone)] = parent * PosedAbout(joint.at, poses[i], joint.open, joint.slide);
    }
    if (bool(renderer->bones) == moves) return;
    renderer->bones = moves ? matrices : nullptr;
    renderer->Changed();
}

// ---- objects on bones ----
SceneObject* Model::Piece(string_view name) {
    auto& joints = FindPlan(SourceOf(*this)).joints;
    auto joint = std::find_if(joints.begin(), joints.end(), [name](auto& known) { return known.name == name; });
    if (joint == joints.end()) return nullptr;
    for (auto& child : object->children)
        if (auto* known = child->Get<BoneObject>(); known && known->bone == name) return child.get();
    SceneObject* made = Create(name, transform);
    made->layer = object->layer;
    made->transform->SetLocalPosition(Vec3(joint->seat[3]));
    made->transform->SetLocalRotation(glm::quat_cast(joint->seat));
    auto* rider = made->Add<BoneObject>();
    rider->bone = name;
    if (renderer) PlaceOnBone(*rider);
    return made;
}
void Model::PlaceOnBone(BoneObject& rider) {
    int bone = BoneNamed(rider.bone);
    if (bone < 0) return;
    const ModelJoint& joint = built->joints[std::size_t(bone)];
    Mat4 place = joint.seat;
    if (load > 0 && joint.bone == Pack) place[3].y = load;
    if (matrices) place = (*matrices)[std::size_t(joint.bone)] * place;
    place = renderer->offset * place;
    Transform& t = *rider.transform;
    Vec3 scale(glm::length(Vec3(place[0])), glm::length(Vec3(place[1])), glm::length(Vec3(place[2])));
    t.SetLocalPosition(Vec3(place[3]));
    t.SetLocalScale(scale);
    if (scale.x * scale.y * scale.z > 0)
        t.SetLocalRotation(
            glm::quat_cast(glm::mat3(Vec3(place[0]) / scale.x, Vec3(place[1]) / scale.y, Vec3(place[2]) / scale.z)));
    rider.written = t.LocalRotation();
}
void Model::TurnBone(const BoneObject& rider) {
    int bone = BoneNamed(rider.bone);
    if (bone < 0 || !renderer) return;
    const ModelJoint& joint = built->joints[std::size_t(bone)];
    Quat turn = glm::inverse(glm::quat_cast(renderer->offset)) * rider.transform->LocalRotation() *
                glm::inverse(glm::quat_cast(joint.seat));
    if (joint.parent >= 0) turn = glm::inverse(glm::quat_cast((*matrices)[std::size_t(joint.parent)])) * turn;
    BonePose& pose = poses[std::size_t(bone)];
    if (built->kind == BuiltModel::Figure)
        pose.turn = AnglesOfBone(glm::mat3_cast(turn));
    else
        pose.turn = EulerFromQuat(turn * glm::inverse(QuatFromEuler(joint.open * pose.open)));
    PoseChanged();
}
void BoneObject::OnCreate() {
    written = transform->LocalRotation();
    if (auto* model = object->parent->Get<Model>()) model->boneObjects.emplace_back(this);
}
void BoneObject::OnLateUpdate() {
    auto* model = object->parent->Get<Model>();
    if (model && transform->LocalRotation() != written) model->TurnBone(*this);
}

// The key "bone" of an object: once everything stands, it hangs on that bone of whatever is above it.
static void HangOnBone(TreeReader& reader, SceneObject& object, const string& bone) {
    SceneObject* piece = nullptr;
    for (std::size_t i = 0; object.parent && i < object.parent->components.size() && !piece; ++i)
        piece = object.parent->components[i]->Piece(bone);
    if (piece)
        object.transform->SetParent(piece->transform, false);
    else
        reader.Complain("bone: nothing above it has a bone \"" + bone + "\"");
}
static const ObjectKeys boneKey{
    {"bone"}, [](TreeReader& reader, SceneObject& object, const Node& node) {
        reader.Afterwards([&reader, &object, name = node.Find("bone")->text] { HangOnBone(reader, object, name); });
    }};

void Model::Describe(TypeBuilder<Model>& type) {
    type.Base<BuiltSolid>()
        .Needs<SolidRenderer>() // others refer to it in their data
        .Field("model", &Model::model)
        .Main()
        .Field("parts", &Model::parts)
        .Field("glass", &Model::glass)
        .Field("without", &Model::without);
}
REGISTER_TYPE(Model);
} // namespace Engine

#pragma once
#include <memory>

#include "engine/drawing/models/Shapes.h"

namespace Engine {
// What moves of a model: a bone of a figure, or a piece that the file names.
struct ModelJoint {
    string name;
    int bone = 0, parent = -1; // of the corners that move with it, and the one it hangs on
    Vec3 at{0};                // it turns about this point
    Vec3 open{0}, slide{0};    // angles and way when it stands open
    Mat4 seat{1};              // where objects hang on it
};
struct ModelPlan {
    enum Kind { Thing, Figure, Hat, Clothes } kind = Thing;
    vector<ModelJoint> joints;
};
// What all models of one file share.
struct BuiltModel : ModelPlan {
    std::shared_ptr<const Solid> solid, glass, contact;
    vector<string> pieces;               // of clothes: they take the place of the figure's
    vector<std::pair<int, Color>> tints; // of clothes: slots of the figure that they dye
    float load = 0;                      // of clothes: height at which they carry finds; 0: as the figure does
};
// Where a model comes from: a file, or shapes right there.
struct ModelSource {
    string path;
    const Node* parts = nullptr;
    vector<string> without; // pieces left out
    bool isCrowd = false;   // fewer corners
    string place;           // of shapes without a file, for error lines
};
std::shared_ptr<const BuiltModel> FindModel(const ModelSource& source);
const ModelPlan& FindPlan(const ModelSource& source);                   // cheap, and without colours
std::shared_ptr<const Tints> FindTints(string_view kind, float choice); // one of the sets of a kind; 0 to 1
Pieces BuildPieces(const Fields& model, float fineness = 1);
Node ReadModel(const string& path); // with an error when there is none
} // namespace Engine

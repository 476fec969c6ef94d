#include "engine/drawing/models/Copies.h"

#include "engine/drawing/Paint.h"
#include "engine/drawing/models/BuiltModel.h"
#include "engine/drawing/models/Palette.h"

namespace Engine {
void Copies::Build(SolidRenderer& renderer) {
    auto built = FindModel({.path = StandIn(model)});
    auto solid = std::make_shared<Solid>(), soft = std::make_shared<Solid>();
    for (Vec4 place : places) {
        Mat4 at = PlacedAt({place.x, 0, place.y}, {0, place.z, 0}, place.w);
        Append(*solid, built->solid.get(), at, {});
        Append(*soft, built->contact.get(), at, {});
    }
    renderer.solid = solid;
    renderer.softSolid = soft;
}
void Copies::Describe(TypeBuilder<Copies>& type) {
    type.Base<BuiltSolid>().Field("model", &Copies::model).Field("places", &Copies::places);
}
REGISTER_TYPE(Copies);
} // namespace Engine

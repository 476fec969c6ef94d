#include "foundation/math/Sides.h"

#include <algorithm>

#include "foundation/math/Vectors.h"

namespace Tovan::Common {
// A side's place in AllSides, and so that of its opposite, is known from its number.
static bool IsSide(Side3D side) {
    return side >= Side3D::Top && side <= Side3D::Back;
}

Side3D AxisUtils::Side(Axis axis) {
    return axis == Axis::X   ? Side3D::Right
           : axis == Axis::Y ? Side3D::Top
           : axis == Axis::Z ? Side3D::Front
                             : Side3D::None;
}
IVec3 AxisUtils::Dir(Axis axis) {
    return Side3DExtensions::Dir(Side(axis));
}
float AxisUtils::GetValue(Axis axis, Vec3 vec) {
    return axis == Axis::X ? vec.x : axis == Axis::Y ? vec.y : axis == Axis::Z ? vec.z : 0;
}
void AxisUtils::TransferValue(Axis axes, Vec3 from, Vec3& to) {
    for (int i = 0; i < 3; ++i)
        if (Contains(axes, Axes[std::size_t(i)])) to[i] = from[i];
}
void AxisUtils::SetValue(Axis axes, Vec3& vec, float val) {
    TransferValue(axes, Vec3(val), vec);
}
std::vector<Axis> AxisUtils::Separate(Axis axes) {
    std::vector<Axis> single;
    std::ranges::copy_if(Axes, std::back_inserter(single), [axes](Axis axis) { return Contains(axes, axis); });
    return single;
}

IVec3 Side3DExtensions::Dir(Side3D side) {
    static constexpr int axisOfSide[] = {1, 0, 2}; // Top, Right, Front
    IVec3 dir(0);
    if (IsSide(side)) dir[axisOfSide[(int(side) - 1) % 3]] = side < Side3D::Bottom ? 1 : -1;
    return dir;
}
Axis Side3DExtensions::GetAxis(Side3D side) {
    IVec3 dir = glm::abs(Dir(side));
    return Axis(dir.x * int(Axis::X) + dir.y * int(Axis::Y) + dir.z * int(Axis::Z));
}
Axis Side3DExtensions::GetAxisExact(Side3D side) {
    return side < Side3D::Bottom ? GetAxis(side) : Axis(0);
}
Side3D Side3DExtensions::FromDir(Vec3 dir) {
    for (int i = 0; i < 3; ++i) {
        float own = std::abs(dir[i]);
        if (!(own > std::abs(dir[(i + 1) % 3]) && own > std::abs(dir[(i + 2) % 3]))) continue;
        Side3D side = AxisUtils::Side(AxisUtils::Axes[std::size_t(i)]);
        return dir[i] > 0 ? side : Flip(side);
    }
    return Side3D::None;
}
Side3D Side3DExtensions::FromDirExact(IVec3 dir) {
    auto found = std::ranges::find(AllSides, dir, Dir);
    return found == AllSides.end() ? Side3D::None : *found;
}
bool Side3DExtensions::IsDir(Side3D side, Vec3 dir, float angle) {
    return MathExtensions::AngleBetween(Vec3(Dir(side)), dir) <= angle;
}
Side3D Side3DExtensions::Flip(Side3D side) {
    return IsSide(side) ? Side3D((int(side) + 2) % 6 + 1) : Side3D::None;
}
Side3D Side3DExtensions::XZCW(Side3D side) {
    auto found = std::ranges::find(XZSides, side);
    return found == XZSides.end() ? side : XZSides[std::size_t(found - XZSides.begin() + 3) % 4];
}
} // namespace Tovan::Common

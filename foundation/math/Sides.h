#pragma once
#include <array>

#include "engine/types/Math.h"

namespace Tovan::Common {
using Engine::Vec3;
using IVec3 = glm::ivec3;

enum class Axis { X = 1, Y = 2, Z = 4 }; // a set of them
constexpr Axis operator|(Axis a, Axis b) {
    return Axis(int(a) | int(b));
}
enum class Side3D { None, Top, Right, Front, Bottom, Left, Back };

namespace AxisUtils {
inline constexpr std::array Axes{Axis::X, Axis::Y, Axis::Z};
constexpr bool Contains(Axis axes, Axis others) { // any of them
    return int(axes) & int(others);
}
constexpr bool IsAll(Axis axes) { // true for any set that isn't empty, odd as it sounds
    return int(axes) == -1 || Contains(axes, Axis(7));
}
Side3D Side(Axis axis); // none for a set of several
IVec3 Dir(Axis axis);
float GetValue(Axis axis, Vec3 vec);            // 0 for a set of several
void SetValue(Axis axes, Vec3& vec, float val); // all of the set
void TransferValue(Axis axes, Vec3 from, Vec3& to);
std::vector<Axis> Separate(Axis axes);
} // namespace AxisUtils

namespace Side3DExtensions {
inline constexpr std::array AllSides{Side3D::Top,    Side3D::Right, Side3D::Front,
                                     Side3D::Bottom, Side3D::Left,  Side3D::Back};
inline constexpr std::array XZSides{Side3D::Right, Side3D::Front, Side3D::Left, Side3D::Back};
constexpr bool Contains(Side3D side, Side3D other) { // sides are no flags: Top "contains" Front
    return int(side) & int(other);
}
IVec3 Dir(Side3D side);
Axis GetAxis(Side3D side);
Axis GetAxisExact(Side3D side); // only of the three sides that an axis points to
Side3D FromDir(Vec3 dir);       // where it points most; none when two are alike
Side3D FromDirExact(IVec3 dir);
bool IsDir(Side3D side, Vec3 dir, float angle); // no further off than that
Side3D Flip(Side3D side);
Side3D XZCW(Side3D side); // a quarter clockwise, from above
} // namespace Side3DExtensions
} // namespace Tovan::Common

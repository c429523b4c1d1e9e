/*
 * Derives the three axes from a quaternion and builds quaternions from a wanted axis plus a hint
 * for a second one.
 */
#include "engine/data/Rotation3d.h"

#include "runtime/core/Text.h"

namespace TovakEngine {

// The axes are the columns of the rotation matrix, which needs a unit quaternion. With y = 1 and
// the rest 0, right is (-1, 0, 0) and forward (0, 0, -1).
void Rotation3d::_pQuaternion(Quat q) {
    _quat = q;
    _right = {1 - 2 * q.y * q.y - 2 * q.z * q.z, 2 * q.x * q.y + 2 * q.z * q.w, 2 * q.x * q.z - 2 * q.y * q.w};
    _up = {2 * q.x * q.y - 2 * q.z * q.w, 1 - 2 * q.x * q.x - 2 * q.z * q.z, 2 * q.y * q.z + 2 * q.x * q.w};
    _forward = {2 * q.x * q.z + 2 * q.y * q.w, 2 * q.y * q.z - 2 * q.x * q.w, 1 - 2 * q.x * q.x - 2 * q.y * q.y};
}

Quat Rotation3d::WithRight(Vec3 right, Vec3 up) {
    // Right wins: up only picks the plane, so it must not be parallel to right.
    const Vec3 side = right.Normalised(), forward = Cross(side, up);
    return Quat::Look(forward, Cross(forward, side));
}
Quat Rotation3d::WithUp(Vec3 up, Vec3 right) { return Quat::Look(Cross(right, up), up); }

Vec3 Rotation3d::operator[](int axis) const {
    switch (axis) {
        case 0: return _right;
        case 1: return _up;
        case 2: return _forward;
        default: return {};
    }
}

std::string ToText(const Rotation3d& r) { return Format("[{0},{1},{2}]", r._pRight(), r._pUp(), r._pForward()); }

}  // namespace TovakEngine

std::string ToText(const SimpleTransform& t) {
    return Format("[{0},{1},{2},{3}]", t.right(), t.up(), t.forward(), t.position);
}

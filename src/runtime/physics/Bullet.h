// The physics library, and its vectors.
#pragma once

#include <btBulletDynamicsCommon.h>

#include "runtime/core/Maths.h"

// Converts vectors, rotations and poses between the engine's types and the library's by copying
// components in the same order, so axes and units stay; poses carry no scale.
inline btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(Quat q) { return {q.x, q.y, q.z, q.w}; }
inline btTransform ToBullet(Vec3 position, Quat rotation) {
    return btTransform(ToBullet(rotation), ToBullet(position));
}
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quat FromBullet(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }

// Vectors by component, and the horizontal plane on which the game is played: world x and z are its x and y.
#pragma once

#include <array>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"
#include "runtime/core/Random.h"
#include "runtime/core/Transform.h"

namespace Extensions {

inline Vec2 SetX(Vec2 v, float x) { return {x, v.y}; }
inline Vec2 SetY(Vec2 v, float y) { return {v.x, y}; }
inline Vec3 SetX(Vec3 v, float x) { return {x, v.y, v.z}; }
inline Vec3 SetY(Vec3 v, float y) { return {v.x, y, v.z}; }
inline Vec3 SetZ(Vec3 v, float z) { return {v.x, v.y, z}; }
inline Vec3 Level(Vec3 v) { return {v.x, 0, v.z}; }  // along the ground
inline Vec2 Multiply(Vec2 targ, Vec2 other) { return {targ.x * other.x, targ.y * other.y}; }
inline Vec2 Divide(Vec2 targ, Vec2 other) { return {targ.x / other.x, targ.y / other.y}; }
inline std::array<float, 3> AsEnumerable(Vec3 v) { return {v.x, v.y, v.z}; }

inline Vec2 XZtoXY(Vec3 v) { return {v.x, v.z}; }
inline Vec3 XYtoXZ(Vec2 v) { return {v.x, 0, v.y}; }
inline Vec3 XYtoXZ(float x, float y) { return {x, 0, y}; }
inline Vec3 XYtoXZ(Vec3 v) { return {v.x, 0, v.y}; }
inline float SqrMagnitudeXZ(Vec3 v) { return XZtoXY(v).LengthSqr(); }
inline float MagnitudeXZ(Vec3 v) { return XZtoXY(v).Length(); }
inline float DistXZSqr(Vec3 a, Vec3 b) { return SqrMagnitudeXZ(a - b); }
inline float DistXZSqr(const Component& a, const Component& b) {
    return DistXZSqr(a.transform().Position(), b.transform().Position());
}

// ---- by chance ----

inline Vec2 _pRandomOnUnitCircle() { return Random::OnCircle(); }
inline Vec2 _pRandomInUnitCircle() { return Random::InCircle(); }
Vec3 RandomInUnitCone(Vec3 forward, float angle);
bool IsPointInsideCone(Vec3 point, Vec3 coneOrigin, Vec3 coneDirection, float maxAngle, float maxDistance);

// Whether `targ` lies more than the offset before `other`, along its forward axis.
bool IsInfrontOf(const Component& targ, const Component& other, float distanceOffset = 0);

// ---- rectangles ----

inline Rect Translate(Rect r, Vec2 offset) { return {r.x + offset.x, r.y + offset.y, r.width, r.height}; }
inline Rect Translate(Rect r, float x, float y) { return Translate(r, {x, y}); }
Rect Combine(Rect thisRect, Rect otherRect);  // the smallest around both

// ---- from a transform's space into its parent's ----

inline Vec3 LocalTransformDirection(const Transform& t, Vec3 direction) { return t.LocalRotation() * direction; }
inline Vec3 LocalTransformVector(const Transform& t, Vec3 vector) {
    return t.LocalRotation() * Scaled(t.LocalScale(), vector);
}
inline Vec3 LocalTransformPoint(const Transform& t, Vec3 point) {
    return t.LocalPosition() + LocalTransformVector(t, point);
}

}  // namespace Extensions

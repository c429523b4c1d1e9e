/*
 * Builds an upright capsule from radius, height and world scale, and marks the shape old when
 * either size changes.
 */
#include "runtime/physics/CapsuleCollider.h"

#include "runtime/physics/ColliderState.h"

DESCRIBE(CapsuleCollider, Collider, Property(_radius, Radius, SetRadius), Property(_height, Height, SetHeight))

void CapsuleCollider::SetRadius(float radius) {
    _radius = radius;
    ShapeHasChanged();
}

void CapsuleCollider::SetHeight(float height) {
    _height = height;
    ShapeHasChanged();
}

std::unique_ptr<btCollisionShape> CapsuleCollider::MakeShape(Vec3 scale) const {
    scale = Absolute(scale);
    const float radius = _radius * std::max(scale.x, scale.z);
    // Height 2 and radius 0.5 leave 1; a height below twice the radius leaves 0, a ball. The 1
    // added below lets that ball pass the check.
    const float between = std::max(0.f, _height * scale.y - 2 * radius);  // of the centres of the two ends
    return IsSound({radius, between + 1}) ? std::make_unique<btCapsuleShape>(radius, between) : nullptr;
}

/*
 * Builds a ball from the radius and a scale, or null if IsSound refuses the result.
 */
#include "runtime/physics/SphereCollider.h"

#include "runtime/physics/ColliderState.h"

DESCRIBE(SphereCollider, Collider, Property(_radius, Radius, SetRadius))

void SphereCollider::SetRadius(float radius) {
    _radius = radius;
    ShapeHasChanged();
}

std::unique_ptr<btCollisionShape> SphereCollider::MakeShape(Vec3 scale) const {
    scale = Absolute(scale);
    // The largest scale counts, without its sign: 0.5 at (1, -3, 2) becomes 1.5.
    const float radius = _radius * std::max({scale.x, scale.y, scale.z});
    return IsSound({radius}) ? std::make_unique<btSphereShape>(radius) : nullptr;
}

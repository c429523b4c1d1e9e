/*
 * Builds the library's box from the size and the world scale; a new size marks the old shape for
 * replacement.
 */
#include "runtime/physics/BoxCollider.h"

#include "runtime/physics/ColliderState.h"

DESCRIBE(BoxCollider, Collider, Property(_size, Size, SetSize))

void BoxCollider::SetSize(Vec3 size) {
    _size = size;
    ShapeHasChanged();
}

std::unique_ptr<btCollisionShape> BoxCollider::MakeShape(Vec3 scale) const {
    const Vec3 half = Scaled(_size, Absolute(scale)) / 2;
    if (!IsSound({half.x, half.y, half.z})) return nullptr;
    auto box = std::make_unique<btBoxShape>(ToBullet(half));
    // A half size of 0.004 gives 0.002, one of 0.5 the full 0.01.
    box->setMargin(std::min({0.01f, half.x / 2, half.y / 2, half.z / 2}));  // how far its corners are rounded
    return box;
}

// A block.
#pragma once

#include "runtime/physics/Collider.h"

// Holds the full edge lengths before scaling; the shape is made from their scaled halves.
class BoxCollider : public Collider {
    DESCRIBED(BoxCollider)
public:
    Vec3 Size() const { return _size; }
    void SetSize(Vec3 size);

protected:
    std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale) const override;

private:
    Vec3 _size = Vec3::One();
};

// A ball.
#pragma once

#include "runtime/physics/Collider.h"

// Keeps the radius as it is before scaling, which Radius() returns; MakeShape applies the scale it
// is given.
class SphereCollider : public Collider {
    DESCRIBED(SphereCollider)
public:
    float Radius() const { return _radius; }
    void SetRadius(float radius);

protected:
    std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale) const override;

private:
    float _radius = 0.5f;
};

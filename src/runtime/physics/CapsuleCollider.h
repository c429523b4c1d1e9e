// A roll with round ends, upright along its own y.
#pragma once

#include "runtime/physics/Collider.h"

class CapsuleCollider : public Collider {
    DESCRIBED(CapsuleCollider)
public:
    float Radius() const { return _radius; }
    void SetRadius(float radius);
    float Height() const { return _height; }  // over all
    void SetHeight(float height);

protected:
    std::unique_ptr<btCollisionShape> MakeShape(Vec3 scale) const override;

private:
    float _radius = 0.5f, _height = 2;
};

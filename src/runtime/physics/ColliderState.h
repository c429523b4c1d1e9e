// What stands behind a collider.
#pragma once

#include <algorithm>
#include <cmath>

#include "runtime/physics/Bullet.h"
#include "runtime/physics/Collider.h"

// Smaller ones are "not a number" to the library, for ever.
inline bool IsSound(std::initializer_list<float> sizes) {
    return std::all_of(sizes.begin(), sizes.end(), [](float size) { return std::isfinite(size) && size >= 0.001f; });
}
inline Vec3 Absolute(Vec3 v) { return {std::abs(v.x), std::abs(v.y), std::abs(v.z)}; }

struct Collider::State {
    explicit State(Collider& owner);

    bool IsOld() const;
    void CatchUp();  // with transform and size
    void SearchIn(btCollisionWorld* world);
    btTransform Pose() const;
    bool TakesPart() const { return entry != 0; }
    bool IsSolid() const { return shape && !owner.IsTrigger(); }

    Collider& owner;
    uint32_t entry = 0;                       // new each time it starts to take part; 0 while it does not
    std::unique_ptr<btCollisionShape> shape;  // none when it is too small
    btCollisionObject searched;               // in a world to search in
    btCollisionWorld* searchedIn = nullptr;
    std::unique_ptr<btCollisionObject> ground;  // solid and without a body: in the world of motion
    ::Body* body = nullptr;                     // the running one that it belongs to
    uint64_t changes = 0;                       // of the transform, when it was last looked at
    Vec3 scale;
    bool isShapeOld = true;
};

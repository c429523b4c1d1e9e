/*
 * Keeps a collider's shape and its search object in step with the transform. CatchUp() remakes the
 * shape only for a new size or scale, and moves the object in any case; SearchIn() puts it into a
 * world or refreshes its box there.
 */
#include "runtime/physics/ColliderState.h"

#include "runtime/core/SceneObject.h"
#include "runtime/physics/PhysicsWorld.h"

Collider::State::State(Collider& owner) : owner(owner) { searched.setUserPointer(&owner); }

bool Collider::State::IsOld() const { return isShapeOld || changes != owner.transform().Changes(); }

btTransform Collider::State::Pose() const {
    const Transform& transform = owner.transform();
    const Vec3 place = owner._centre == Vec3() ? transform.Position() : transform.PointToWorld(owner._centre);
    return ToBullet(place, transform.Rotation());
}

// Null takes it out; entering a world needs a shape to be set already.
void Collider::State::SearchIn(btCollisionWorld* world) {
    if (searchedIn == world) {
        if (world) world->updateSingleAabb(&searched);
        return;
    }
    if (searchedIn) searchedIn->removeCollisionObject(&searched);
    if (world) world->addCollisionObject(&searched);
    searchedIn = world;
}

void Collider::State::CatchUp() {
    const Transform& transform = owner.transform();
    changes = transform.Changes();
    const Vec3 newScale = transform.WorldScale();
    if (isShapeOld || newScale != scale) {
        scale = newScale;
        // The old shape is handed over, not destroyed here: a body's compound may still point to
        // it.
        PhysicsWorld::Get().Retire(std::exchange(shape, owner.MakeShape(scale)));
        searched.setCollisionShape(shape.get());
        isShapeOld = false;
    }
    searched.setWorldTransform(Pose());
}

/*
 * Keeps a library rigid body in step with a Body component and its transform. The rigid body is
 * made at first use and sits at the centre of mass, so poses are shifted by it both ways:
 * CatchUp() takes over a transform written by others, WriteTransform() hands the simulated pose
 * back. A stored change count tells the two apart. Solid colliders become children of one compound
 * shape; when they differ, the body leaves the world, is rebuilt and enters again.
 */
#include "runtime/physics/BodyState.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/ColliderState.h"
#include "runtime/physics/Physics.h"
#include "runtime/physics/PhysicsWorld.h"

btRigidBody& Body::State::Get() {
    if (rigid) return *rigid;
    rigid = std::make_unique<btRigidBody>(btRigidBody::btRigidBodyConstructionInfo(owner._mass, nullptr, &shape));
    rigid->setUserPointer(static_cast<Component*>(&owner));
    rigid->setSleepingThresholds(0.05f, 0.05f);
    PlaceAtTransform();
    UpdateMass();
    return *rigid;
}

// ---- where it is ----

void Body::State::Place(Vec3 position, Quat rotation, bool asMovement) {
    // The library's origin is the centre of mass: with a centre of (0, 1, 0), no rotation and a
    // position of (0, 4, 0) the pose lies at (0, 5, 0).
    const btTransform pose = ToBullet(position + rotation * owner._centreOfMass, rotation);
    rigid->setWorldTransform(pose);
    // From the difference to the other pose the library takes a moved body's speed.
    if (!asMovement) rigid->setInterpolationWorldTransform(pose);
    rigid->updateInertiaTensor();
}

void Body::State::PlaceAtTransform() {
    changes = owner.transform().Changes();
    Place(owner.transform().Position(), owner.transform().Rotation(), false);
}

bool Body::State::IsWritten() const { return changes != owner.transform().Changes(); }

void Body::State::CatchUp() {
    Get();
    if (!IsWritten()) return;
    if (isInWorld) PhysicsWorld::Get().WakeAround(*rigid);
    PlaceAtTransform();
    rigid->activate(true);
    moveTo.reset();
    turnTo.reset();
}

void Body::State::WriteTransform() {
    const btTransform& pose = rigid->getWorldTransform();
    const Quat rotation = FromBullet(pose.getRotation());
    owner.transform().SetPose(FromBullet(pose.getOrigin()) - rotation * owner._centreOfMass, rotation);
    // Counts this write as seen, or IsWritten() would take it for one from outside and CatchUp()
    // would cancel a pending move.
    changes = owner.transform().Changes();
}

// One more call after the last move finds no way between the poses and so brings the speed back to
// zero; after that a resting body is skipped.
void Body::State::TakeSpeed() {
    if (hasMoved || !rigid->getLinearVelocity().isZero() || !rigid->getAngularVelocity().isZero())
        rigid->saveKinematicState(Time::PhysicsStep());
}

// ---- what it is made of ----

void Body::State::Enter() {
    UpdateMass();
    if (isInWorld || !takesPart || (owner._kinematic && parts.empty())) return;
    CatchUp();
    isInWorld = true;
    rigid->setUserIndex(owner.Object().Layer);
    PhysicsWorld::Get().moving.addRigidBody(rigid.get());
    UpdateMass();  // the library has put its own gravity on it
}

void Body::State::Leave() {
    if (!std::exchange(isInWorld, false)) return;
    PhysicsWorld::Get().WakeAround(*rigid);
    PhysicsWorld::Get().moving.removeRigidBody(rigid.get());
    rigid->setIslandTag(-1);  // a hinge may still hold others to it
}

void Body::State::Reenter() {
    if (!rigid) return;
    Leave();
    Enter();
}

void Body::State::DropParts() {
    while (shape.getNumChildShapes()) shape.removeChildShapeByIndex(shape.getNumChildShapes() - 1);
    parts.clear();
    arePartsOld = true;
}

void Body::State::SortParts() {
    if (!std::exchange(arePartsOld, false)) return;
    const uint64_t ownChanges = owner.transform().Changes();
    std::vector<Part> sorted;
    // While both counts rise by the same amount the difference stays and nothing is rebuilt: 12 -
    // 10 and 15 - 13 are both 2.
    for (Collider* collider : colliders)
        if (const Collider::State& state = collider->GetState(); state.IsSolid())
            sorted.push_back({collider, state.shape.get(), collider->transform().Changes() - ownChanges});
    if (parts == sorted) return;
    Leave();
    DropParts();
    arePartsOld = false;
    parts = std::move(sorted);
    const Transform& transform = owner.transform();
    const btTransform toBody =
        ToBullet(transform.Position() + transform.Rotation() * owner._centreOfMass, transform.Rotation()).inverse();
    for (const Part& part : parts)
        shape.addChildShape(toBody * part.collider->GetState().Pose(), part.collider->GetState().shape.get());
    rigid->setCollisionShape(&shape);
    Enter();
    rigid->activate(true);
}

void Body::State::UpdateMass() {
    if (!rigid) return;
    const int flags =
        rigid->getCollisionFlags() & ~(btCollisionObject::CF_KINEMATIC_OBJECT | btCollisionObject::CF_STATIC_OBJECT);
    btVector3 inertia(1, 1, 1);
    if (owner._kinematic) {
        rigid->setCollisionFlags(flags | btCollisionObject::CF_KINEMATIC_OBJECT);
        // A mass of zero also sets the static flag, so both flags have to be cleared above before
        // a body can turn dynamic again.
        rigid->setMassProps(0, btVector3(0, 0, 0));
        rigid->updateInertiaTensor();
        rigid->forceActivationState(DISABLE_DEACTIVATION);
        return;
    }
    rigid->setCollisionFlags(flags);
    // A compound takes the inertia of its bounding box; a single part gives that of its own shape.
    if (parts.size() == 1) shape.getChildShape(0)->calculateLocalInertia(owner._mass, inertia);
    else if (!parts.empty()) shape.calculateLocalInertia(owner._mass, inertia);
    rigid->setMassProps(owner._mass, inertia);
    btVector3 inverse = rigid->getInvInertiaDiagLocal();
    // With a zero inverse inertia no torque turns it about that axis: X and Z together are 5,
    // binary 101, so axes 0 and 2 are zeroed.
    for (int axis = 0; axis < 3; ++axis)
        if (int(owner._frozen) >> axis & 1) inverse[axis] = 0;
    rigid->setInvInertiaDiagLocal(inverse);
    rigid->updateInertiaTensor();
    rigid->setGravity(ToBullet(owner._gravity ? Physics::Gravity() : Vec3()));
    rigid->forceActivationState(ACTIVE_TAG);
}

// Zero inverse inertia does not take away speed that is already there, so frozen axes are cleared
// here, in own space. Then the length is cut and the direction kept: 14 with a limit of 7 is
// halved.
void Body::State::LimitTurning() {
    const Quat rotation = FromBullet(rigid->getWorldTransform().getRotation());
    Vec3 turning = rotation.Inverse() * FromBullet(rigid->getAngularVelocity());
    for (int axis = 0; axis < 3; ++axis)
        if (int(owner._frozen) >> axis & 1) turning[axis] = 0;
    const float speed = turning.Length();
    if (speed > owner._maxAngularSpeed) turning *= owner._maxAngularSpeed / speed;
    rigid->setAngularVelocity(ToBullet(rotation * turning));
}

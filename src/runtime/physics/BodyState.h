// What stands behind a body in the world of motion.
#pragma once

#include <optional>
#include <vector>

#include "runtime/physics/Body.h"
#include "runtime/physics/Bullet.h"
#include "runtime/physics/Collider.h"

struct Body::State {
    explicit State(Body& owner) : owner(owner) {}

    btRigidBody& Get();  // made at first use
    void CatchUp();      // with a transform that was written
    void WriteTransform();
    bool IsWritten() const;
    void Place(Vec3 position, Quat rotation, bool asMovement);
    void PlaceAtTransform();
    void TakeSpeed();  // of a kinematic one, from its way in this step
    // Others are placed when somebody asks.
    bool NeedsPose(bool isAnyFree) const { return (isInWorld && isAnyFree) || moveTo || turnTo; }

    void Enter();
    void Leave();
    void Reenter();  // the library tells kinds apart when they enter
    void SortParts();
    void DropParts();
    void UpdateMass();
    void LimitTurning();

    Body& owner;
    std::unique_ptr<btRigidBody> rigid;
    btCompoundShape shape;
    bool takesPart = false;
    bool isInWorld = false;  // of motion: what can neither fall nor touch is not needed there

    // A solid collider, as it was when the shape was put together.
    struct Part {
        Collider* collider;
        const btCollisionShape* shape;
        uint64_t changes;  // of its pose within the body

        bool operator==(const Part&) const = default;
    };
    std::vector<Collider*> colliders;  // that belong to it
    std::vector<Part> parts;           // of the shape, in order
    bool arePartsOld = true;           // perhaps

    uint64_t changes = 0;  // of the transform, when it was last looked at
    std::optional<Vec3> moveTo;
    std::optional<Quat> turnTo;
    bool hasMoved = false;  // to where it was told, in this step
};

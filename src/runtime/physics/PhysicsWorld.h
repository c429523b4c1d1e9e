// The two worlds of the physics library behind colliders and bodies: one to search in, one in which bodies move.
#pragma once

#include <btBulletDynamicsCommon.h>

#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "runtime/core/Transform.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Hinge.h"
#include "runtime/physics/Physics.h"
#include "runtime/physics/Contact.h"

inline btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(Quat q) { return {q.x, q.y, q.z, q.w}; }
inline btTransform ToBullet(Vec3 position, Quat rotation) {
    return btTransform(ToBullet(rotation), ToBullet(position));
}
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline Quat FromBullet(const btQuaternion& q) { return {q.x(), q.y(), q.z(), q.w()}; }

struct Collider::State {
    explicit State(Collider& owner);

    bool IsOld() const { return isShapeOld || changes != owner.transform().Changes(); }
    void CatchUp();  // with transform and size
    btTransform Pose() const;
    bool IsSolid() const { return shape && !owner.IsTrigger(); }

    Collider& owner;
    std::unique_ptr<btCollisionShape> shape;    // none when it is too small
    btCollisionObject searched;                 // in the world to search in
    std::unique_ptr<btCollisionObject> ground;  // solid and without a body: in the world of motion
    ::Body* body = nullptr;                     // the running one that it belongs to
    uint64_t changes = 0;                       // of the transform, when it was last looked at
    Vec3 scale;
    bool isShapeOld = true;
};

struct Body::State {
    explicit State(Body& owner) : owner(owner) {}

    btRigidBody& Get();  // made at first use
    void Place(Vec3 position, Quat rotation, bool asMovement);
    void ReadTransform();
    void WriteTransform();
    // A solid collider of the body, as it was when the shape was put together.
    struct Part {
        Collider* collider;
        const btCollisionShape* shape;
        uint64_t changes;  // of its pose within the body

        bool operator==(const Part&) const = default;
    };
    Part PartOf(Collider& collider) const;
    void SetParts(std::vector<Part> parts);
    void UpdateMass();
    void LimitTurning();

    Body& owner;
    std::unique_ptr<btRigidBody> rigid;
    btCompoundShape shape;
    std::vector<Part> parts;  // of the shape, in order
    uint64_t changes = 0;     // of the transform, when it was last looked at
    std::optional<Vec3> moveTo;
    std::optional<Quat> turnTo;
    bool hasMoved = false;  // on its own account in this step
};

// The collider that a contact of an object in the world of motion belongs to: a body has several. None for none.
Collider* PartOf(const btCollisionObject& object, int index);

class PhysicsWorld {
public:
    static PhysicsWorld& Get();

    void Add(Collider& collider);
    void Remove(Collider& collider);
    void Add(Body& body);
    void Remove(Body& body);
    void Add(Hinge& hinge) { _hinges.push_back(&hinge); }
    void Remove(Hinge& hinge) { std::erase(_hinges, &hinge); }
    void PartsHaveChanged() { _arePartsOld = true; }
    // Keeps a shape until the next step has taken it out of all bodies.
    void Retire(std::unique_ptr<btCollisionShape> shape);

    void CatchUp();  // everything stands where its transform is
    void Step();
    // Of two objects for the world to search in.
    bool DoOverlap(btCollisionObject& a, btCollisionObject& b);
    // Sleepers do not notice by themselves that what they lie on has changed.
    void WakeAround(const btCollisionObject& object);

    btCollisionWorld searched;
    btDiscreteDynamicsWorld moving;

private:
    PhysicsWorld();

    void Place(Collider& collider);
    void DropGround(Collider::State& state);
    void DropDoomed();
    void SortParts();
    void SortGround(Collider& collider);
    void SortLayers();
    void SortHinges();
    void Simulate();
    void MoveBody(Body& body);
    void PushOut(Body& body);

    // One collider that is told of another.
    struct Encounter {
        Ref<Collider> told, other;
        std::vector<ContactPoint> points;
    };
    using Encounters = std::map<std::pair<uint32_t, uint32_t>, Encounter>;  // by age
    Encounters FindOverlaps();
    Encounters FindContacts();
    void TellOf(const Encounters& overlaps, const Encounters& contacts);

    std::vector<Collider*> _colliders;
    std::vector<Body*> _bodies;
    std::vector<Hinge*> _hinges;
    std::vector<std::unique_ptr<btCollisionShape>> _retired;
    Encounters _overlaps, _contacts;
    bool _arePartsOld = false;
    uint64_t _changes = 0, _rearrangements = 0;  // of all transforms, when they were last looked at
};

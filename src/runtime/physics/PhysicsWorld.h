// The worlds of the physics library behind colliders and bodies: two to search in, one in which bodies move.
#pragma once

#include <memory>
#include <vector>

#include "runtime/physics/Bullet.h"
#include "runtime/physics/Encounters.h"

class Body;
class Collider;
class Hinge;
class Transform;

// Calls back for each object whose box in the world's search tree meets this one. The library's own search, but here the
// compiler sees both sides of it, which makes it twice as fast.
template <class F>
void ForEachNear(btCollisionWorld& world, const btVector3& low, const btVector3& high, F&& found) {
    struct Finder final : btDbvt::ICollide {
        explicit Finder(F& found) : found(found) {}
        void Process(const btDbvtNode* leaf) override {
            found(*static_cast<btCollisionObject*>(static_cast<btDbvtProxy*>(leaf->data)->m_clientObject));
        }
        F& found;
    } finder(found);
    for (const btDbvt& set : static_cast<btDbvtBroadphase*>(world.getBroadphase())->m_sets)
        set.collideTV(set.m_root, btDbvtVolume::FromMM(low, high), finder);
}

// The collider that a contact of an object in the world of motion belongs to: a body has several. None for none.
Collider* PartOf(const btCollisionObject& object, int index);

class PhysicsWorld {
public:
    static PhysicsWorld& Get();

    void Add(Collider& collider);
    void Remove(Collider& collider);
    void Add(Body& body);
    void Remove(Body& body);
    void Add(Hinge& hinge);
    void Remove(Hinge& hinge);

    void PlaceLater(Collider& collider) { _unplaced.push_back(&collider); }
    void SortLater(Collider& collider) { _unsorted.push_back(&collider); }
    void RejoinHinges(const Body& body);
    // Keeps a shape until the next step has taken it out of all bodies.
    void Retire(std::unique_ptr<btCollisionShape> shape);

    void CatchUp();  // all colliders stand where their transforms are
    void Step();
    // Of two objects to search for.
    bool DoOverlap(btCollisionObject& a, btCollisionObject& b);
    // Sleepers do not notice by themselves that what they lie on has changed.
    void WakeAround(const btCollisionObject& object);

    btCollisionWorld solids, triggers;  // apart, since most searches leave triggers out
    btDiscreteDynamicsWorld moving;

private:
    PhysicsWorld();

    void Place(Collider& collider);
    void DropGround(Collider& collider);
    void SortDoomed();              // what is to be destroyed takes no part; what was spared after all does again
    void Sort(Collider& collider);  // to the body that it belongs to, or to the ground
    void SortGround(Collider& collider);
    void SortLayers();
    void SortHinges();
    void Simulate();
    void MoveBody(Body& body);
    void PushOut(Body& body);
    void WriteBodies();

    std::vector<Collider*> _colliders;
    std::vector<Body*> _bodies;
    std::vector<Hinge*> _hinges;
    std::vector<Collider*> _unplaced, _unsorted;
    std::vector<Ref<Component>> _doomed;
    std::vector<std::unique_ptr<btCollisionShape>> _retired;
    Encounters _encounters;
    bool _isAnyFree = false;       // not kinematic: else nothing needs the world of motion
    uint32_t _entries = 0;         // of colliders, so far
    uint64_t _rearrangements = 0;  // of all transforms, when they were last looked at
};

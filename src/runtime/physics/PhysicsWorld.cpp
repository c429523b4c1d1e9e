/*
 * Keeps colliders, bodies and hinges in step with Bullet. Colliders stand in two worlds that are
 * only searched, solids and triggers; a third, moving, holds the bodies and a static ground object
 * for each solid collider without one. A new collider can be searched for at once and a moved one
 * after the next CatchUp, while bodies, grounds and parts wait for Step. Step sorts these, frees
 * replaced shapes, simulates, writes the bodies to their transforms and places the colliders
 * again, so that searches and encounters see the new poses.
 */
#include "runtime/physics/PhysicsWorld.h"

#include <BulletCollision/CollisionDispatch/btManifoldResult.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include "runtime/core/Game.h"
#include "runtime/core/Layers.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/BodyState.h"
#include "runtime/physics/ColliderState.h"
#include "runtime/physics/Hinge.h"
#include "runtime/physics/Physics.h"
#include "runtime/physics/SimpleShapes.h"

namespace {

// Things in the world of motion are bodies, or colliders without one.
Component& OwnerOf(const btCollisionObject& object) { return *static_cast<Component*>(object.getUserPointer()); }

}  // namespace

// Contacts name a part of a body by its index. The library gives -1 where there is none, which as
// size_t exceeds any count and so falls back to the first part; a body without parts gives null.
// What isn't a rigid body is a ground, whose owner is the collider itself.
Collider* PartOf(const btCollisionObject& object, int index) {
    Component& owner = OwnerOf(object);
    if (!btRigidBody::upcast(&object)) return static_cast<Collider*>(&owner);
    const auto& parts = static_cast<Body&>(owner).GetState().parts;
    if (parts.empty()) return nullptr;
    return parts[size_t(index) < parts.size() ? size_t(index) : 0].collider;
}

namespace {

// What is kept ready for contacts; more is made when there are more.
btDefaultCollisionConstructionInfo Ready() {
    btDefaultCollisionConstructionInfo ready;
    ready.m_defaultMaxPersistentManifoldPoolSize = ready.m_defaultMaxCollisionAlgorithmPoolSize = 512;
    return ready;
}

// What the library only refers to; made before the worlds.
struct Tools {
    btDefaultCollisionConfiguration configuration{Ready()};
    // Two dispatchers, because contacts are read from all manifolds of the moving world's one;
    // pairs tested by a search must not turn up there.
    btCollisionDispatcher searchDispatcher{&configuration}, moveDispatcher{&configuration};
    btNullPairCache noPairs;
    btDbvtBroadphase solidTree{&noPairs}, triggerTree{&noPairs}, moveTree;
    btSequentialImpulseConstraintSolver solver;
};
Tools& TheTools() {
    // Never deleted, as the worlds refer to it and aren't deleted either.
    static Tools& tools = *new Tools();
    return tools;
}

int LayerOf(const btBroadphaseProxy& proxy) {
    return OwnerOf(*static_cast<const btCollisionObject*>(proxy.m_clientObject)).Object().Layer;
}

struct LayerFilter : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
        // A filter callback replaces the library's own check of groups and masks, so that is
        // repeated here; it keeps grounds from being paired with each other.
        return (a->m_collisionFilterGroup & b->m_collisionFilterMask) &&
               (b->m_collisionFilterGroup & a->m_collisionFilterMask) && Layers::Meet(LayerOf(*a), LayerOf(*b));
    }
} layerFilter;

// A body has the material of its first collider.
const PhysicsMaterial& MaterialOf(const btCollisionObject& object) {
    static const PhysicsMaterial plain;
    const Collider* part = PartOf(object, 0);
    return part ? part->Material() : plain;
}

float Combined(float a, float b, PhysicsMaterial::Combine ruleA, PhysicsMaterial::Combine ruleB) {
    // The rule with the higher enumerator wins, whichever side it comes from, so swapping the two
    // changes nothing. By the default rule 0.2 and 0.6 give 0.4.
    switch (std::max(ruleA, ruleB)) {
        case PhysicsMaterial::Combine::Minimum: return std::min(a, b);
        case PhysicsMaterial::Combine::Maximum: return std::max(a, b);
        default: return (a + b) / 2;
    }
}
btScalar CombinedFriction(const btCollisionObject* a, const btCollisionObject* b) {
    const PhysicsMaterial &first = MaterialOf(*a), &second = MaterialOf(*b);
    return Combined(first._frictionDynamic, second._frictionDynamic, first._frictionCombine, second._frictionCombine);
}
btScalar CombinedBounce(const btCollisionObject* a, const btCollisionObject* b) {
    const PhysicsMaterial &first = MaterialOf(*a), &second = MaterialOf(*b);
    return Combined(first._bounce, second._bounce, first._bounceCombine, second._bounceCombine);
}

// Runs while static objects are set up: the comma drops what the call returns and gives the
// constant its 0.
const int entered = (Game::InPhase(Phase::SIMULATION, [] { PhysicsWorld::Get().Step(); }), 0);

}  // namespace

PhysicsWorld::PhysicsWorld()
    : solids(&TheTools().searchDispatcher, &TheTools().solidTree, &TheTools().configuration),
      triggers(&TheTools().searchDispatcher, &TheTools().triggerTree, &TheTools().configuration),
      moving(&TheTools().moveDispatcher, &TheTools().moveTree, &TheTools().solver, &TheTools().configuration) {
    for (btDbvtBroadphase* tree : {&TheTools().solidTree, &TheTools().triggerTree}) {
        tree->m_deferedcollide = true;
        tree->setVelocityPrediction(2);  // boxes with some room ahead move less often within the tree
    }
    TheTools().moveTree.getOverlappingPairCache()->setOverlapFilterCallback(&layerFilter);
    moving.setGravity(ToBullet(Physics::Gravity()));
    moving.setForceUpdateAllAabbs(false);  // the ground is placed when it moves
    // These two are global to the library, not a setting of one world.
    gCalculateCombinedFrictionCallback = CombinedFriction;
    gCalculateCombinedRestitutionCallback = CombinedBounce;
}

PhysicsWorld& PhysicsWorld::Get() {
    static PhysicsWorld& world = *new PhysicsWorld();  // colliders may outlive every static object
    return world;
}

// ---- who takes part ----

namespace {

// Calls the function for each collider at the transform and below that takes part.
template <class F>
void ForEachCollider(const Transform& transform, F&& function) {
    // Only followed transforms can hold a collider that takes part, since Add follows them; a
    // branch without any isn't entered.
    if (transform.IsFollowed())
        for (const auto& component : transform.Object().Components())
            if (auto* collider = CastComponent<Collider>(*component); collider && collider->GetState().TakesPart())
                function(*collider);
    if (transform.IsAnyFollowedBelow())
        for (const Transform* child : transform.Children()) ForEachCollider(*child, function);
}

}  // namespace

void PhysicsWorld::Add(Collider& collider) {
    if (collider.GetState().TakesPart()) return;
    // A number other than 0 marks a collider that takes part; Remove sets it back to 0.
    collider.GetState().entry = ++_entries;
    collider.transform().Follow();
    _colliders.push_back(&collider);
    // Searches can find it from here on, but its body or ground is settled only in the next step.
    SortLater(collider);
    Place(collider);
}

void PhysicsWorld::Remove(Collider& collider) {
    Collider::State& state = collider.GetState();
    if (!state.TakesPart()) return;
    state.entry = 0;
    collider.transform().Unfollow();
    for (auto* list : {&_colliders, &_unplaced, &_unsorted}) std::erase(*list, &collider);
    state.SearchIn(nullptr);
    DropGround(collider);
    if (Body* body = std::exchange(state.body, nullptr)) {
        std::erase(body->GetState().colliders, &collider);
        body->GetState().arePartsOld = true;
    }
    state.isShapeOld = true;
    // The parts of a body may still refer to the shape until they are sorted again, so it is kept
    // until then and not freed here.
    Retire(std::move(state.shape));
}

void PhysicsWorld::Add(Body& body) {
    Body::State& state = body.GetState();
    if (std::exchange(state.takesPart, true)) return;
    _bodies.push_back(&body);
    _isAnyFree |= !body.IsKinematic();
    state.CatchUp();
    state.Enter();
    // Colliders at or below the body may now belong to it instead of being ground.
    ForEachCollider(body.transform(), [&](Collider& collider) { SortLater(collider); });
}

void PhysicsWorld::Remove(Body& body) {
    Body::State& state = body.GetState();
    if (!std::exchange(state.takesPart, false)) return;
    std::erase(_bodies, &body);
    // takesPart is false by now, so hinges on this body let go before it leaves the world.
    SortHinges();
    state.Leave();
    state.DropParts();
    state.rigid->setLinearVelocity(btVector3(0, 0, 0));
    state.rigid->setAngularVelocity(btVector3(0, 0, 0));
    // Its colliders get another body or become ground in the next step.
    for (Collider* collider : std::exchange(state.colliders, {})) {
        collider->GetState().body = nullptr;
        SortLater(*collider);
    }
}

void PhysicsWorld::Add(Hinge& hinge) { _hinges.push_back(&hinge); }
void PhysicsWorld::Remove(Hinge& hinge) { std::erase(_hinges, &hinge); }

// Takes doomed components out of the worlds ahead of their destruction and remembers them in
// _doomed. One that is no longer doomed is activated again if it runs; one that is gone is just
// forgotten.
void PhysicsWorld::SortDoomed() {
    std::erase_if(_doomed, [](const Ref<Component>& component) {
        if (component && component->IsDoomed()) return false;
        if (component && component->IsRunning()) component->OnActivation();
        return true;
    });
    const auto drop = [this](const auto& list) {
        // Remove erases from the list being walked; going down from the end keeps the indices
        // still to come valid.
        for (size_t i = list.size(); i-- > 0;)
            if (auto& component = *list[i]; component.IsDoomed()) {
                _doomed.push_back(component);
                Remove(component);
            }
    };
    drop(_colliders);
    drop(_bodies);
}

void PhysicsWorld::Retire(std::unique_ptr<btCollisionShape> shape) {
    if (shape) _retired.push_back(std::move(shape));
}

void PhysicsWorld::WakeAround(const btCollisionObject& object) {
    if (!_isAnyFree) return;
    btVector3 low, high;
    object.getCollisionShape()->getAabb(object.getWorldTransform(), low, high);
    // Bodies that rest on something touch it from outside, perhaps with a small gap; the extra
    // room lets their boxes meet.
    const btVector3 near(0.1f, 0.1f, 0.1f);
    ForEachNear(moving, low - near, high + near, [](btCollisionObject& found) { found.activate(); });
}

// ---- catching up ----

void PhysicsWorld::CatchUp() {
    const auto moved = Transform::TakeMoved();
    if (moved.empty() && _unplaced.empty()) return;
    const bool isRearranged = std::exchange(_rearrangements, Transform::Rearrangements()) != _rearrangements;
    for (const Transform* transform : moved)
        ForEachCollider(*transform, [&](Collider& collider) {
            if (isRearranged) SortLater(collider);
            if (collider.GetState().IsOld()) Place(collider);
        });
    for (Collider* collider : std::exchange(_unplaced, {})) Place(*collider);
}

void PhysicsWorld::Place(Collider& collider) {
    Collider::State& state = collider.GetState();
    // Compared by address after CatchUp, which may make a new shape; the body or ground then has
    // to take that over.
    const btCollisionShape* const shape = state.shape.get();
    state.CatchUp();
    if (state.shape.get() != shape) SortLater(collider);
    if (state.body) state.body->GetState().arePartsOld = true;
    state.SearchIn(!state.shape ? nullptr : collider.IsTrigger() ? &triggers : &solids);
    if (!state.ground || !state.shape) return;
    // What lay on the ground at its old place may now fall, and what is at the new place may be
    // hit, so both are woken.
    WakeAround(*state.ground);
    state.ground->setWorldTransform(state.searched.getWorldTransform());
    // The world doesn't refresh the boxes of sleeping objects by itself, and the ground is kept
    // asleep.
    moving.updateSingleAabb(state.ground.get());
    WakeAround(*state.ground);
}

// ---- what belongs together ----

void PhysicsWorld::Sort(Collider& collider) {
    Collider::State& state = collider.GetState();
    Body* body = collider.Body();
    if (body && !body->GetState().takesPart) body = nullptr;
    if (Body* before = std::exchange(state.body, body); before != body) {
        if (before) std::erase(before->GetState().colliders, &collider);
        if (before) before->GetState().arePartsOld = true;
        if (body) body->GetState().colliders.push_back(&collider);
    }
    // Also when the body stays the same, since the shape may be another.
    if (body) body->GetState().arePartsOld = true;
    SortGround(collider);
}

void PhysicsWorld::SortGround(Collider& collider) {
    Collider::State& state = collider.GetState();
    const bool isGround = state.IsSolid() && !state.body;
    // A ground refers to the shape it was made with; after a change of shape it is dropped and
    // made anew below.
    if (state.ground && (!isGround || state.ground->getCollisionShape() != state.shape.get())) DropGround(collider);
    if (!isGround || state.ground) return;
    state.ground = std::make_unique<btCollisionObject>();
    // The cast matters: OwnerOf reads the pointer back as a Component, and a void pointer adjusts
    // nothing on the way.
    state.ground->setUserPointer(static_cast<Component*>(&collider));
    state.ground->setUserIndex(collider.Object().Layer);
    state.ground->setCollisionShape(state.shape.get());
    state.ground->setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT);
    state.ground->forceActivationState(ISLAND_SLEEPING);
    state.ground->setWorldTransform(state.Pose());
    moving.addCollisionObject(state.ground.get(), btBroadphaseProxy::StaticFilter,
                              btBroadphaseProxy::AllFilter ^ btBroadphaseProxy::StaticFilter);
}

void PhysicsWorld::DropGround(Collider& collider) {
    Collider::State& state = collider.GetState();
    if (!state.ground) return;
    // Must come before the removal, as it needs the ground's shape and pose; bodies left asleep
    // would hang in the air.
    WakeAround(*state.ground);
    moving.removeCollisionObject(state.ground.get());
    state.ground.reset();
}

// Pairs that were found on other layers would stay.
void PhysicsWorld::SortLayers() {
    const btCollisionObjectArray& objects = moving.getCollisionObjectArray();
    for (int i = 0; i < objects.size(); ++i) {
        const int layer = OwnerOf(*objects[i]).Object().Layer;
        if (objects[i]->getUserIndex() == layer) continue;
        WakeAround(*objects[i]);
        objects[i]->setUserIndex(layer);
        // Gives the object a new proxy, so its old pairs are thrown away and the filter is asked
        // again.
        moving.refreshBroadphaseProxy(objects[i]);
    }
}

void PhysicsWorld::SortHinges() {
    for (Hinge* hinge : _hinges) hinge->Sort();
}

void PhysicsWorld::RejoinHinges(const Body& body) {
    for (Hinge* hinge : _hinges)
        if (hinge->Holds(body)) hinge->Join();
}

// Whether they do is much cheaper to know than how deep, which the library reckons for every contact.
bool PhysicsWorld::DoOverlap(btCollisionObject& a, btCollisionObject& b) {
    if (const auto doOverlap = DoSimpleShapesOverlap(a, b)) return *doOverlap;
    const btCollisionShape &shapeA = *a.getCollisionShape(), &shapeB = *b.getCollisionShape();
    if (shapeA.isConvex() && shapeB.isConvex()) {
        const auto &convexA = static_cast<const btConvexShape&>(shapeA),
                   &convexB = static_cast<const btConvexShape&>(shapeB);
        btGjkEpaSolver2::sResults results;
        const btVector3 guess = b.getWorldTransform().getOrigin() - a.getWorldTransform().getOrigin();
        const bool areApart =
            btGjkEpaSolver2::Distance(&convexA, a.getWorldTransform(), &convexB, b.getWorldTransform(), guess, results);
        // The distance is measured between the shapes without their margins, and there is none
        // when these already meet. Otherwise a gap within both margins counts as overlap, up to
        // 0.02 for two hulls with 0.01 each.
        return !areApart || results.distance <= convexA.getMargin() + convexB.getMargin();
    }
    struct Callback : btCollisionWorld::ContactResultCallback {
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper*, int, int,
                                 const btCollisionObjectWrapper*, int, int) override {
            doOverlap |= point.getDistance() <= 0;  // near misses are reported as well
            return 0;
        }
        bool doOverlap = false;
    } callback;
    // For triangles and other shapes that aren't convex. The world only lends its dispatcher;
    // neither object has to be in it.
    solids.contactPairTest(&a, &b, callback);
    return callback.doOverlap;
}

// ---- a step ----

void PhysicsWorld::Step() {
    if (_colliders.empty() && _bodies.empty() && _encounters.AreNone()) return;
    SortDoomed();
    CatchUp();
    // Moving things disarrange the trees.
    for (btDbvtBroadphase* tree : {&TheTools().solidTree, &TheTools().triggerTree})
        tree->m_sets[0].optimizeIncremental(1);
    for (Collider* collider : std::exchange(_unsorted, {})) Sort(*collider);
    _isAnyFree = std::ranges::any_of(_bodies, [](const Body* body) { return !body->IsKinematic(); });
    for (Body* body : _bodies) {
        if (body->GetState().NeedsPose(_isAnyFree)) body->GetState().CatchUp();
        body->GetState().SortParts();
    }
    // By now grounds and parts have been sorted onto the new shapes, so the replaced ones can be
    // freed; any earlier the library could still hold pointers to them.
    _retired.clear();
    SortLayers();
    SortHinges();
    for (Body* body : _bodies) MoveBody(*body);
    Simulate();
    WriteBodies();
    // Writing the bodies has moved their transforms; the search worlds must follow before
    // encounters are updated.
    CatchUp();
    _encounters.Update(_colliders);
}

void PhysicsWorld::MoveBody(Body& body) {
    Body::State& state = body.GetState();
    if (state.moveTo || state.turnTo) {
        // A request for only a position or only a rotation keeps the other half as it is.
        state.Place(state.moveTo.value_or(body.Position()), state.turnTo.value_or(body.Rotation()), body.IsKinematic());
        state.rigid->activate(true);
        if (!body.IsKinematic()) PushOut(body);
        state.moveTo.reset();
        state.turnTo.reset();
        state.hasMoved = true;
    }
    if (body.IsKinematic()) return;
    // With a drag of 2 and a step of 0.02 the factor is 0.96. A drag of 60 would give -0.2 and
    // turn the motion round, so the factor stops at 0.
    const auto slowed = [](const btVector3& speed, float drag) {
        return speed * std::max(0.f, 1 - drag * Time::PhysicsStep());
    };
    state.rigid->setLinearVelocity(slowed(state.rigid->getLinearVelocity(), body.Drag()));
    state.rigid->setAngularVelocity(slowed(state.rigid->getAngularVelocity(), body.AngularDrag()));
    state.LimitTurning();
}

// A body that is merely placed walks through thin walls: it is pushed out of what it stands in.
void PhysicsWorld::PushOut(Body& body) {
    struct DeepestWall : btCollisionWorld::ContactResultCallback {
        explicit DeepestWall(btCollisionObject& self) : self(self) {}
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            const auto& other = *static_cast<const btCollisionObject*>(proxy->m_clientObject);
            return &other != &self && other.isStaticOrKinematicObject() &&
                   Layers::Meet(OwnerOf(other).Object().Layer, OwnerOf(self).Object().Layer);
        }
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
                                 const btCollisionObjectWrapper*, int, int) override {
            // Overlap is negative and depth starts at 0, so near misses don't count and the
            // deepest point stays.
            if (point.getDistance() >= depth) return 0;
            depth = point.getDistance();
            // The normal points from the second object to the first, and depth is below 0. At -0.3
            // with the normal up, the body has to go up 0.3 if it is the first, down 0.3 if it is
            // the second.
            way = point.m_normalWorldOnB * (a->getCollisionObject() == &self ? -depth : depth);
            return 0;
        }
        btCollisionObject& self;
        btScalar depth = 0;
        btVector3 way{0, 0, 0};
    };
    btRigidBody& rigid = *body.GetState().rigid;
    // Leaving one wall can push into another, as in a corner. Four rounds bound the work, so the
    // body may still stand in something afterwards.
    for (int round = 0; round < 4; ++round) {
        DeepestWall deepest(rigid);
        moving.contactTest(&rigid, deepest);
        if (deepest.depth >= 0) return;
        btTransform pose = rigid.getWorldTransform();
        pose.setOrigin(pose.getOrigin() + deepest.way);
        rigid.setWorldTransform(pose);
        rigid.setInterpolationWorldTransform(pose);
    }
}

void PhysicsWorld::Simulate() {
    // With 0 substeps the library makes one step of exactly this length and saves up no time for
    // later.
    if (_isAnyFree) moving.stepSimulation(Time::PhysicsStep(), 0);
    for (Body* body : _bodies) {
        Body::State& state = body->GetState();
        // Limited once more, as contacts and hinges may have changed the turning during the step.
        if (!body->IsKinematic()) state.LimitTurning();
        else if (!_isAnyFree || !state.isInWorld) state.TakeSpeed();
    }
    // A copy, in case destroying a hinge takes it out of the list.
    for (Hinge* hinge : std::vector(_hinges))
        if (hinge->IsOverloaded()) Destroy(hinge);
}

void PhysicsWorld::WriteBodies() {
    std::vector<Body*> free;  // that go their own way, whatever the objects above them do
    for (Body* body : _bodies) {
        Body::State& state = body->GetState();
        const bool hasMoved = std::exchange(state.hasMoved, false);
        // A kinematic body follows its transform, so it is written only after a move that was
        // asked for.
        if (body->IsKinematic() && !hasMoved) continue;
        free.push_back(body);
        if (hasMoved || state.rigid->isActive()) state.WriteTransform();
    }
    // A body that was written after one below it has taken that along.
    for (bool isDone = false; !isDone;) {
        isDone = true;
        for (Body* body : free) {
            if (!body->GetState().IsWritten()) continue;
            body->GetState().WriteTransform();
            isDone = false;
        }
    }
}

#include "runtime/physics/PhysicsWorld.h"

#include <BulletCollision/CollisionDispatch/btManifoldResult.h>
#include <BulletCollision/NarrowPhaseCollision/btGjkEpa2.h>

#include "runtime/core/Game.h"
#include "runtime/core/Layers.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

namespace {

// Things in the world of motion are bodies, or colliders without one.
Component& OwnerOf(const btCollisionObject& object) { return *static_cast<Component*>(object.getUserPointer()); }

}  // namespace

Collider* PartOf(const btCollisionObject& object, int index) {
    Component& owner = OwnerOf(object);
    if (!btRigidBody::upcast(&object)) return static_cast<Collider*>(&owner);
    const auto& parts = static_cast<Body&>(owner).GetState().parts;
    if (parts.empty()) return nullptr;
    return parts[size_t(index) < parts.size() ? size_t(index) : 0].collider;
}

namespace {

// What the library only refers to; made before the worlds.
struct Tools {
    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher searchDispatcher{&configuration}, moveDispatcher{&configuration};
    btNullPairCache noPairs;
    btDbvtBroadphase searchTree{&noPairs}, moveTree;
    btSequentialImpulseConstraintSolver solver;
};
Tools& TheTools() {
    static Tools& tools = *new Tools();
    return tools;
}

int LayerOf(const btBroadphaseProxy& proxy) {
    return OwnerOf(*static_cast<const btCollisionObject*>(proxy.m_clientObject)).Object().Layer;
}

struct LayerFilter : btOverlapFilterCallback {
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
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

const int entered = (Game::InPhase(Phase::SIMULATION, [] { PhysicsWorld::Get().Step(); }), 0);

}  // namespace

PhysicsWorld::PhysicsWorld()
    : searched(&TheTools().searchDispatcher, &TheTools().searchTree, &TheTools().configuration),
      moving(&TheTools().moveDispatcher, &TheTools().moveTree, &TheTools().solver, &TheTools().configuration) {
    TheTools().searchTree.m_deferedcollide = true;
    TheTools().moveTree.getOverlappingPairCache()->setOverlapFilterCallback(&layerFilter);
    moving.setGravity(ToBullet(Physics::Gravity()));
    gCalculateCombinedFrictionCallback = CombinedFriction;
    gCalculateCombinedRestitutionCallback = CombinedBounce;
}

PhysicsWorld& PhysicsWorld::Get() {
    static PhysicsWorld& world = *new PhysicsWorld();  // colliders may outlive every static object
    return world;
}

// ---- who takes part ----

void PhysicsWorld::Add(Collider& collider) {
    _colliders.push_back(&collider);
    _arePartsOld = true;
    Place(collider);
}

void PhysicsWorld::Remove(Collider& collider) {
    Collider::State& state = collider.GetState();
    if (!std::erase(_colliders, &collider)) return;
    if (state.searched.getBroadphaseHandle()) searched.removeCollisionObject(&state.searched);
    DropGround(state);
    state.body = nullptr;
    state.isShapeOld = true;
    Retire(std::move(state.shape));
}

void PhysicsWorld::Add(Body& body) {
    _bodies.push_back(&body);
    _arePartsOld = true;
    Body::State& state = body.GetState();
    state.Get();
    state.ReadTransform();
    moving.addRigidBody(state.rigid.get());
    state.UpdateMass();
}

void PhysicsWorld::Remove(Body& body) {
    if (!std::erase(_bodies, &body)) return;
    _arePartsOld = true;
    Body::State& state = body.GetState();
    WakeAround(*state.rigid);
    moving.removeRigidBody(state.rigid.get());
    state.rigid->setLinearVelocity(btVector3(0, 0, 0));
    state.rigid->setAngularVelocity(btVector3(0, 0, 0));
    for (const auto& part : state.parts) part.collider->GetState().body = nullptr;
}

void PhysicsWorld::Retire(std::unique_ptr<btCollisionShape> shape) {
    if (shape) _retired.push_back(std::move(shape));
    _arePartsOld = true;
}

void PhysicsWorld::DropGround(Collider::State& state) {
    if (!state.ground) return;
    WakeAround(*state.ground);
    moving.removeCollisionObject(state.ground.get());
    state.ground.reset();
}

void PhysicsWorld::WakeAround(const btCollisionObject& object) {
    struct Waker : btBroadphaseAabbCallback {
        bool process(const btBroadphaseProxy* proxy) override {
            static_cast<btCollisionObject*>(proxy->m_clientObject)->activate();
            return true;
        }
    } waker;
    btVector3 low, high;
    object.getCollisionShape()->getAabb(object.getWorldTransform(), low, high);
    const btVector3 near(0.1f, 0.1f, 0.1f);
    moving.getBroadphase()->aabbTest(low - near, high + near, waker);
}

// ---- catching up ----

void PhysicsWorld::Place(Collider& collider) {
    Collider::State& state = collider.GetState();
    state.CatchUp();
    const bool isIn = state.searched.getBroadphaseHandle();
    if (!state.shape) {
        if (isIn) searched.removeCollisionObject(&state.searched);
    } else if (isIn) searched.updateSingleAabb(&state.searched);
    else searched.addCollisionObject(&state.searched);
    if (!state.ground || !state.shape) return;
    WakeAround(*state.ground);
    state.ground->setWorldTransform(state.searched.getWorldTransform());
    moving.updateSingleAabb(state.ground.get());
    WakeAround(*state.ground);
}

void PhysicsWorld::CatchUp() {
    if (_changes == Transform::AllChanges() && !_arePartsOld) return;
    _changes = Transform::AllChanges();
    for (Collider* collider : _colliders)
        if (collider->GetState().IsOld()) Place(*collider);
}

void PhysicsWorld::DropDoomed() {
    for (Collider* collider : std::vector(_colliders))
        if (collider->IsDoomed()) Remove(*collider);
    for (Body* body : std::vector(_bodies))
        if (body->IsDoomed()) Remove(*body);
}

// Gives each solid collider to the body that it belongs to, or makes it ground.
void PhysicsWorld::SortParts() {
    const bool isSorted = !_arePartsOld && _rearrangements == Transform::Rearrangements();
    _rearrangements = Transform::Rearrangements();
    if (!isSorted) {
        for (Collider* collider : _colliders) {
            Collider::State& state = collider->GetState();
            Body* body = collider->Body();
            state.body = body && body->IsRunning() ? body : nullptr;
            SortGround(*collider);
        }
    }
    std::unordered_map<Body*, std::vector<Body::State::Part>> parts;
    for (Collider* collider : _colliders)
        if (Body* body = collider->GetState().body; body && collider->GetState().IsSolid())
            parts[body].push_back(body->GetState().PartOf(*collider));
    for (Body* body : _bodies) body->GetState().SetParts(std::move(parts[body]));
    _arePartsOld = false;
    _retired.clear();
}

void PhysicsWorld::SortGround(Collider& collider) {
    Collider::State& state = collider.GetState();
    const bool isGround = state.IsSolid() && !state.body;
    if (state.ground && (!isGround || state.ground->getCollisionShape() != state.shape.get())) DropGround(state);
    if (!isGround || state.ground) return;
    state.ground = std::make_unique<btCollisionObject>();
    state.ground->setUserPointer(static_cast<Component*>(&collider));
    state.ground->setCollisionShape(state.shape.get());
    state.ground->setCollisionFlags(btCollisionObject::CF_STATIC_OBJECT);
    state.ground->setWorldTransform(state.Pose());
    moving.addCollisionObject(state.ground.get(), btBroadphaseProxy::StaticFilter,
                              btBroadphaseProxy::AllFilter ^ btBroadphaseProxy::StaticFilter);
}

// Pairs that were found on other layers would stay.
void PhysicsWorld::SortLayers() {
    const btCollisionObjectArray& objects = moving.getCollisionObjectArray();
    for (int i = 0; i < objects.size(); ++i) {
        const int layer = OwnerOf(*objects[i]).Object().Layer;
        if (objects[i]->getUserIndex() != layer) moving.refreshBroadphaseProxy(objects[i]);
        objects[i]->setUserIndex(layer);
    }
}

// Whether they do is much cheaper to know than how deep, which the library reckons for every contact.
bool PhysicsWorld::DoOverlap(btCollisionObject& a, btCollisionObject& b) {
    const btCollisionShape &shapeA = *a.getCollisionShape(), &shapeB = *b.getCollisionShape();
    if (shapeA.isConvex() && shapeB.isConvex()) {
        const auto &convexA = static_cast<const btConvexShape&>(shapeA),
                   &convexB = static_cast<const btConvexShape&>(shapeB);
        btGjkEpaSolver2::sResults results;
        const btVector3 guess = b.getWorldTransform().getOrigin() - a.getWorldTransform().getOrigin();
        const bool areApart =
            btGjkEpaSolver2::Distance(&convexA, a.getWorldTransform(), &convexB, b.getWorldTransform(), guess, results);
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
    searched.contactPairTest(&a, &b, callback);
    return callback.doOverlap;
}

// ---- a step ----

void PhysicsWorld::Step() {
    if (_colliders.empty() && _bodies.empty() && _overlaps.empty() && _contacts.empty()) return;
    DropDoomed();
    CatchUp();
    SortParts();
    SortLayers();
    for (Body* body : _bodies) MoveBody(*body);
    Simulate();
    CatchUp();
    const Encounters overlaps = std::exchange(_overlaps, FindOverlaps()),
                     contacts = std::exchange(_contacts, FindContacts());
    TellOf(overlaps, contacts);
}

void PhysicsWorld::MoveBody(Body& body) {
    Body::State& state = body.GetState();
    if (state.changes != body.transform().Changes()) state.ReadTransform();
    if (state.moveTo || state.turnTo) {
        state.Place(state.moveTo.value_or(body.Position()), state.turnTo.value_or(body.Rotation()), body.IsKinematic());
        state.rigid->activate(true);
        if (!body.IsKinematic()) PushOut(body);
        state.moveTo.reset();
        state.turnTo.reset();
        state.hasMoved = true;
    }
    if (body.IsKinematic()) return;
    const auto slowed = [](const btVector3& speed, float drag) {
        return speed * std::max(0.f, 1 - drag * Time::PhysicsStep());
    };
    state.rigid->setLinearVelocity(slowed(state.rigid->getLinearVelocity(), body.Drag()));
    state.rigid->setAngularVelocity(slowed(state.rigid->getAngularVelocity(), body.AngularDrag()));
    state.LimitTurning();
}

// A body that is merely placed walks through thin walls: it is pushed out of what it stands in.
void PhysicsWorld::PushOut(Body& body) {
    struct Deepest : btCollisionWorld::ContactResultCallback {
        explicit Deepest(btRigidBody& self) : self(self) {}
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            const auto& other = *static_cast<const btCollisionObject*>(proxy->m_clientObject);
            return &other != &self && other.isStaticOrKinematicObject() &&
                   Layers::Meet(OwnerOf(other).Object().Layer, OwnerOf(self).Object().Layer);
        }
        btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
                                 const btCollisionObjectWrapper*, int, int) override {
            if (point.getDistance() >= depth) return 0;
            depth = point.getDistance();
            way = point.m_normalWorldOnB * (a->getCollisionObject() == &self ? -depth : depth);
            return 0;
        }
        btRigidBody& self;
        btScalar depth = 0;
        btVector3 way{0, 0, 0};
    };
    btRigidBody& rigid = *body.GetState().rigid;
    for (int round = 0; round < 4; ++round) {
        Deepest deepest(rigid);
        moving.contactTest(&rigid, deepest);
        if (deepest.depth >= 0) return;
        btTransform pose = rigid.getWorldTransform();
        pose.setOrigin(pose.getOrigin() + deepest.way);
        rigid.setWorldTransform(pose);
        rigid.setInterpolationWorldTransform(pose);
    }
}

void PhysicsWorld::Simulate() {
    SortHinges();
    const bool needsLibrary =
        std::any_of(_bodies.begin(), _bodies.end(), [](Body* body) { return !body->IsKinematic(); });
    if (needsLibrary) moving.stepSimulation(Time::PhysicsStep(), 0);
    else
        for (Body* body : _bodies) body->GetState().rigid->saveKinematicState(Time::PhysicsStep());
    for (Body* body : _bodies) {
        Body::State& state = body->GetState();
        if (!body->IsKinematic()) state.LimitTurning();
        const bool hasMoved = std::exchange(state.hasMoved, false);
        if (hasMoved || (!body->IsKinematic() && state.rigid->isActive())) state.WriteTransform();
    }
    for (Hinge* hinge : std::vector(_hinges))
        if (hinge->IsOverloaded()) Destroy(hinge);
}

void PhysicsWorld::SortHinges() {
    for (Hinge* hinge : _hinges) hinge->Sort();
}

/*
 * Answers ray, sweep and overlap questions from the two search worlds that PhysicsWorld keeps. A
 * query first turns away numbers it can't search with, then gets its worlds from WorldsToSearch,
 * which applies pending poses before a tree is walked. Objects whose boxes are met go through the
 * Filter and then an exact test. Hits on a line come as a share of it, from 0 to 1, and are turned
 * into distances; lists go straight into the caller's buffer and their count is returned.
 */
#include "runtime/physics/Physics.h"

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include "runtime/core/SceneObject.h"
#include "runtime/physics/ColliderState.h"
#include "runtime/physics/PhysicsWorld.h"
#include "runtime/physics/SimpleShapes.h"

namespace {

// Objects in the search worlds carry a Collider pointer. Those in the world of motion carry a
// Component pointer and must not come here.
const Collider& ColliderOf(const btCollisionObject& object) {
    return *static_cast<const Collider*>(object.getUserPointer());
}

struct Filter {
    uint32_t mask;

    bool Passes(const btCollisionObject& object) const {
        const Collider& collider = ColliderOf(object);
        // The shift comes before the bitwise and: layer 3 passes a mask of 8, as 8 >> 3 & 1 is 1.
        // The & 31 keeps the shift within the width of the mask.
        return collider.IsRunning() && mask >> (collider.Object().Layer & 31) & 1;
    }
};

// All that the query asks for stands in these, where its transform is.
std::span<btCollisionWorld* const> WorldsToSearch(Triggers triggers) {
    // Solids stand first, so that taking one world leaves the triggers out.
    static btCollisionWorld* const worlds[] = {&PhysicsWorld::Get().solids, &PhysicsWorld::Get().triggers};
    PhysicsWorld::Get().CatchUp();
    return std::span(worlds).first(triggers == Triggers::Count ? 2 : 1);
}

// Goes through the search tree along a line and calls back for each hit, which lies at a share of the line; the answer is
// up to where further hits count.
template <class F>
struct RayCaster : btBroadphaseRayCallback {
    RayCaster(const btVector3& from, const btVector3& to, Filter filter, F take)
        : from(from), to(to), filter(filter), result(take) {
        const btVector3 way = (to - from).normalized();
        for (int axis = 0; axis < 3; ++axis) {
            // An axis the line doesn't move along would divide by zero; a huge number stands in,
            // as an infinite one could give NaN in the box test.
            m_rayDirectionInverse[axis] = way[axis] == 0 ? btScalar(BT_LARGE_FLOAT) : 1 / way[axis];
            m_signs[axis] = m_rayDirectionInverse[axis] < 0;
        }
        // The way has length 1, so this is the length of the whole line.
        m_lambda_max = way.dot(to - from);
    }

    // Called for objects whose boxes the line crosses, in the order of the tree and not by
    // nearness. Simple shapes are checked against the limit here; for the others the library does
    // it.
    bool process(const btBroadphaseProxy* proxy) override {
        auto& object = *static_cast<btCollisionObject*>(proxy->m_clientObject);
        if (!filter.Passes(object)) return true;
        if (!IsSimple(object)) {
            btCollisionWorld::rayTestSingle(btTransform(btQuaternion::getIdentity(), from),
                                            btTransform(btQuaternion::getIdentity(), to), &object,
                                            object.getCollisionShape(), object.getWorldTransform(), result);
        } else if (const auto entry = EnterSimpleShape(object, from, to); entry && entry->share <= result.Limit()) {
            result.Take(object, entry->normal, entry->share);
        }
        return true;
    }

    // What the library reports to.
    struct Result : btCollisionWorld::RayResultCallback {
        // Triangles are hit from their front only.
        explicit Result(F take) : take(take) { m_flags |= btTriangleRaycastCallback::kF_FilterBackfaces; }
        btScalar Limit() const { return m_closestHitFraction; }
        // The callback's answer becomes the new limit: after an answer of 0.4 a hit at 0.7 no
        // longer counts, while an answer of 1 lets farther ones in.
        btScalar Take(const btCollisionObject& object, const btVector3& normal, btScalar share) {
            return m_closestHitFraction = take(ColliderOf(object), FromBullet(normal), share);
        }
        btScalar addSingleResult(btCollisionWorld::LocalRayResult& hit, bool isNormalInWorld) override {
            const btVector3& normal = hit.m_hitNormalLocal;
            return Take(*hit.m_collisionObject,
                        isNormalInWorld ? normal : hit.m_collisionObject->getWorldTransform().getBasis() * normal,
                        hit.m_hitFraction);
        }
        F take;
    };
    btVector3 from, to;
    Filter filter;
    Result result;
};

// One caster serves both worlds, so a limit found among the solids also holds for the triggers. An
// infinite length makes the way infinite and finds nothing; a negative one would turn the ray
// round and is refused.
template <class F>
void CastRay(Vec3 from, Vec3 direction, float length, uint32_t mask, Triggers triggers, F take) {
    const Vec3 way = direction.Normalised() * length;
    if (!from.IsFinite() || !way.IsFinite() || way.Length() <= 0 || length <= 0) return;
    RayCaster caster(ToBullet(from), ToBullet(from + way), Filter{mask}, take);
    for (btCollisionWorld* world : WorldsToSearch(triggers))
        world->getBroadphase()->rayTest(caster.from, caster.to, caster);
}

RayHit HitAt(Vec3 from, Vec3 direction, float distance, Vec3 normal, const Collider& collider) {
    return {from + direction.Normalised() * distance, normal, distance, const_cast<Collider&>(collider)};
}

struct NearestOfEach {  // collider, in any order
    void Take(const RayHit& hit) {
        const auto end = buffer.begin() + ptrdiff_t(count);
        const auto same =
            std::find_if(buffer.begin(), end, [&](const RayHit& h) { return h.collider == hit.collider; });
        if (same == end) {
            // A full buffer takes no new collider, though one it already holds can still get a
            // nearer hit.
            if (count < buffer.size()) buffer[count++] = hit;
        } else if (hit.distance < same->distance) *same = hit;
    }

    std::span<RayHit> buffer;
    size_t count = 0;
};

}  // namespace

std::optional<RayHit> Physics::Ray(Vec3 from, Vec3 direction, float length, uint32_t mask, Triggers triggers) {
    std::optional<RayHit> nearest;
    CastRay(from, direction, length, mask, triggers, [&](const Collider& collider, Vec3 normal, float share) {
        // No comparison is needed: the share returned before keeps out what lies farther.
        nearest = HitAt(from, direction, length * share, normal, collider);
        return share;
    });
    return nearest;
}

int Physics::RayAll(Vec3 from, Vec3 direction, float length, uint32_t mask, Triggers triggers,
                    std::span<RayHit> buffer) {
    NearestOfEach hits{buffer};
    CastRay(from, direction, length, mask, triggers, [&](const Collider& collider, Vec3 normal, float share) {
        hits.Take(HitAt(from, direction, length * share, normal, collider));
        return 1.f;
    });
    return int(hits.count);
}

int Physics::SweepAll(Vec3 from, float radius, Vec3 direction, float length, uint32_t mask, Triggers triggers,
                      std::span<RayHit> buffer) {
    const Vec3 way = direction.Normalised() * length;
    if (!from.IsFinite() || !way.IsFinite() || !std::isfinite(radius) || radius <= 0 || SamePoint(way, {})) return 0;

    struct Callback : btCollisionWorld::ConvexResultCallback {
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            return filter.Passes(*static_cast<const btCollisionObject*>(proxy->m_clientObject));
        }
        btScalar addSingleResult(btCollisionWorld::LocalConvexResult& hit, bool isNormalInWorld) override {
            const btVector3& normal = hit.m_hitNormalLocal;
            const btMatrix3x3& turn = hit.m_hitCollisionObject->getWorldTransform().getBasis();
            // The distance is how far the centre travels until the ball touches, not how far away
            // the point is: with radius 0.5 and a wall 3 straight ahead it is 2.5.
            if (hit.m_hitFraction > 0)
                hits.Take({FromBullet(hit.m_hitPointLocal), FromBullet(isNormalInWorld ? normal : turn * normal),
                           length * hit.m_hitFraction, const_cast<Collider&>(ColliderOf(*hit.m_hitCollisionObject))});
            // The callback's closest fraction stays untouched, so colliders behind the first are
            // reported too.
            return 1;
        }
        Filter filter{};
        float length = 0;
        NearestOfEach hits;
    } callback;
    callback.filter = {mask};
    callback.length = length;
    callback.hits.buffer = buffer;
    const btSphereShape ball(radius);
    for (btCollisionWorld* world : WorldsToSearch(triggers))
        world->convexSweepTest(&ball, ToBullet(from, Quat()), ToBullet(from + way, Quat()), callback);
    return int(callback.hits.count);
}

// ---- overlaps ----

static int OverlapShape(btConvexShape& shape, const btTransform& pose, uint32_t mask, Triggers triggers,
                        std::span<Ref<Collider>> buffer) {
    // Stands in no world and has no collider; it only carries shape and pose to DoOverlap.
    btCollisionObject searcher;
    searcher.setCollisionShape(&shape);
    searcher.setWorldTransform(pose);
    btVector3 low, high;
    shape.getAabb(pose, low, high);
    size_t count = 0;
    const auto take = [&, filter = Filter{mask}](btCollisionObject& object) {
        // The exact test comes last because it costs the most.
        if (count < buffer.size() && filter.Passes(object) && PhysicsWorld::Get().DoOverlap(searcher, object))
            buffer[count++] = const_cast<Collider&>(ColliderOf(object));
    };
    for (btCollisionWorld* world : WorldsToSearch(triggers)) ForEachNear(*world, low, high, take);
    return int(count);
}

int Physics::Overlap(Vec3 centre, float radius, uint32_t mask, Triggers triggers, std::span<Ref<Collider>> buffer) {
    if (!centre.IsFinite() || !std::isfinite(radius) || radius <= 0) return 0;
    btSphereShape shape(radius);
    return OverlapShape(shape, ToBullet(centre, Quat()), mask, triggers, buffer);
}

int Physics::OverlapCapsule(Vec3 from, Vec3 to, float radius, uint32_t mask, Triggers triggers,
                            std::span<Ref<Collider>> buffer) {
    // Two equal points give no direction to turn the capsule to.
    if (SamePoint(from, to)) return Overlap(from, radius, mask, triggers, buffer);
    if (!from.IsFinite() || !to.IsFinite() || !std::isfinite(radius) || radius <= 0) return 0;
    // The library's capsule stands along y, and its height is the distance between the centres of
    // its end balls: (0, 0, 0) to (0, 2, 0) with radius 0.5 makes height 2, 3 from tip to tip,
    // with the middle at (0, 1, 0).
    btCapsuleShape shape(radius, Distance(from, to));
    return OverlapShape(shape, ToBullet((from + to) / 2, Quat::FromTo(Vec3::Up(), to - from)), mask, triggers, buffer);
}

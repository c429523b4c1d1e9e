#include "runtime/physics/Physics.h"

#include <BulletCollision/NarrowPhaseCollision/btRaycastCallback.h>

#include "runtime/core/SceneObject.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/PhysicsWorld.h"

namespace {

const Collider& ColliderOf(const btCollisionObject& object) {
    return *static_cast<const Collider*>(object.getUserPointer());
}

struct Filter {
    uint32_t mask;
    Triggers triggers;

    bool Passes(const btBroadphaseProxy& proxy) const {
        const Collider& collider = ColliderOf(*static_cast<const btCollisionObject*>(proxy.m_clientObject));
        return collider.IsRunning() && mask >> (collider.Object().Layer & 31) & 1 &&
               (triggers == Triggers::Count || !collider.IsTrigger());
    }
};

// Calls back for each hit of a ray; the answer is how far further hits may be, as a share of its length.
template <class F>
struct RayCallback : btCollisionWorld::RayResultCallback {
    RayCallback(Filter filter, F take) : filter(filter), take(take) {
        m_flags |= btTriangleRaycastCallback::kF_FilterBackfaces;
    }
    bool needsCollision(btBroadphaseProxy* proxy) const override { return filter.Passes(*proxy); }
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& hit, bool isNormalInWorld) override {
        m_collisionObject = hit.m_collisionObject;
        const btVector3 normal = isNormalInWorld
                                     ? hit.m_hitNormalLocal
                                     : hit.m_collisionObject->getWorldTransform().getBasis() * hit.m_hitNormalLocal;
        return m_closestHitFraction = take(ColliderOf(*hit.m_collisionObject), FromBullet(normal), hit.m_hitFraction);
    }
    Filter filter;
    F take;
};

template <class F>
void CastRay(Vec3 from, Vec3 direction, float length, Filter filter, F take) {
    const Vec3 way = direction.Normalised() * length;
    if (!from.IsFinite() || !way.IsFinite() || way.Length() <= 0 || length <= 0) return;
    PhysicsWorld::Get().CatchUp();
    RayCallback callback(filter, take);
    PhysicsWorld::Get().searched.rayTest(ToBullet(from), ToBullet(from + way), callback);
}

RayHit HitAt(Vec3 from, Vec3 direction, float distance, Vec3 normal, const Collider& collider) {
    return {from + direction.Normalised() * distance, normal, distance, const_cast<Collider&>(collider)};
}

}  // namespace

std::optional<RayHit> Physics::Ray(Vec3 from, Vec3 direction, float length, uint32_t mask, Triggers triggers) {
    std::optional<RayHit> nearest;
    CastRay(from, direction, length, {mask, triggers}, [&](const Collider& collider, Vec3 normal, float share) {
        nearest = HitAt(from, direction, length * share, normal, collider);
        return share;
    });
    return nearest;
}

int Physics::RayAll(Vec3 from, Vec3 direction, float length, uint32_t mask, Triggers triggers,
                    std::span<RayHit> buffer) {
    size_t count = 0;
    CastRay(from, direction, length, {mask, triggers}, [&](const Collider& collider, Vec3 normal, float share) {
        const RayHit hit = HitAt(from, direction, length * share, normal, collider);
        const auto end = buffer.begin() + ptrdiff_t(count);
        const auto same =
            std::find_if(buffer.begin(), end, [&](const RayHit& other) { return other.collider == &collider; });
        if (same != end) {
            if (hit.distance < same->distance) *same = hit;
        } else if (count < buffer.size()) buffer[count++] = hit;
        return 1.f;
    });
    return int(count);
}

int Physics::Overlap(Vec3 centre, float radius, uint32_t mask, Triggers triggers, std::span<Ref<Collider>> buffer) {
    if (!centre.IsFinite() || !std::isfinite(radius) || radius <= 0) return 0;

    struct Callback : btBroadphaseAabbCallback {
        bool process(const btBroadphaseProxy* proxy) override {
            auto& object = *static_cast<btCollisionObject*>(proxy->m_clientObject);
            if (count < buffer.size() && filter.Passes(*proxy) && PhysicsWorld::Get().DoOverlap(sphere, object))
                buffer[count++] = const_cast<Collider&>(ColliderOf(object));
            return count < buffer.size();
        }
        btCollisionObject sphere;
        Filter filter{};
        std::span<Ref<Collider>> buffer;
        size_t count = 0;
    } callback;
    btSphereShape shape(radius);
    callback.sphere.setCollisionShape(&shape);
    callback.sphere.setWorldTransform(ToBullet(centre, Quat()));
    callback.filter = {mask, triggers};
    callback.buffer = buffer;
    PhysicsWorld::Get().CatchUp();
    const btVector3 size(radius, radius, radius);
    PhysicsWorld::Get().searched.getBroadphase()->aabbTest(ToBullet(centre) - size, ToBullet(centre) + size, callback);
    return int(callback.count);
}

// Who enters, touches and leaves whom.
#include "runtime/core/Layers.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/PhysicsWorld.h"

namespace {

// The library also keeps contact points of pairs that are near but don't touch yet; a gap up to
// this still counts as touching.
constexpr float TouchingDistance = 0.01f;

// The order of the two matters: colliders of order 3 and 7 give (3, 7) and (7, 3), one key for
// each side that is told.
std::pair<uint32_t, uint32_t> ByAge(const Collider& told, const Collider& other) {
    return {told.Order(), other.Order()};
}

Collider& ColliderOf(const btCollisionObject& searched) { return *static_cast<Collider*>(searched.getUserPointer()); }

// Colliders whose boxes meet that of a trigger, and that it is told of.
struct Candidates : btBroadphaseAabbCallback {
    explicit Candidates(Collider& trigger) : trigger(trigger) {}
    bool process(const btBroadphaseProxy* proxy) override {
        Collider& other = ColliderOf(*static_cast<btCollisionObject*>(proxy->m_clientObject));
        const Body *own = trigger.GetState().body, *others = other.GetState().body;
        // Colliders of one body don't notice each other. That also rules out the trigger itself,
        // and any two without a body, since both pointers are null then.
        if (own != others && other.IsRunning() && Layers::Meet(trigger.Object().Layer, other.Object().Layer))
            found.push_back(&other);
        return true;
    }
    Collider& trigger;
    std::vector<Collider*> found;
};

// Every running component on the collider's object and on its body's object that has the hook, once.
template <class F>
void Tell(const Ref<Collider>& told, Hook hook, F&& notice) {
    if (!told) return;
    // Listeners are gathered before the first is told, as a notice may add or remove components.
    // The loop below asks again whether each one still exists and runs.
    std::vector<Ref<Component>> listeners;
    const auto collect = [&](const SceneObject& object) {
        for (const auto& component : object.Components())
            if (component->Overrides(hook)) listeners.push_back(*component);
    };
    collect(told->Object());
    const Body* body = told->Body();
    // Without the comparison a collider on the body's own object would have its listeners told
    // twice.
    if (body && &body->Object() != &told->Object()) collect(body->Object());
    for (const auto& listener : listeners)
        if (listener && listener->IsRunning()) Log::Guarded([&] { notice(*listener); }, listener.Get());
}

}  // namespace

// Starts from the triggers, so the one told is a trigger; of two triggers each is told from its
// own turn. Boxes only give candidates, and DoOverlap decides.
PhysicsWorld::Encounters PhysicsWorld::FindOverlaps() {
    Encounters encounters;
    for (Collider* trigger : _colliders) {
        if (!trigger->IsTrigger() || !trigger->GetState().shape || !trigger->IsRunning()) continue;
        Candidates candidates(*trigger);
        btVector3 low, high;
        trigger->GetState().shape->getAabb(trigger->GetState().searched.getWorldTransform(), low, high);
        searched.getBroadphase()->aabbTest(low, high, candidates);
        for (Collider* other : candidates.found)
            if (DoOverlap(trigger->GetState().searched, other->GetState().searched))
                encounters[ByAge(*trigger, *other)] = {*trigger, *other, {}};
    }
    return encounters;
}

// Goes through the pairs held by the dispatcher of the world of motion. A body is one object
// there, so PartOf turns the index of a contact point into the collider that was hit.
PhysicsWorld::Encounters PhysicsWorld::FindContacts() {
    Encounters encounters;
    btDispatcher& dispatcher = *moving.getDispatcher();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        for (int j = 0; j < manifold.getNumContacts(); ++j) {
            const btManifoldPoint& point = manifold.getContactPoint(j);
            Collider* const a = PartOf(*manifold.getBody0(), point.m_index0);
            Collider* const b = PartOf(*manifold.getBody1(), point.m_index1);
            if (point.getDistance() > TouchingDistance || !a || !b || !a->IsRunning() || !b->IsRunning()) continue;
            const auto add = [&](Collider& told, Collider& other, const btVector3& at, const btVector3& normal) {
                // try_emplace returns the entry that is already there, so further points of a pair
                // are added to it.
                Encounter& encounter =
                    encounters.try_emplace(ByAge(told, other), Encounter{told, other, {}}).first->second;
                encounter.points.push_back({FromBullet(at), FromBullet(normal)});
            };
            // Both sides get the same contact, each with the position on itself and a normal that
            // points from the other one towards it; hence the minus for the second.
            add(*a, *b, point.getPositionWorldOnA(), point.m_normalWorldOnB);
            add(*b, *a, point.getPositionWorldOnB(), -point.m_normalWorldOnB);
        }
    }
    return encounters;
}

// What has ended comes first, then what is new, then what goes on. Handlers may change anything: the lists of this step
// are told from a copy.
void PhysicsWorld::TellOf(const Encounters& overlapsBefore, const Encounters& contactsBefore) {
    const Encounters overlaps = _overlaps, contacts = _contacts;
    const auto tellEnded = [](const Encounters& before, const Encounters& now, Hook hook,
                              void (Component::*notice)(Collider&)) {
        for (const auto& [key, encounter] : before) {
            // The other may be gone by now, or be destroyed by an earlier listener, so it is held
            // by Ref and asked for before each call.
            const Ref<Collider> other = encounter.other;
            if (!now.contains(key))
                Tell(encounter.told, hook, [&](Component& c) {
                    if (other) (c.*notice)(*other);
                });
        }
    };
    const auto tellContact = [](const Encounter& encounter, Hook hook, void (Component::*notice)(const Contact&)) {
        Tell(encounter.told, hook, [&](Component& c) {
            if (encounter.other) (c.*notice)({*encounter.other, encounter.points});
        });
    };
    const auto tellOverlap = [](const Encounter& encounter, Hook hook, void (Component::*notice)(Collider&)) {
        Tell(encounter.told, hook, [&](Component& c) {
            if (encounter.other) (c.*notice)(*encounter.other);
        });
    };
    tellEnded(overlapsBefore, overlaps, Hook::OnTriggerLeft, &Component::OnTriggerLeft);
    tellEnded(contactsBefore, contacts, Hook::OnCollisionEnded, &Component::OnCollisionEnded);
    // New is what has a key now and had none before: (3, 7) is told as entered only in the first
    // of the steps that find it in a row.
    for (const auto& [key, encounter] : overlaps)
        if (!overlapsBefore.contains(key)) tellOverlap(encounter, Hook::OnTriggerEntered, &Component::OnTriggerEntered);
    for (const auto& [key, encounter] : contacts)
        if (!contactsBefore.contains(key))
            tellContact(encounter, Hook::OnCollisionStarted, &Component::OnCollisionStarted);
    // This goes through all overlaps, so one that was entered just now gets its stay notice in the
    // same step too.
    for (const auto& [key, encounter] : overlaps)
        tellOverlap(encounter, Hook::OnTriggerStayed, &Component::OnTriggerStayed);
    for (const auto& [key, encounter] : contacts)
        tellContact(encounter, Hook::OnCollisionStayed, &Component::OnCollisionStayed);
}

/*
 * Compares the overlaps and contacts of this step with those of the last and tells components
 * about the difference. Update() finds both lists first, then tells what ended, what began and
 * what is there now. Overlaps come from box searches followed by a closer test, contacts from the
 * points that the library's dispatcher holds. Each encounter has one side that is told: the
 * trigger for an overlap, while a contact makes one encounter for either side. Notices can run any
 * code, so references are checked again before use.
 */
#include "runtime/physics/Encounters.h"

#include "runtime/core/Layers.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/ColliderState.h"
#include "runtime/physics/PhysicsWorld.h"

namespace {

// The library also keeps points of shapes that are still a little apart; overlapping ones have a
// negative distance and pass as well.
constexpr float TouchingDistance = 0.01f;

// The order matters: (7, 9) tells 7 of 9, and (9, 7) is an encounter of its own.
std::pair<uint32_t, uint32_t> KeyOf(const Collider& told, const Collider& other) {
    return {told.GetState().entry, other.GetState().entry};
}

// Whether anybody would be told of what enters the trigger. Many are only there to be found.
bool HasListeners(const Collider& trigger) {
    constexpr auto NOTICES =
        uint32_t(Hook::OnTriggerEntered) | uint32_t(Hook::OnTriggerStayed) | uint32_t(Hook::OnTriggerLeft);
    const auto listens = [](const SceneObject& object) {
        return std::ranges::any_of(object.Components(),
                                   [](const auto& c) { return c->DescribedClass().Hooks() & NOTICES; });
    };
    const Body* const body = trigger.GetState().body;
    return listens(trigger.Object()) || (body && &body->Object() != &trigger.Object() && listens(body->Object()));
}

// Every running component on the collider's object and on its body's object that has the hook, once.
template <class F>
void Tell(const Ref<Collider>& told, Hook hook, F&& notice) {
    if (!told) return;
    // Gathered before the first notice, since a notice may add or remove components; each is
    // checked again when its turn comes.
    std::vector<Ref<Component>> listeners;
    const auto collect = [&](const SceneObject& object) {
        for (const auto& component : object.Components())
            if (component->Overrides(hook)) listeners.push_back(*component);
    };
    collect(told->Object());
    const Body* body = told->Body();
    if (body && &body->Object() != &told->Object()) collect(body->Object());
    for (const auto& listener : listeners)
        if (listener && listener->IsRunning()) Log::Guarded([&] { notice(*listener); }, listener.Get());
}

}  // namespace

Encounters::List Encounters::FindOverlaps(const std::vector<Collider*>& colliders) {
    List overlaps;
    const std::array worlds{&PhysicsWorld::Get().solids, &PhysicsWorld::Get().triggers};
    // On which layers there is anything in them: of bodies, and of all.
    std::array<std::array<uint32_t, 2>, 2> layers{};
    // The first index is 0 for solids and 1 for triggers, as in worlds; layer 3 sets bit 3, which
    // is 8.
    for (const Collider* collider : colliders) {
        const uint32_t layer = 1u << (collider->Object().Layer & 31);
        layers[collider->IsTrigger()][1] |= layer;
        if (collider->GetState().body) layers[collider->IsTrigger()][0] |= layer;
    }
    for (Collider* trigger : colliders) {
        if (!trigger->IsTrigger() || !trigger->GetState().shape || !trigger->IsRunning() || !HasListeners(*trigger))
            continue;
        btCollisionObject& searched = trigger->GetState().searched;
        const btBroadphaseProxy& own = *searched.getBroadphaseHandle();
        // Cheap tests come first and DoOverlap() last. Equal bodies are skipped, which covers the
        // trigger itself, parts of one body, and two colliders that both have none.
        const auto meet = [&](btCollisionObject& object) {
            const btBroadphaseProxy& box = *object.getBroadphaseHandle();  // the tree's own may be larger
            Collider& other = *static_cast<Collider*>(object.getUserPointer());
            if (TestAabbAgainstAabb2(own.m_aabbMin, own.m_aabbMax, box.m_aabbMin, box.m_aabbMax) &&
                trigger->GetState().body != other.GetState().body && other.IsRunning() &&
                Layers::Meet(trigger->Object().Layer, other.Object().Layer) &&
                PhysicsWorld::Get().DoOverlap(searched, object))
                overlaps[KeyOf(*trigger, other)] = {*trigger, other, {}};
        };
        // A trigger without a body can only meet what has one, so it looks at the first mask; with
        // a body it looks at the second. A world with nothing on a fitting layer is not searched.
        for (size_t i = 0; i < worlds.size(); ++i)
            if (layers[i][trigger->GetState().body != nullptr] & Layers::MetBy(trigger->Object().Layer))
                ForEachNear(*worlds[i], own.m_aabbMin, own.m_aabbMax, meet);
    }
    return overlaps;
}

Encounters::List Encounters::FindContacts() {
    List contacts;
    btDispatcher& dispatcher = *PhysicsWorld::Get().moving.getDispatcher();
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        for (int j = 0; j < manifold.getNumContacts(); ++j) {
            const btManifoldPoint& point = manifold.getContactPoint(j);
            Collider* const a = PartOf(*manifold.getBody0(), point.m_index0);
            Collider* const b = PartOf(*manifold.getBody1(), point.m_index1);
            if (point.getDistance() > TouchingDistance || !a || !b || !a->IsRunning() || !b->IsRunning()) continue;
            // One pair may have many points, and they gather in one encounter.
            const auto add = [&](Collider& told, Collider& other, const btVector3& at, const btVector3& normal) {
                Encounter& contact = contacts.try_emplace(KeyOf(told, other), Encounter{told, other, {}}).first->second;
                contact.points.push_back({FromBullet(at), FromBullet(normal)});
            };
            // The library's normal points from B to A, which is towards a; b gets it reversed, and
            // each gets the place on its own surface.
            add(*a, *b, point.getPositionWorldOnA(), point.m_normalWorldOnB);
            add(*b, *a, point.getPositionWorldOnB(), -point.m_normalWorldOnB);
        }
    }
    return contacts;
}

// What took a break itself is not told what it left before.
void Encounters::TellEnded(const List& before, const List& now, Hook hook, void (Component::*notice)(Collider&)) {
    for (const auto& [key, encounter] : before) {
        if (now.contains(key) || !encounter.told) continue;
        const Collider::State& told = encounter.told->GetState();
        // With the key (7, 9), a told collider whose entry is now 12 was off and on again and
        // hears nothing; one that is off has entry 0 and goes on to Tell().
        if (told.TakesPart() && told.entry != key.first) continue;
        Tell(encounter.told, hook, [&](Component& c) {
            if (encounter.other) (c.*notice)(*encounter.other);
        });
    }
}

void Encounters::Update(const std::vector<Collider*>& colliders) {
    // Both lists are complete before anybody is told, so what a notice changes shows only in the
    // next update.
    const List overlapsBefore = std::exchange(_overlaps, FindOverlaps(colliders)),
               contactsBefore = std::exchange(_contacts, FindContacts());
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
    TellEnded(overlapsBefore, _overlaps, Hook::OnTriggerLeft, &Component::OnTriggerLeft);
    TellEnded(contactsBefore, _contacts, Hook::OnCollisionEnded, &Component::OnCollisionEnded);
    for (const auto& [key, encounter] : _overlaps)
        if (!overlapsBefore.contains(key)) tellOverlap(encounter, Hook::OnTriggerEntered, &Component::OnTriggerEntered);
    for (const auto& [key, encounter] : _contacts)
        if (!contactsBefore.contains(key))
            tellContact(encounter, Hook::OnCollisionStarted, &Component::OnCollisionStarted);
    // Goes over all, so an encounter that has just begun is told as staying in the same step too.
    for (const auto& [key, encounter] : _overlaps)
        tellOverlap(encounter, Hook::OnTriggerStayed, &Component::OnTriggerStayed);
    for (const auto& [key, encounter] : _contacts)
        tellContact(encounter, Hook::OnCollisionStayed, &Component::OnCollisionStayed);
}

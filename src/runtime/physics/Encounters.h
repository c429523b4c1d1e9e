// Who overlaps and touches whom, and what their components are told of it.
#pragma once

#include <map>
#include <utility>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/physics/Contact.h"

class Encounters {
public:
    bool AreNone() const { return _overlaps.empty() && _contacts.empty(); }
    // Finds those of this step, and tells what has ended, then what is new, then what goes on.
    void Update(const std::vector<Collider*>& colliders);

private:
    // One collider that is told of another.
    struct Encounter {
        Ref<Collider> told, other;
        std::vector<ContactPoint> points;
    };
    // By when the two started to take part: what was off and on again in between meets anew.
    using List = std::map<std::pair<uint32_t, uint32_t>, Encounter>;

    static List FindOverlaps(const std::vector<Collider*>& colliders);
    static List FindContacts();
    static void TellEnded(const List& before, const List& now, Hook hook, void (Component::*notice)(Collider&));

    List _overlaps, _contacts;
};

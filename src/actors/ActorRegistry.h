// All actors of a kind, also those that wait in a pool, in the order of their creation; and searches among them.
#pragma once

#include <initializer_list>
#include <optional>

#include "actors/ObjectInRange.h"

// The data part of the kind holds it. What a search around a point finds is an InRange.
template <class Actor, class InRange>
class ActorRegistry {
public:
    using Ids = std::initializer_list<int>;

    void Add(const Ref<Actor>& actor) {
        if (actor) _actors.push_back(actor);
    }
    void Remove(const Ref<Actor>& actor) { std::erase(_actors, actor); }

    const std::vector<Ref<Actor>>& _pAll() const { return _actors; }
    // The first that fits, or none.
    template <class Fits>
    Actor* Find(Fits fits) const {
        const auto found = std::ranges::find_if(_actors, [&](const auto& actor) { return actor && fits(*actor); });
        return found == _actors.end() ? nullptr : found->Get();
    }
    Actor* Find(int idActor) const {
        return Find([&](const Actor& actor) { return actor._pIdActor() == idActor; });
    }

    // Those alive whose target point is not farther than that; flat: whatever their height.
    std::vector<InRange> FindWithinRange(Vec3 pos, float range, bool flatRange, Ids exclusions) const {
        std::vector<InRange> found;
        for (const Ref<Actor>& actor : _actors) {
            if (!IsThere(actor, exclusions)) continue;
            Vec3 way = actor->_pTargetPos() - pos;
            if (flatRange) way.y = 0;
            if (way.Length() <= range)
                found.emplace_back(actor.Get(), way.Length(), way.Normalised(), eBoatSides::NUM_SIDES);
        }
        return found;
    }

    // Of those alive that fit. Of two that are equally far the later one.
    template <class Fits>
    std::optional<InRange> FindNearest(Vec3 pos, Ids exclusions, Fits fits) const {
        std::optional<InRange> nearest;
        for (const Ref<Actor>& actor : _actors) {
            if (!IsThere(actor, exclusions) || !fits(*actor)) continue;
            const Vec3 way = actor->_pPosition() - pos;
            if (!nearest || way.Length() <= nearest->_dist)
                nearest = InRange(actor.Get(), way.Length(), way.Normalised(), eBoatSides::NUM_SIDES);
        }
        return nearest;
    }

private:
    static bool IsThere(const Ref<Actor>& actor, Ids exclusions) {
        return actor && actor->_pIsInUse() && actor->_pIsAlive() &&
               std::ranges::find(exclusions, actor->_pIdActor()) == exclusions.end();
    }

    std::vector<Ref<Actor>> _actors;
};

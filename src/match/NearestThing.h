// The nearest of the things that a ship could take.
#pragma once

#include "runtime/core/SceneObject.h"

struct NearestThing {
    struct Distances {
        float min, max;  // metres
    };
    static constexpr Distances AROUND{10, 50}, ANYWHERE{0, std::numeric_limits<float>::infinity()};

    NearestThing(Vec3 from, Distances distances) : _from(from), _distances(distances) {}

    template <class Things>
    void Consider(const Things& things) {
        for (const auto& thing : things) {
            if (!thing || !thing->_pCanBeTaken()) continue;
            const float distance = Distance(thing->transform().Position(), _from);
            if (distance < _distances.min || distance > _distances.max || distance >= _least) continue;
            _least = distance;
            place = thing->transform();
        }
    }

    Ref<Transform> place;  // none, if there is no such thing

private:
    Vec3 _from;
    Distances _distances;
    float _least = std::numeric_limits<float>::infinity();
};

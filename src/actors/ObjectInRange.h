// What a search around a point finds. The searches answer vectors of such records, nearest first.
#pragma once

#include <algorithm>
#include <vector>

#include "actors/eBoatSides.h"
#include "runtime/core/Maths.h"
#include "runtime/core/SceneObject.h"

class ActorLogicBase;
class ActorLogicProject;

struct ObjectInRange {
    ObjectInRange() = default;
    ObjectInRange(SceneObject* go, float dist, Vec3 dirFromPosToThis)
        : _go(go), _dist(dist), _dirFromPosToThis(dirFromPosToThis) {}

    Ref<SceneObject> _go;
    float _dist = 0;
    Vec3 _dirFromPosToThis;

    // Two are equal when they name the same object, wherever it was found.
    bool operator==(const ObjectInRange& other) const { return _go == other._go; }
    // -1: nearer, 1: farther, 0: as far, or the same object.
    int CompareTo(const ObjectInRange& other) const;
    bool operator<(const ObjectInRange& other) const { return CompareTo(other) < 0; }
    bool operator>(const ObjectInRange& other) const { return CompareTo(other) > 0; }
    bool operator<=(const ObjectInRange& other) const { return CompareTo(other) <= 0; }
    bool operator>=(const ObjectInRange& other) const { return CompareTo(other) >= 0; }
};

struct ActorInRange : ObjectInRange {
    ActorInRange() = default;
    ActorInRange(ActorLogicBase* actor, float dist, Vec3 dirFromPosToThis);

    int _idActor = -1;
    Ref<ActorLogicBase> _actorLogicBase;
};

struct ActorProjectInRange : ActorInRange {
    ActorProjectInRange() = default;
    ActorProjectInRange(ActorLogicProject* actor, float dist, Vec3 dirFromPosToThis, eBoatSides sideOfBoat);

    eBoatSides _sideOfBoat = eBoatSides::PORT;  // of the ship that searched
    Ref<ActorLogicProject> _actorLogicProject;
};

// By distance alone: the order above is none when one object is listed twice.
template <class T>
void SortNearestFirst(std::vector<T>& found) {
    std::stable_sort(found.begin(), found.end(), [](const T& a, const T& b) { return a._dist < b._dist; });
}

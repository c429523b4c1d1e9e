/*
 * Looks at ships and at turrets mounted on other ships, works out on which side of the owner each
 * lies, and keeps those within that side's range. UpdateSense fills the list of sensed actors
 * through LookAt and copies the ships at the bow into a second one.
 */
#include "ships/captains/SenseVisionBoat.h"

#include "actors/ActorLogicProject.h"
#include "runtime/core/SceneObject.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/shots/ActorDataTurret.h"
#include "ships/shots/ActorLogicTurret.h"

// Cosines are kept because the dot product of two unit vectors can be held against them directly:
// the larger it is, the smaller the angle.
SenseVisionBoat::SenseVisionBoat(ActorLogicProject& owner, KnowledgeSystemBase& knowledgeSystem, float sightRange,
                                 float visionAngleFront, float visionAngleSides)
    : SenseBase(owner, knowledgeSystem, sightRange, TIME_BETWEEN_UPDATE),
      _usesBow(visionAngleFront != 0),
      _cosVisionForward(std::cos(visionAngleFront * DegreesToRadians)),
      _cosVisionSide(std::cos(visionAngleSides * DegreesToRadians)) {}

eBoatSides SenseVisionBoat::WhatSideIsBoatOn(int actorId) const {
    for (const ActorProjectInRange& sensed : _sensedActors)
        if (sensed._idActor == actorId) return sensed._sideOfBoat;
    return eBoatSides::NUM_SIDES;
}

void SenseVisionBoat::Forget() {
    SenseBase::Forget();
    // UpdateSense only appends, so this list has to be emptied together with the base's.
    _allVisibleBow.clear();
}

void SenseVisionBoat::UpdateSense() {
    if (!_actorLogicOwner) return;
    for (const auto& ship : ActorDataBoat::_pListBoats())
        if (ship && ship != _actorLogicOwner && ship->_pIsAlive() && ship->_pIsInUse() && ship->_pIsTargetable())
            LookAt(*ship, SIGHT_RANGE_FRONT);
    // Has to run before the turrets are looked at, or they would get into the bow list too.
    for (const ActorProjectInRange& seen : _sensedActors)
        if (seen._sideOfBoat == eBoatSides::BOW) _allVisibleBow.push_back(seen);
    for (const auto& turret : ActorDataTurret::_pListTurrets())
        if (turret && turret->_pActorBoatOwner() && turret->_pActorBoatOwner() != _actorLogicOwner.Get() &&
            turret->_pIsAlive() && turret->_pIsInUse())
            LookAt(*turret, _pRange());
    SortNearestFirst(_sensedActors);
    SortNearestFirst(_allVisibleBow);
}

void SenseVisionBoat::LookAt(ActorLogicProject& actor, float rangeFront) {
    const Vec3 way = actor._pTargetPos() - _actorLogicOwner->_pLookOriginPos(), direction = way.Normalised();
    const float distance = way.Length();
    const eBoatSides side = SideOf(direction);
    if (side == eBoatSides::NUM_SIDES || distance > (side == eBoatSides::BOW ? rangeFront : _pRange())) return;
    _sensedActors.emplace_back(&actor, distance, direction, side);
}

eBoatSides SenseVisionBoat::SideOf(Vec3 direction) const {
    const Transform& eye = _actorLogicOwner->_pLookOriginTrans();
    // The bow is asked first and wins where the cones overlap. With 35 and 45 degrees, an actor 60
    // degrees to the right is to starboard, while one at 40 falls into the gap between the cones
    // and isn't seen.
    if (_usesBow && Dot(direction, eye.Forward()) >= _cosVisionForward) return eBoatSides::BOW;
    const float toTheRight = Dot(direction, eye.Right());
    if (std::abs(toTheRight) < _cosVisionSide) return eBoatSides::NUM_SIDES;
    return toTheRight >= 0 ? eBoatSides::STARBOARD : eBoatSides::PORT;
}

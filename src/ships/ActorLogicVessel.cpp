/*
 * Moves a vessel frame by frame, leads it round islands and fires its guns. Sail sets the speed
 * that Turn and SailAlongCoast then work with. BeginWayRound picks a waypoint and a direction, and
 * SailAlongCoast follows them from one waypoint to the next. FindCannons has to sort the guns by
 * side before RequestFireCannons can queue shots, which UpdateFireRequests counts down and hands
 * to Fire. Speed, turning, the time left round an island and the waiting shots all live in
 * _voyage.
 */
#include "ships/ActorLogicVessel.h"

#include "actors/ActorDataBase.h"
#include "ai/AvoidableIsland.h"
#include "ai/BrainActorBase.h"
#include "engine/data/MathHelper.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "ships/BoatController.h"
#include "ships/shots/Cannon.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(ActorLogicVessel, ActorLogicProject)

ActorLogicVessel::ActorLogicVessel() = default;
ActorLogicVessel::~ActorLogicVessel() = default;

void ActorLogicVessel::_pController(std::unique_ptr<BoatController> value) {
    // The vessel owns its controller: the one before is destroyed here, and null leaves it without
    // any.
    _controller = std::move(value);
    if (_controller) _controller->_pBoat(this);
}

// ---- how it sails ----

float ActorLogicVessel::Sail(float speedWanted) {
    const float share = speedWanted > 0 ? _actorData->_pAcceleration() : _actorData->_pDeceleration();
    // The step shrinks with the gap, so the speed closes in gently. From 0 to 10 with a share of
    // 0.5 and a frame of 0.1 seconds, it gains 0.5, then 0.475. _timeScale changes the way made,
    // not this.
    _voyage.speed =
        MoveTowards(_voyage.speed, speedWanted, std::abs(speedWanted - _voyage.speed) * share * Time::Delta());
    const float way = _voyage.speed * Time::Delta() * _timeScale;
    _pPosition(_pPosition() + _pForward() * way);
    return way;
}

// It turns faster the more there is to turn, and leans over.
void ActorLogicVessel::Turn(float angle) {
    const float time = Time::Delta() * _timeScale;
    // The drive grows with the speed as well, so a vessel that lies still gets no turn from it.
    const float driven = _voyage.angularVelocity + angle * _actorData->_pAngVelDeg() * _voyage.speed * time;
    const float damped = driven - ANG_VEL_DAMPING * _voyage.angularVelocity * time;
    // Strong damping in a long frame could reverse the turn and make the ship swing. Driven 1 less
    // damping 1.5 would give -0.5; it becomes 0.
    _voyage.angularVelocity = MathHelper::OppositeSidesOfZero(driven, damped) ? 0 : damped;

    const float roll = Clamp(_voyage.angularVelocity * _voyage.speed * ROLL_AMOUNT, -ROLL_ANGLE_MAX, ROLL_ANGLE_MAX);
    // Built from the yaw alone, so that the lean of the last frame is replaced and does not add
    // up.
    _pRotation(Quat::About(Vec3::Up(), transform().Yaw() + _voyage.angularVelocity * Time::Delta()) *
               Quat::About(Vec3::Forward(), roll));
}

// ---- islands ----

bool ActorLogicVessel::BeginWayRound(const AvoidableIsland& island, float seconds) {
    // Without waypoints nothing is changed, and the caller learns that there is no way round.
    if (!island._pHasWps()) return false;
    _voyage.timeRoundIsland = seconds;
    const AvoidableIsland::WayRound way = island.FindWayRound(_pPosition(), _pForward());
    _collIndex = way.index;
    const Vec3 first = island.GetWpByIndex(_collIndex)->_pPosWp();
    const bool isInArea = first.LengthSqr() < ControllerBattleArea::_pRadiusCurrentSqrd();
    // If the first waypoint lies outside the battle area, the direction is turned about: clockwise
    // becomes counterclockwise and the other way round. Inside, it stays as found.
    _collCw = way.clockwise == isInArea;
    return true;
}

void ActorLogicVessel::SailAlongCoast(const AvoidableIsland& island, float speed, float outwards, float turnSpeed,
                                      float share) {
    if (!island.GetWpByIndex(_collIndex)) return;
    const AvoidancePoint& point = *island.GetWpByIndex(_collIndex);
    const AvoidancePoint& before = *island.GetWpByIndex(island.WrapIndex(_collIndex, !_collCw));

    const float time = Time::Delta() * _timeScale;
    // Sail has already moved the ship in this frame. That way is taken back, or it would be added
    // to the one along the coast.
    const Vec3 ashore = _pPosition() - _pForward() * _voyage.speed * time;  // without this frame's way
    // Square to the line between the two waypoints. The sign changes with the direction, so that
    // it points to the same side of the coast either way round.
    const Vec3 offCoast =
        Cross((point._pPosWp() - before._pPosWp()).Normalised(), Vec3::Up()) * (_collCw ? outwards : -outwards);
    Vec3 course = (point._pPosWp() - ashore).Normalised() + offCoast;
    // Levelled before it is normalised, so that a difference in height takes nothing from the
    // speed.
    course.y = 0;
    course = course.Normalised();
    // A share of 0 leaves the ship where Sail put it, 1 puts it wholly on the way along the coast,
    // 0.5 halfway between.
    _pPosition(Lerp(_pPosition(), ashore + course * speed * time, share));
    _pRotation(Slerp(_pRotation(), Quat::Look(course), Time::Delta() * _actorData->_pAngVelDeg() * turnSpeed * share));

    if (GlobalDefines::IsApproximately(_pPosition(), point._pPosWp(), 1))
        _collIndex = island.WrapIndex(_collIndex, _collCw);
    // The cosine is about 0.42: once the bow is within 65 degrees of the coast's normal, the ship
    // is heading away and the way round ends.
    static const float OFF_SHORE = std::cos(65 * DegreesToRadians);
    if (Dot(point._pNormalOfCollider(), _pForward()) > OFF_SHORE) _voyage.timeRoundIsland = 0;
}

// ---- guns ----

void ActorLogicVessel::FindCannons(const std::vector<Ref<Cannon>>& cannons) {
    for (size_t i = 0; i < cannons.size(); ++i) {
        if (!cannons[i]) continue;
        // The index counts through the whole list, both sides and inactive guns included, so it is
        // not the place within a side. The side lists are only added to: call this once for each
        // vessel.
        cannons[i]->_pIndexOnShip(int(i));
        if (!cannons[i]->Object().IsActive()) continue;
        if (cannons[i]->_pSide() == eBoatSides::PORT) _cannonsPort.push_back(cannons[i]);
        else if (cannons[i]->_pSide() == eBoatSides::STARBOARD) _cannonsStarboard.push_back(cannons[i]);
        else Log::Warning(std::string(DescribedClass().Name()) + " - Cannon on unsupported boat side", this);
    }
}

bool ActorLogicVessel::RequestFireCannons() {
    if (GameData::_pInstance()->_noAttack && !_pIsPlayer()) return true;
    // The bound is signed on purpose: with more guns in reserve than on the side it is negative,
    // and none fires. The first gun goes off without delay, the others at random moments after it.
    for (const auto* const side : {&_cannonsPort, &_cannonsStarboard})
        for (int i = 0; i < int(side->size()) - _pGunsInReserve(); ++i)
            if (const Ref<Cannon>& cannon = (*side)[size_t(i)])
                _voyage.fireRequests.push_back({i ? Random::Float(0, MAX_DELAY_INTRA_CANNON_FIRE) : 0,
                                                cannon->_pIndexOnShip(), eCannonBallType::NORMAL});
    return true;
}

void ActorLogicVessel::UpdateFireRequests() {
    if (!_brain || !_brain->_pKnowledgeSys()) return;
    // Backwards, so that erasing one does not skip the next. Fire gets a reference into this very
    // list, so no override may add to it or remove from it.
    for (size_t i = _voyage.fireRequests.size(); i-- > 0;) {
        CannonFireRequest& request = _voyage.fireRequests[i];
        request._timeTillFire -= Time::Delta() * _timeScale;
        if (request._timeTillFire > 0) continue;
        Fire(request);
        _voyage.fireRequests.erase(_voyage.fireRequests.begin() + int(i));
    }
}

// How a ship sails and turns.
#include <cmath>

#include "engine/core/PlaneExtensions.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "progression/Ship.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/BoatController.h"
#include "ships/Plight.h"
#include "ships/SeaMatch.h"
#include "weather/ControllerWindDirection.h"

void ActorLogicBoat::UpdateMovement() {
    if (!_pController() || IsThrown()) return;
    const Vec2 input = _pController()->_pNormMovementInput();

    const bool isWaiting = SeaMatch::_pRules() && SeaMatch::_pRules()->_pWaitsForCaptains();
    const bool sailsItself = GameData::_pInstance()->_autoSail && !_pIsLockedInPlace() && !isWaiting;
    const bool isSteered = _pController()->_pHasActiveInput();
    Vec2 course = input;
    if (_pIsPlayer()) {
        if (!isSteered && sailsItself) course = {0, 1};
        course = AsSeen(course);
    }
    const bool isUnderWay = SeaMatch::_pGamePlayActive() && (isSteered || sailsItself);
    const float speed = isUnderWay ? course.Length() * _actorDataBoat->_pSpeedMax() * WindMultiplier() : 0;
    constexpr float BRAKE = 3;  // of the speed, a second
    if (isWaiting && !isSteered) _voyage.speed *= std::exp(-BRAKE * Time::Delta());
    const float way = Sail(speed * _iceStormSpeedMultiplier * _skullSpeedModifier);
    _actorDataBoat->_pDistanceTraveled(_actorDataBoat->_pDistanceTraveled() + way);
    Turn(isSteered ? AngleTo(course) : 0);
}

// By land the player's ship turns by the open side, and where he steers at the land it lies along it.
float ActorLogicBoat::AngleTo(Vec2 course) const {
    constexpr double Lately = 0.6;                 // seconds
    constexpr float Least = 0.3f, Farthest = 240;  // less: he steers straight at it; degrees: rather past the land
    const Vec2 ahead = _pForward2D(), off = Vec2{_voyage.offLand.x, _voyage.offLand.z}.Normalised();
    const float shortest = SignedAngle(course, ahead);
    if (!_pIsPlayer() || _voyage.byLandAt < Time::Now() - Lately) return shortest;
    Vec2 along = course - off * std::min(Dot(course, off), 0.f);
    if (along.Length() < Least) along = ahead - off * Dot(ahead, off);  // either way will do
    const float byOpenSide = SignedAngle(along, off) - SignedAngle(ahead, off);
    return std::abs(byOpenSide) < Farthest ? byOpenSide : SignedAngle(along, ahead);
}

// The finger steers as the player sees it.
Vec2 ActorLogicBoat::AsSeen(Vec2 course) {
    const auto camera = ControllerCamera::_pTransformCamera();
    if (!camera) return course;
    return Extensions::XZtoXY(Quat::About(Vec3::Up(), camera->Yaw()) * Extensions::XYtoXZ(course));
}
Vec2 ActorLogicBoat::_pCourse() const {
    if (!_pController() || !_pController()->_pHasActiveInput() || !_pIsAlive() || _pIsLockedInPlace()) return {};
    const Vec2 input = _pController()->_pNormMovementInput();
    return _pIsPlayer() ? AsSeen(input) : input;
}

Vec3 ActorLogicBoat::_pKnockbackPos() const { return _plight->_now.knockbackPos; }
eAbility ActorLogicBoat::_pKnockbackBy() const { return _plight->_now.knockbackBy; }
void ActorLogicBoat::_pKnockbackPos(Vec3 value, eAbility by) {
    _plight->_now.knockbackPos = {value.x, 0, value.z};
    _plight->_now.knockbackBy = by;
}

// A ship that is thrown somewhere does nothing else until it arrives.
bool ActorLogicBoat::IsThrown() {
    if (_plight->_now.knockbackPos == Vec3()) return false;
    _pPosition(MoveTowards(_pPosition(), _plight->_now.knockbackPos, SPEED_KNOCKBACK * Time::Delta() * _timeScale));
    if (!GlobalDefines::IsApproximately(_pPosition(), _plight->_now.knockbackPos, 0.1f)) return true;
    _plight->_now.knockbackPos = {};
    return false;
}

float ActorLogicBoat::WindMultiplier() const {
    if (_pIsImmuneToWind()) return 1;
    const Vec2 range = _shipData ? _shipData->_pWindMultiplierRange() : Vec2{WIND_MULTIPLIER_MIN, WIND_MULTIPLIER_MAX};
    return Lerp(range.x, range.y, (Dot(ControllerWindDirection::_pDirectionOfWind3d(), _pForward()) + 1) / 2);
}

// A ship that has just been given to this player still belongs to the host's machine for a second. What is told here in
// that time would come back as the host's, and carry the ship away.
void ActorLogicBoat::SyncMotion() {
    if (!_actorMsgsBoat || !_actorMsgsBoat->_pIsLocalActor()) return;
    _actorMsgsBoat->_pRotationSync(transform().Yaw());
    _actorMsgsBoat->_pPositionSync(_pPosition());
    _actorMsgsBoat->_pSpeedSync(_voyage.speed);
    _actorMsgsBoat->_pInputSync(_pController() ? _pController()->_pNormMovementInput() : Vec2());
}

// How a ship sails and turns.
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
#include "ships/SeaMatch.h"
#include "weather/ControllerWindDirection.h"

void ActorLogicBoat::UpdateMovement() {
    if (!_pController() || IsThrown()) return;
    const Vec2 input = _pController()->_pNormMovementInput();

    const bool sailsItself = GameData::_pInstance()->_autoSail && !_pIsLockedInPlace();
    const bool isSteered = _pController()->_pHasActiveInput();
    Vec2 course = input;
    if (_pIsPlayer()) {
        if (!isSteered && sailsItself) course = {0, 1};
        // The finger steers as the player sees it.
        if (const auto camera = ControllerCamera::_pTransformCamera())
            course = Extensions::XZtoXY(Quat::About(Vec3::Up(), camera->Yaw()) * Extensions::XYtoXZ(course));
    }
    const bool isUnderWay = SeaMatch::_pGamePlayActive() && (isSteered || sailsItself);
    const float speed = isUnderWay ? course.Length() * _actorDataBoat->_pSpeedMax() * WindMultiplier() : 0;
    const float way = Sail(speed * _iceStormSpeedMultiplier * _skullSpeedModifier);
    _actorDataBoat->_pDistanceTraveled(_actorDataBoat->_pDistanceTraveled() + way);
    Turn(isSteered ? SignedAngle(course, _pForward2D()) : 0);
}

// A ship that is thrown somewhere does nothing else until it arrives.
bool ActorLogicBoat::IsThrown() {
    if (_actorDataBoat->CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND)) _state.knockbackPos = {};  // it is moored
    if (_state.knockbackPos == Vec3()) return false;
    _pPosition(MoveTowards(_pPosition(), _state.knockbackPos, SPEED_KNOCKBACK * Time::Delta() * _timeScale));
    if (!GlobalDefines::IsApproximately(_pPosition(), _state.knockbackPos, 0.1f)) return true;
    _state.knockbackPos = {};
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

/*
 * Plots a short leg towards the middle, which is the origin, and sails it until arrival or until
 * 10 s have passed. Plot runs on the first update and again if the ship crosses the border on the
 * way.
 */
#include "ships/captains/BehaveBoatMoveEnterArena.h"

#include "actors/ActorLogicProject.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "weather/ControllerBattleArea.h"

void BehaveBoatMoveEnterArena::InitialiseData() {
    BehaveBoatMove::InitialiseData();
    _stateCurrent = eState::PLOTTING;
}

void BehaveBoatMoveEnterArena::OnUpdate() {
    _timerState += Time::Delta();
    if (_stateCurrent == eState::PLOTTING) return Plot();
    if (_timerState >= TIME_MOVE_MAX || _pIsAtDestination()) return Finish();
    // A leg plotted outside isn't plotted again, or it would restart in each frame until the ship
    // was back inside.
    if (_distNorm < 1 && _actorProjectOwner->_pPos2dNormalised().Length() >= 1) _stateCurrent = eState::PLOTTING;
}

void BehaveBoatMoveEnterArena::Plot() {
    Vec3 inwards = -_pPosition().Normalised();
    _distNorm = _actorProjectOwner->_pPos2dNormalised().Length();
    if (_distNorm < 1) {  // time enough to swing round towards where the bow points
        const bool facesRight = Dot(_pForward(), Cross(Vec3::Up(), inwards)) >= 0;
        const float angle = Random::Float(ROTATION_MIN, ROTATION_MAX);
        inwards = Quat::About(Vec3::Up(), facesRight ? angle : -angle) * inwards;
    }
    // Half the radius caps the leg in a small area: 15 at a radius of 30, but 20 at 100.
    _pPosDestination(_pPosition() + inwards * std::min(DIST_TO_TRAVEL, ControllerBattleArea::_pRadiusCurrent() / 2));
    _stateCurrent = eState::MOVING_TO;
    _timerState = 0;
}

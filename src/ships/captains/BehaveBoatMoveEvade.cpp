/*
 * Flees on legs around the middle of the battle area. Evade stores the threat and plans the first
 * leg; OnUpdate follows the lookout's current danger and plans again when it changes, moves 5 or
 * more, the leg takes over 10 s, or the ship arrives.
 */
#include "ships/captains/BehaveBoatMoveEvade.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/captains/BehaveBoatMiscPeripheralVision.h"
#include "weather/ControllerBattleArea.h"

void BehaveBoatMoveEvade::InitialiseData() {
    BehaveBoatErrand::InitialiseData();
    // Evade has to come after this, or the first update finds no threat and finishes.
    _transAvoid = nullptr;
}

void BehaveBoatMoveEvade::Evade(const Ref<Transform>& threat) {
    _transAvoid = threat;
    Plan();
}

void BehaveBoatMoveEvade::OnUpdate() {
    if (_pIsPirateAshore() || !_transAvoid || !_transAvoid->Object().IsActive()) return Finish();
    bool hasThreatMoved = false;
    // Without a lookout the given threat is kept, and time or arrival alone bring a new plan.
    if (const auto lookout = Beside<BehaveBoatMiscPeripheralVision>(eBType::MISC2)) {
        if (!lookout->_pHasObjectOfAvoidance()) return Finish();
        hasThreatMoved = _transAvoid != lookout->_pTransOfAvoidance() ||
                         (_transAvoid->Position() - _posTransAtPlan).LengthSqr() >= DIST_REPLAN_SQRD;
        _transAvoid = lookout->_pTransOfAvoidance();
    }
    _timerState += Time::Delta();
    if (hasThreatMoved || _timerState > TIME_REPLAN || _pIsAtDestination()) Plan();
}

// On round the middle, away from the threat's bearing, and on the other ring: the outer one when it is inside.
void BehaveBoatMoveEvade::Plan() {
    _timerState = 0;
    if (!_transAvoid) return;
    _posTransAtPlan = _transAvoid->Position();
    const float radius = ControllerBattleArea::_pRadiusCurrent();
    const Vec3 bearing = _pPosition().Normalised();
    const bool isAnticlockwiseOfIt = Dot(bearing, Cross(_posTransAtPlan.Normalised(), Vec3::Up())) >= 0;
    const Vec3 away = Quat::About(Vec3::Up(), isAnticlockwiseOfIt ? -ROTATE_ANGLE : ROTATE_ANGLE) * bearing;
    // With a radius of 100, a threat 40 from the middle sends the ship out to 75, and one at 60
    // sends it in to 25.
    _pPosDestination(away * radius * (_posTransAtPlan.Length() <= radius / 2 ? 0.75f : 0.25f));
}

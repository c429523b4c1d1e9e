/*
 * Sails to the place where a thing lay when GoTo was called, and finishes on arrival, after 30 s,
 * or when the thing is gone or displaced. A new find of the lookout replaces the goal and restarts
 * the clock. OnFixedUpdate may override the base's steering to break out of a circle.
 */
#include "ships/captains/BehaveBoatMoveGoToDestination.h"

#include "ai/BehaveBoatMiscAvoidIslands.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/captains/BehaveBoatMiscPeripheralVision.h"

void BehaveBoatMoveGoToDestination::InitialiseData() {
    BehaveBoatErrand::InitialiseData();
    _transDest = nullptr;
}

void BehaveBoatMoveGoToDestination::GoTo(const Ref<Transform>& thing) {
    _transDest = thing;
    _posThing = thing ? thing->Position() : Vec3();
    _timerState = 0;
    _timeBeside = 0;
    _pPosDestination(_posThing);
}

void BehaveBoatMoveGoToDestination::OnUpdate() {
    if (_pIsPirateAshore() || _timerState > TIME_FAILSAFE || !_transDest || !_transDest->Object().IsActive() ||
        _transDest->Position() != _posThing)
        return Finish();
    const auto lookout = Beside<BehaveBoatMiscPeripheralVision>(eBType::MISC2);
    if (lookout && lookout->_pHasObjectOfInterest() && lookout->_pTransOfInterest()->Position() != _posThing) {
        // GoTo comes first because it reads the lookout's own reference, which OnInterestPeaked
        // then clears.
        GoTo(lookout->_pTransOfInterest());
        lookout->OnInterestPeaked();
    }
    _timerState += Time::Delta();
    _pPosDestination(_posThing);
    if (_pIsAtDestination()) Finish();
}

// What stays beside a ship lies within its turning circle: it would be circled, and never reached. The ship sails on, and
// comes about from farther away.
void BehaveBoatMoveGoToDestination::OnFixedUpdate() {
    constexpr float Near = 16, Far = 20, Patience = 1.5f;  // metres; seconds
    BehaveBoatErrand::OnFixedUpdate();
    const auto avoid = Beside<BehaveBoatMiscAvoidIslands>(eBType::MISC1);
    if (avoid && avoid->_pHasAvoidance()) return;
    const Vec3 way = _posThing - _pPosition();
    const float distance = way.Length(), ahead = std::abs(Dot(way, _pForward()));
    const bool isPassing = _timeBeside > Patience;
    // Below half the distance means more than 60 degrees off the line of the keel: at 12 away,
    // less than 6 ahead or astern. Once passing, distance alone decides, up to 20.
    const bool goesOn = isPassing ? distance < Far : distance < Near && ahead < distance / 2;
    _timeBeside = goesOn ? _timeBeside + Time::Delta() : 0;
    // Has to follow the base's update, whose course it replaces.
    if (_timeBeside > Patience) Steer(_pForward());
}

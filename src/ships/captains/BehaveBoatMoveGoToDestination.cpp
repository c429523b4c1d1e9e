#include "ships/captains/BehaveBoatMoveGoToDestination.h"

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
    _pPosDestination(_posThing);
}

void BehaveBoatMoveGoToDestination::OnUpdate() {
    if (_pIsPirateAshore() || _timerState > TIME_FAILSAFE || !_transDest || !_transDest->Object().IsActive() ||
        _transDest->Position() != _posThing)
        return Finish();
    const auto lookout = Beside<BehaveBoatMiscPeripheralVision>(eBType::MISC2);
    if (lookout && lookout->_pHasObjectOfInterest() && lookout->_pTransOfInterest()->Position() != _posThing) {
        GoTo(lookout->_pTransOfInterest());
        lookout->OnInterestPeaked();
    }
    _timerState += Time::Delta();
    _pPosDestination(_posThing);
    if (_pIsAtDestination()) Finish();
}

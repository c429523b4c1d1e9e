#include "ships/captains/BehaveBoatMove.h"

#include "ai/BehaveBoatMiscAvoidIslands.h"
#include "ships/ActorLogicBoat.h"
#include "ships/WideBerth.h"
#include "weather/ControllerBattleArea.h"

void BehaveBoatMove::InitialiseData() {
    BehaveProject::InitialiseData();
    _inputNormalised = {};
    _posDestination = _pPosition();
    _timerState = 0;
}

void BehaveBoatMove::_pPosDestination(Vec3 value) {
    _posDestination = value;
    if (!_pHasOwner()) return;
    if (const auto avoid = Beside<BehaveBoatMiscAvoidIslands>(eBType::MISC1))
        avoid->RequestDestination(value, _pQuarry());
    else _brainProjectOwner->IssueMoveOrder(value, 1);
}

void BehaveBoatMove::ChaseTo(Vec3 place) {
    constexpr float SafeShare = 0.8f, RoomToTurn = 14;  // of the battle area's radius, metres
    const auto& area = ControllerBattleArea::_pInstance();
    const bool isLost = area && area->_pWillSoonReach(place);
    const float radius = isLost ? area->_pRadiusNext() : ControllerBattleArea::_pRadiusCurrent();
    const float safe = std::max(std::min(radius * SafeShare, radius - RoomToTurn), radius / 2);
    _pPosDestination(place.Length() > safe ? place.Normalised() * safe : place);
}

bool BehaveBoatMove::_pIsAtDestination() const {
    return _pHasOwner() && _brainProjectOwner->_pIsAtCurrentDestination();
}

void BehaveBoatMove::OnFixedUpdate() {
    const auto avoid = Beside<BehaveBoatMiscAvoidIslands>(eBType::MISC1);
    Vec3 way = ((avoid ? avoid->_pPosDest() : _posDestination) - _pPosition()).Normalised();
    if (const auto* const ship = dynamic_cast<const ActorLogicBoat*>(_actorProjectOwner.Get()); ship && way != Vec3())
        way = WideBerth::SteerPast(*ship, way);
    _inputNormalised = {way.x, way.z};
}

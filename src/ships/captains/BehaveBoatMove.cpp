#include "ships/captains/BehaveBoatMove.h"

#include "ai/BehaveBoatMiscAvoidIslands.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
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

// Whatever a captain is after: he passes others at a ship's length, and doesn't sail into them. So each is seen by itself,
// and his guns bear. Who has somebody astern may turn as he likes.
static Vec3 PassOthers(const ActorLogicBoat& ship, Vec3 way) {
    constexpr float Room = 9, Least = 5.5f, Soon = 0.5f;  // metres, seconds
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
        if (other.Get() == &ship || !other->_pIsInUse() || !other->_pIsAlive() || other->_pIsInVisibleToRemotes())
            continue;
        const Vec3 apart = ship._pPosition() - other->_pPosition();
        const float soon = (apart + (ship._pVelocity() - other->_pVelocity()) * Soon).Length();
        const float close = Clamp01((Room - std::min(apart.Length(), soon)) / (Room - Least));
        const Vec3 off = apart.Normalised();
        if (close <= 0 || Dot(way, off) > 0.5f || Dot(ship._pForward(), off) > 0.2f) continue;
        Vec3 along = Cross(Vec3::Up(), off);
        if (Dot(along, ship._pForward()) < 0) along = -along;
        way = Lerp(way, (along + off * (close / 2)).Normalised(), close).Normalised();
    }
    return way;
}

void BehaveBoatMove::OnFixedUpdate() {
    const auto avoid = Beside<BehaveBoatMiscAvoidIslands>(eBType::MISC1);
    Vec3 way = ((avoid ? avoid->_pPosDest() : _posDestination) - _pPosition()).Normalised();
    if (const auto* const ship = dynamic_cast<const ActorLogicBoat*>(_actorProjectOwner.Get()); ship && way != Vec3())
        way = PassOthers(*ship, way);
    _inputNormalised = {way.x, way.z};
}

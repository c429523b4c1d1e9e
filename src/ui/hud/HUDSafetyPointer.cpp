#include "ui/hud/HUDSafetyPointer.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/Plight.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(HUDSafetyPointer, HUDPointer)

static bool WillBeInStorm(Vec3 place) {
    return ControllerBattleArea::_pExists() && ControllerBattleArea::_pInstance()->_pWillSoonReach(place);
}

// Whoever is thrown out there sees it before he arrives, and can turn at once.
bool HUDSafetyPointer::IsNeededBy(const ActorLogicBoat& ship) {
    return ship._pIsAlive() && ship._pPlight()._pHasToFlee();
}

// Less than the way to where it leads.
bool HUDSafetyPointer::IsAtEdge(const ActorLogicBoat& ship) {
    constexpr float Clear = 8, Share = 0.2f;  // metres; of the calm sea
    return ship._pIsAlive() && ControllerBattleArea::_pIsNear(
                                   ship._pPosition(), std::min(Clear, Share * ControllerBattleArea::_pRadiusCurrent()));
}

void HUDSafetyPointer::OnActivation() {
    _isNew = true;
    _isInStorm = false;
    if (const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat()) Lead(ship->_pPosition());
}

void HUDSafetyPointer::EachFrame() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship) return;
    Lead(ship->_pPosition());
    const bool isInStorm = ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS);
    if (!std::exchange(_isInStorm, isInStorm) && isInStorm) TellOfStorm();
    else if (HasToExplain()) Explain(MEANING);
}

void HUDSafetyPointer::Lead(Vec3 place) {
    constexpr float Clear = 13;  // metres: the sign hides neither his ship nor its bar
    ChooseRoute(place);
    const float way = std::exchange(_isNew, false) ? INFINITY : SPEED * Time::Delta();
    _pWorldPositionToPointAt(MoveTowards(_pWorldPositionToPointAt(), _route.FindMark(place, Clear), way));
}

// Whoever has begun to sail one way goes on so, unless another is much shorter.
void HUDSafetyPointer::ChooseRoute(Vec3 place) {
    constexpr float Within = 0.75f, Still = 0.85f;        // of the calm sea: well clear of its edge
    constexpr float Ahead = 20, There = 8, Shorter = 25;  // metres
    constexpr double Again = 0.25;                        // seconds
    _route.Follow(place);
    if (!_isNew && Time::Now() < _looksAgain) return;
    _looksAgain = Time::Now() + Again;
    const float calm = WillBeInStorm(place) ? ControllerBattleArea::_pInstance()->_pRadiusNext()
                                            : ControllerBattleArea::_pRadiusCurrent();
    const SeaRoute route = SeaRoute::FindWayIn(place, std::max(std::min(calm * Within, place.Length() - Ahead), 1.f));
    const float left = _route.LengthFrom(place);
    const bool isUseless = _isNew || left < There || _route._pEnd().Length() > calm * Still;
    if (isUseless || route.LengthFrom(place) + Shorter < left) _route = route;
}

// Each time, but not at each wave at its edge.
void HUDSafetyPointer::TellOfStorm() {
    constexpr double Again = 12;  // seconds
    if (Time::Now() < _toldUntil) return;
    _toldUntil = Time::Now() + Again;
    Explain(MEANING, "PLIGHT.STORM");
}

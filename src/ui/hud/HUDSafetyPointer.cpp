#include "ui/hud/HUDSafetyPointer.h"

#include "ai/AvoidableIsland.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Collider.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(HUDSafetyPointer, HUDPointer)

static bool WillBeInStorm(Vec3 place) {
    return ControllerBattleArea::_pExists() && ControllerBattleArea::_pInstance()->_pWillSoonReach(place);
}

// Whoever is thrown out there sees it before he arrives, and can turn at once.
bool HUDSafetyPointer::IsNeededBy(const ActorLogicBoat& ship) {
    const bool isThrownOut = ControllerBattleArea::_pExists() &&
                             ship._pKnockbackPos().LengthSqr() > ControllerBattleArea::_pRadiusCurrentSqrd();
    return ship._pIsAlive() && (ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS) || isThrownOut ||
                                WillBeInStorm(ship._pPosition()));
}

// Less than the way to where it leads.
bool HUDSafetyPointer::IsAtEdge(const ActorLogicBoat& ship) {
    constexpr float Clear = 8, Share = 0.2f;  // metres; of the calm sea
    return ship._pIsAlive() && ControllerBattleArea::_pIsNear(
                                   ship._pPosition(), std::min(Clear, Share * ControllerBattleArea::_pRadiusCurrent()));
}

void HUDSafetyPointer::EachFrame() {
    constexpr float Within = 0.75f;  // of the calm sea: well clear of its edge
    constexpr float Ahead = 20;      // metres: the sign would stand before his own ship
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship) return;
    const Vec3 place = ship->_pPosition();
    const float calm = WillBeInStorm(place) ? ControllerBattleArea::_pInstance()->_pRadiusNext()
                                            : ControllerBattleArea::_pRadiusCurrent();
    const float out = std::max(std::min(calm * Within, place.Length() - Ahead), -calm * Within);
    const Vec3 goal = FindNextGoal(place, place.Normalised() * out);
    const float way = std::exchange(_isNew, false) ? INFINITY : SPEED * Time::Delta();
    _pWorldPositionToPointAt(MoveTowards(_pWorldPositionToPointAt(), goal, way));
    const bool isInStorm = ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS);
    if (!std::exchange(_isInStorm, isInStorm) && isInStorm) TellOfStorm();
    else if (HasToExplain()) Explain(MEANING);
}

// Each time, but not at each wave at its edge.
void HUDSafetyPointer::TellOfStorm() {
    constexpr double Again = 12;  // seconds
    if (Time::Now() < _toldUntil) return;
    _toldUntil = Time::Now() + Again;
    Explain(MEANING, "PLIGHT.STORM");
}

// Whoever has begun to sail round an island goes on that way, unless the other is much shorter. He sees the farthest point
// of it that lies open before him.
Vec3 HUDSafetyPointer::FindNextGoal(Vec3 from, Vec3 goal) {
    const auto hit = AvoidableIsland::FindCoast(from, goal);
    AvoidableBase* const coast = hit ? hit->collider->Object().Get<AvoidableBase>() : nullptr;
    const Ref<AvoidableIsland> island = coast ? coast->_pIslandData() : nullptr;
    if (!island || !island->_pHasWps()) return goal;
    const bool isSame = island == std::exchange(_island, island);  // also where the way was open for a moment

    const int first = island->GetWpIndexClosestToPos(from), last = island->GetWpIndexClosestToPos(goal);
    const auto place = [&](int index) { return island->GetWpByIndex(index)->_pPosWp(); };
    const auto length = [&](bool clockwise) {
        float sum = 0;
        Vec3 at = from;
        for (int i = island->WrapIndex(first, clockwise); i != last; i = island->WrapIndex(i, clockwise)) {
            sum += Distance(at, place(i));
            at = place(i);
        }
        return sum + Distance(at, goal);
    };
    if (first == last) return place(last);
    constexpr float Shorter = 25;  // metres
    if (length(!_clockwise) + (isSame ? Shorter : 0) < length(_clockwise)) _clockwise = !_clockwise;
    int open = first;
    for (int i = first; i != last;) {
        i = island->WrapIndex(i, _clockwise);
        if (AvoidableIsland::FindCoast(from, place(i))) break;
        open = i;
    }
    return place(open);
}

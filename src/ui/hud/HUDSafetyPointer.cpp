#include "ui/hud/HUDSafetyPointer.h"

#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(HUDSafetyPointer, HUDPointer)

bool HUDSafetyPointer::IsNeededBy(const ActorLogicBoat& ship) {
    return ship._pIsAlive() && ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS);
}

void HUDSafetyPointer::EachFrame() {
    constexpr float Within = 0.75f;  // of the calm sea: well clear of its edge
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship) return;
    const Vec3 place = ship->_pPosition();
    _pWorldPositionToPointAt(place.Normalised() * (ControllerBattleArea::_pRadiusCurrent() * Within));
}

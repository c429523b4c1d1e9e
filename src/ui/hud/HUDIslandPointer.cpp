#include "ui/hud/HUDIslandPointer.h"

#include "islands/IslandData.h"
#include "progression/ControllerPlayerStats.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(HUDIslandPointer, HUDPointer)

Vec3 HUDIslandPointer::_pWorldPositionToPointAt() const {
    const Ref<IslandData> islands = IslandData::_pInstance();
    return islands ? islands->_pPosOfClosestTreasureDockToPlayer() : Vec3();
}

bool HUDIslandPointer::IsCalm() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    return ship && ship->_pIsAlive() && ActorDataBoat::FindFoesNear(*ship, CALM).empty();
}

void HUDIslandPointer::AfterEachFrame() {
    HUDPointer::AfterEachFrame();
    if (!HasToExplain() || ControllerPlayerStats::GetIslandsWon() > 0) return;
    _calmFor = IsCalm() ? _calmFor + Time::Delta() : 0;
    if (_calmFor >= CALM_FOR) Explain("ADVICE.ISLAND");
}

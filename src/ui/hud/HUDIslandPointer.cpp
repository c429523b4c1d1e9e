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
    if (!ship || !ship->_pIsAlive()) return false;
    const auto near = ActorDataBoat::GetAllBoatsWithinRange(ship->_pPosition(), CALM, true, {ship->_pIdActor()});
    return std::ranges::none_of(near, [&](const ActorBoatInRange& other) {
        return other._actorLogicBoat->_pIsAlive() && other._actorLogicBoat->_pAllegiance() != ship->_pAllegiance();
    });
}

void HUDIslandPointer::AfterEachFrame() {
    HUDPointer::AfterEachFrame();
    if (!HasToExplain() || ControllerPlayerStats::GetIslandsWon() > 0) return;
    _calmFor = IsCalm() ? _calmFor + Time::Delta() : 0;
    if (_calmFor >= CALM_FOR) Explain("ADVICE.ISLAND");
}
